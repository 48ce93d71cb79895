/*
 * Accepts calls to spawn, remove, move and place roles, and ignores them: the bodies are empty, so
 * a call changes nothing and Clear has nothing to undo.
 */
using MVC.Patterns;
using Ombrel.Kernal;

namespace CSCommon.FightStory;

public class FightStoryProxy(GameFacade facade) : Proxy(facade, nameof(FightStoryProxy))
{
    public void SpawnMonster(int monsterId, fix x, fix z, fix rotation, bool isNetwork)
    {
    }

    public void RemoveMonster(uint roleId, bool isNetwork)
    {
    }

    public void MoveRole(uint roleId, fix x, fix z, fix speed)
    {
    }

    public void UpdateRolePos(uint roleId, fix x, fix z, fix rotation, bool isNetwork)
    {
    }

    public override void Clear()
    {
    }
}
