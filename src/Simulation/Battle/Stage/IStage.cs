using Protocol;

namespace CSCommon.Stage;

/// <summary>The life of a battle mode.</summary>
public interface IStage
{
    /// <summary>One state for each troop that counts as a participant.</summary>
    void FillPlayerState(ObjectPool<CsPlayerState> list);

    void MsgPWorldEnterRes(CsPworldEnterRes msgBody);

    /// <summary>Sets the stage's duration, 0 for none, and enters the map.</summary>
    void EnterStage(ref fix stageTime);

    /// <summary>Makes the participants; the map is there.</summary>
    void InitStage();

    void ExitStage();

    void KillTroop(TroopData attacker, TroopData target);

    void TroopDie(TroopData troop);

    /// <summary>Called with every frame from the end of the stage's time until the battle is over.</summary>
    void TimeUp();

    /// <summary>The standard power of the stage's monsters.</summary>
    long Power { get; }

    /// <summary>The robots whose AI drives a player's troop on automatic play; 0 for none.</summary>
    int RobotId { get; }
}
