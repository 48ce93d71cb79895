using CSCommon.Gamepad;
using CSCommon.Role;
using CSCommon.Role.Data;
using CSCommon.Skill.Data;
using CSCommon.Troops;
using CSCommon.Troops.Data;
using MVC.Patterns;

namespace ClientOnly.Scripting;

// Questions about the battle. What changes it goes through the input of the next frame, so that every client does it then.
public static partial class LuaToHost
{
    private const int FirstTroopButton = 30;
    private const int AutoSkillOn = 32;
    private const int AutoSkillOff = 33;

    public static void SwithTroop(int slotIdx) => Get<GamepadProxy>().Manager.AddButton(slotIdx + FirstTroopButton);

    public static void SetTowerDefenceAutoSkill(bool isActive) =>
        Get<GamepadProxy>().Manager.AddButton(isActive ? AutoSkillOn : AutoSkillOff);

    public static void SetFrameRate(int frameRate) => HostLuaBridge.Facade!.LogicFrame.SetFrameRate(frameRate);

    /// <summary>The hero that the player steers.</summary>
    public static int GetControlTroopHeroId() => Get<TroopsProxy>().ControlTroop!.MainLeader!.SerialNumber;

    public static RoleData? GetRoleDataByCfgId(int id) => Get<RoleProxy>().Manager.GetRoleBySerialNumber(id);

    private static T Get<T>() where T : Proxy => HostLuaBridge.Facade!.RetrieveProxy<T>();
}
