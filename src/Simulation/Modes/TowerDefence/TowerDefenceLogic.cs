namespace CSCommon.TowerDefence;

/// <summary>The rounds of tower defence.</summary>
public class TowerDefenceLogic
{
    public enum GameStage
    {
        /// <summary>By day: units are placed, no waves come.</summary>
        Prepare = 0,

        /// <summary>By night: the waves run.</summary>
        Fighting = 1,
    }
}
