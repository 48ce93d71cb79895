namespace CSCommon.Scripting;

/// <summary>The smaller interface of the scripts: their global table "HostToLua".</summary>
public interface IHostToLua
{
    void OnCreate();

    /// <summary>Opens a panel for developers.</summary>
    void ShowOverlay(string name);

    void UpdateMaxAngle(string name);

    /// <summary>The player's own troop has come to a shop, or left it.</summary>
    void IsOpenPvpShop(int monsterGroupId, bool isOpen);
}
