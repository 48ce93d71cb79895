namespace CSCommon.TroopsAI.Data;

// A decision's numbers stand side by side in the row, in the order in which they are read here.
public partial class TroopAIData
{
    /// <summary>A range of a value, its end not included, and the factors for it.</summary>
    public readonly record struct Zone(fix Min, fix Max, fix ValueForTroop, fix ValueForMonster);

    /// <summary>A number of ready skills, and the factors for it.</summary>
    public readonly record struct ZoneSkill(int Count, fix ValueForTroop, fix ValueForMonster);

    public class Probability
    {
        internal Probability(Reader row, bool hasPoison)
        {
            Base = row.Chance();
            Player = row.Chance();
            Power = row.Zones();
            Skill = row.SkillZones();
            StageTime = row.Zones();
            Comprehensive = row.Zones();
            TargetInPoison = hasPoison ? row.Zones() : null;
        }

        public fix Base { get; }

        /// <summary>Factor against people.</summary>
        public fix Player { get; }

        public Zone[]? Power { get; }
        public ZoneSkill[]? Skill { get; }
        public Zone[]? StageTime { get; }
        public Zone[]? Comprehensive { get; }
        public Zone[]? TargetInPoison { get; }
    }

    public class ProbabilityIdle
    {
        internal ProbabilityIdle(Reader row)
        {
            Base = row.Chance();
            StageTime = row.Zones();
        }

        public fix Base { get; }
        public Zone[]? StageTime { get; }
    }

    public class ProbabilityCounter
    {
        internal ProbabilityCounter(Reader row)
        {
            Base = row.Chance();
            Player = row.Chance();
            Power = row.Zones();
            InvertPower = row.Zones();
            StageTime = row.Zones();
            Comprehensive = row.Zones();
        }

        public fix Base { get; }
        public fix Player { get; }
        public Zone[]? Power { get; }

        /// <summary>By the attacker's power over that of the present target.</summary>
        public Zone[]? InvertPower { get; }

        public Zone[]? StageTime { get; }
        public Zone[]? Comprehensive { get; }
    }

    public class ProbabilityPoison
    {
        internal ProbabilityPoison(Reader row)
        {
            Base = row.Chance();
            PoisonTime = row.Zones();
            StageTime = row.Zones();
            Power = row.Zones();
        }

        public fix Base { get; }
        public Zone[]? PoisonTime { get; }
        public Zone[]? StageTime { get; }
        public Zone[]? Power { get; }
    }

    public class ProbabilityAssembleConverge
    {
        internal ProbabilityAssembleConverge(Reader row)
        {
            Base = row.Chance();
            Distance = row.Zones();
        }

        public fix Base { get; }
        public Zone[]? Distance { get; }
    }

    public class ProbabilityAssembleFight
    {
        internal ProbabilityAssembleFight(Reader row)
        {
            Base = row.Chance();
            Power = row.Zones();
        }

        public fix Base { get; }
        public Zone[]? Power { get; }
    }

    public class ProbabilityAssembleSupport
    {
        internal ProbabilityAssembleSupport(Reader row)
        {
            Base = row.Chance();
            Distance = row.Zones();
            Power = row.Zones();
        }

        public fix Base { get; }
        public Zone[]? Distance { get; }
        public Zone[]? Power { get; }
    }

    /// <summary>Goes through a row cell by cell.</summary>
    internal sealed class Reader(RowCells cells)
    {
        private int _next;

        public int Int() => cells.Int(_next++);

        public fix Chance() => cells.Fix(_next++);

        public Zone[]? Zones() =>
            Entries(3, numbers => new Zone(numbers[0], numbers[1], numbers[2], numbers.Length == 4 ? numbers[3] : numbers[2]));

        public ZoneSkill[]? SkillZones() =>
            Entries(2, numbers => new ZoneSkill(fix.FloorToInt(numbers[0]), numbers[1], numbers.Length == 3 ? numbers[2] : numbers[1]));

        // An entry that can't be read counts as nothing; it must not stop the table.
        private T[]? Entries<T>(int leastNumbers, Func<fix[], T> make) where T : struct
        {
            string cell = cells.Text(_next);
            string[]? entries = cells.Texts(_next++);
            if (entries == null)
                Complain(cell);
            var zones = new List<T>(entries?.Length ?? 0);
            foreach (string entry in entries ?? [])
            {
                if (RowCells.Fixes(entry) is { } numbers && numbers.Length >= leastNumbers)
                    zones.Add(make(numbers));
                else
                    Complain(cell);
            }
            return zones.Count == 0 ? null : [.. zones];
        }

        private void Complain(string cell) => Log.Error($"这个AI配置错误， id: {cells.Text(0)} 配置内容：{cell}");
    }
}
