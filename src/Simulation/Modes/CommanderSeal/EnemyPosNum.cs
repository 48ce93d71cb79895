namespace CSCommon.CommanderSealDungeon;

/// <summary>How many enemies there are, and where the last came from; nowhere when only their number has changed.</summary>
public sealed record EnemyPosNum(fix3 Pos, int Num);
