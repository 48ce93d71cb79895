using Protocol;

namespace CSCommon.Duel;

/// <summary>Two participants with a troop each; who loses it, or the time, loses the duel.</summary>
public class DuelProxy(GameFacade facade) : AutoBattleProxy<DuelProxy.DuelConfig>(facade)
{
    private const int MiscRow = 175;

    private CsPworldLeaveDuel _csDuel = new();

    public sealed record DuelConfig(fix Time, int MapId) : IBattleConfig;

    public override void MsgPWorldEnterRes(CsPworldEnterRes msgBody) => _csDuel = new();

    protected override DuelConfig FindConfig()
    {
        MiscConfig.Get(MiscRow, 0, out fix time);
        MiscConfig.Get(MiscRow, 1, out int mapId);
        return new(time, mapId);
    }

    protected override void CreateTroops()
    {
        CreateOpponents();
        TakeSides();
    }

    public override void TroopDie(TroopData troop) => GameOver(MyTroopLives);

    /// <summary>Nobody wins by the clock.</summary>
    public override void TimeUp() => GameOver(!StageProxy.IsMyPlayerFirst);

    /// <summary>Each of two people is told his own result.</summary>
    protected override void GameOver(bool isWin)
    {
        _csDuel.IsWin = isWin == StageProxy.IsMyPlayerFirst;
        StageProxy.GameOver(_csDuel);
    }
}
