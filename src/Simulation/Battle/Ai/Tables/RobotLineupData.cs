namespace CSCommon.TroopsAI.Data;

/// <summary>The heroes of a robot troop.</summary>
public class RobotLineupData
{
    public const int Columns = 8;
    private const int FirstSlot = 2;
    private const int SlotCount = 5;

    public RobotLineupData(RowCells row)
    {
        Id = row.Int(0);
        InitialSoldiers = row.Int(1);
        for (int i = FirstSlot; i < FirstSlot + SlotCount; i++)
        {
            if (row.Ints(i) is { Length: >= 8 } numbers)
                Lineups.Add(new(numbers));
        }
        if (row.Ints(FirstSlot + SlotCount) is { Length: >= 2 } beast)
            Beast = new(beast[0], beast[1]);
    }

    public int Id { get; }

    /// <summary>Above 0 it replaces the battle's number of soldiers per hero.</summary>
    public int InitialSoldiers { get; }

    public List<Lineup> Lineups { get; } = [];
    public BeastInfo? Beast { get; }

    public record BeastInfo(int SerialNumber, int SkillId);

    public class Lineup
    {
        public Lineup(int[] numbers)
        {
            Hero = numbers[0];
            Star = numbers[1];
            SkillCount = numbers[2];
            PowerRatio = numbers[3] / Properties.Scale;
            Factor = numbers[4] / Properties.Scale;
            Mercenary = numbers[5];
            MercenaryLevel = numbers[6];
            PropertyId = numbers[7];
            if (numbers.Length > 10)
                OtherSkill = numbers[8..11];
        }

        public int Hero { get; }
        public int Star { get; }

        /// <summary>Unlocked skills.</summary>
        public int SkillCount { get; }

        /// <summary>The hero's share of the troop's power.</summary>
        public fix PowerRatio { get; }

        public fix Factor { get; }
        public int Mercenary { get; }
        public int MercenaryLevel { get; }
        public int PropertyId { get; }
        public int[]? OtherSkill { get; }
    }
}
