using CSCommon.Role.Data;
using CSCommon.Troops.Data;
using Protocol;

namespace CSCommon.Stage;

// What players build in tower defence.
public partial class StageProxy
{
    public TroopData? CreateHeroTroop(uint uin, CsPworldBuildOne buildOne, bool createSolider) => null;

    public MonsterData? CreateMonsterBuilding(uint uin, CsPworldBuildOne buildOne) => null;
}
