/*
 * Parses the skill and drop cells of a monster row into small records. The list parsers return
 * null for an empty cell and otherwise an array as long as the list of groups, in which a
 * malformed group leaves a null at its place. Readers therefore have to check both the array and
 * each element.
 */
namespace CSCommon.Role.Data;

public partial class MonsterData
{
    /// <summary>Each group: first delay, interval, and the skills to choose from. Pets read their skills here as well.</summary>
    public static SkillInfo?[]? ParseSkillInfo(int id, string[]? groups)
    {
        if (groups == null)
            return null;
        var skills = new SkillInfo?[groups.Length];
        for (int i = 0; i < groups.Length; i++)
        {
            int[]? numbers = RowCells.Ints(groups[i]);
            // The numbers 5, 10, 101, 102 give a first delay of 5, an interval of 10 and the
            // skills 101 and 102. At least one skill is required.
            if (numbers is { Length: > 2 })
                skills[i] = new SkillInfo { Interval = new fix2(numbers[0], numbers[1]), Skill = numbers[2..] };
            else
                Log.Error("怪物或宠物技能配置错误， 怪物id：" + id);
        }
        return skills;
    }

    public static HpSkillInfo?[]? ParseHpSkillInfo(string[]? groups)
    {
        if (groups == null)
            return null;
        var skills = new HpSkillInfo?[groups.Length];
        for (int i = 0; i < groups.Length; i++)
        {
            int[]? numbers = RowCells.Ints(groups[i]);
            // Reads hit points, interval and skill in that order; a shorter group leaves null
            // without a log entry, and further numbers are ignored.
            if (numbers is { Length: >= 3 })
                skills[i] = new HpSkillInfo { Hp = numbers[0], Interval = numbers[1], Skill = numbers[2] };
        }
        return skills;
    }

    public static DropPropInfo?[]? ParseDropItemInfo(string[]? groups)
    {
        if (groups == null)
            return null;
        var drops = new DropPropInfo?[groups.Length];
        for (int i = 0; i < groups.Length; i++)
        {
            // Read as fixed-point numbers because a weight may be a fraction; the id and count are
            // then floored to integers.
            fix[]? numbers = RowCells.Fixes(groups[i]);
            if (numbers is { Length: >= 2 })
            {
                drops[i] = new DropPropInfo
                {
                    Weight = numbers[0],
                    Prop = fix.FloorToInt(numbers[1]),
                    Count = numbers.Length == 3 ? fix.FloorToInt(numbers[2]) : 1,
                };
            }
        }
        return drops;
    }

    /// <summary>
    /// Takes one group, not a list, and wants exactly two numbers. Count isn't set for a pet and
    /// stays 0.
    /// </summary>
    public static DropPropInfo? ParseDropPetInfo(fix[]? numbers) =>
        numbers is { Length: 2 } ? new DropPropInfo { Weight = numbers[0], Prop = fix.FloorToInt(numbers[1]) } : null;

    public class HpSkillInfo
    {
        /// <summary>Percent of the maximum.</summary>
        public int Hp;

        /// <summary>Seconds.</summary>
        public int Interval;

        public int Skill;
    }

    public class DropPropInfo
    {
        public fix Weight;

        /// <summary>Id of a prop or a pet.</summary>
        public int Prop;

        public int Count;
    }
}
