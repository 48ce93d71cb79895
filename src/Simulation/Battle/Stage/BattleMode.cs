using Protocol;

namespace CSCommon.Stage;

/// <summary>
/// The rules of a battle kind. The battle tells the mode that is played what happens, and asks it wherever kinds differ; it
/// knows none by name. What a mode doesn't override is as in any battle.
/// </summary>
public partial class BattleMode(GameFacade facade) : Proxy(facade), IStage
{
    /// <summary>The tables have what the battle needs, and it is on.</summary>
    public virtual bool IsEnabled => false;

    public virtual long Power => 0;
    public virtual int RobotId => 0;

    public override void Clear()
    {
    }

    public virtual void FillPlayerState(ObjectPool<CsPlayerState> list)
    {
        foreach (TroopData troop in RetrieveProxy<TroopsProxy>().Manager.Troops)
            troop.FillState(list.Add());
    }

    public virtual void MsgPWorldEnterRes(CsPworldEnterRes msgBody)
    {
    }

    public virtual void EnterStage(ref fix stageTime)
    {
    }

    public virtual void InitStage()
    {
    }

    public virtual void ExitStage()
    {
    }

    /// <summary>Another battle begins while this one runs.</summary>
    public virtual void GiveWay() => RetrieveProxy<StageProxy>().ExitStage();

    public virtual void KillTroop(TroopData attacker, TroopData target)
    {
    }

    public virtual void TroopDie(TroopData troop)
    {
    }

    public virtual void TimeUp()
    {
    }

    /// <summary>The fallen hero is still in its troop.</summary>
    public virtual void HeroDie(HeroData hero)
    {
    }

    /// <summary>A soldier from the field joins the troop.</summary>
    public virtual void RecruitSoldier(TroopData troop)
    {
    }

    /// <summary>A unit joined its troop or monster group.</summary>
    public virtual void RoleAddedToGroup(RoleData role)
    {
    }

    /// <summary>A monster came that isn't shown yet.</summary>
    public virtual void AddMonster(MonsterData monster)
    {
    }

    /// <summary>A monster died; spawners and buildings have heard of it.</summary>
    public virtual void MonsterDie(MonsterData monster, RoleData? attacker)
    {
    }

    /// <summary>A group died with its last monster.</summary>
    public virtual void MonsterGroupDie(RoleData? attacker, MonsterData last)
    {
    }

    /// <summary>All monster groups of a sub-group are dead, and no more of them come.</summary>
    public virtual void SubGroupDie(int subGroup)
    {
    }

    /// <summary>The player sees that a unit was hurt.</summary>
    public virtual void RoleHurt(RoleData role)
    {
    }

    /// <summary>A living leader is taken out of the battle.</summary>
    public virtual void RemoveRole(RoleData role)
    {
    }

    /// <summary>After the prop has done what it does in any battle.</summary>
    public virtual void PickUpProp(GroupData group, DropData drop)
    {
    }
}
