namespace CSCommon.Skill.Data;

// A cell whose list doesn't fit gives no record.
public partial class SkillData
{
    private static readonly Comparison<RandomBuffInfoItem> HeavierLater = (a, b) => a.Weight > b.Weight ? 1 : 0;

    /// <summary>The kind is the first number of the list unless one is given; the sizes follow it either way.</summary>
    public static bool ParseAttackRangeInfo(fix[]? values, out AttackRangeInfo? range, AttackRangeEnum? kind = null)
    {
        range = values == null ? null : (kind ?? (AttackRangeEnum)fix.FloorToInt(values[0]), values.Length) switch
        {
            (AttackRangeEnum.Circle, 2) => new AttackRangeInfo { Type = AttackRangeEnum.Circle, Radius = values[1] },
            // Sectors and rectangles don't name their kind: only circles are told apart in a fight.
            (AttackRangeEnum.Sector, 3) => new AttackRangeInfo { Radius = values[1], Radians = values[2] * F64.CPiOver180 / 2 },
            (AttackRangeEnum.Rectangle, 3) => new AttackRangeInfo { Width = values[1], Height = values[2] },
            _ => null,
        };
        return range != null;
    }

    public static bool ParseHitInfo(fix[]? values, out HitInfo? hit, HitEnum? kind = null)
    {
        hit = null;
        if (values is not { Length: >= 2 })
            return false;
        HitEnum type = kind ?? (HitEnum)fix.FloorToInt(values[0]);
        hit = (type, values.Length) switch
        {
            (HitEnum.FixTime, _) => new HitInfo { Time = values[1], Duration = values[1] },
            (HitEnum.Loop, >= 3) => new HitInfo { Time = values[1], Duration = values[2] },
            // First hit, number of hits, interval.
            (HitEnum.Charged, >= 4) => new HitInfo
            {
                StartTime = values[1], Time = values[3], Duration = values[1] + (values[2] - fix.One) * values[3],
            },
            // Speed, way, duration.
            (HitEnum.MoveHit, >= 4) => new HitInfo { StartTime = values[2] / values[1], Time = values[2], Duration = values[3] },
            (HitEnum.DelayFixTime, >= 4) => new HitInfo { StartTime = values[1], Time = values[2], Duration = values[3] },
            _ => null,
        };
        if (hit == null)
            return false;
        hit.HitType = type;
        return true;
    }

    /// <summary>Target kind, buff and level for each; a rest of one or two numbers is left out.</summary>
    public static bool TryParseBuffInfo(int[]? values, out List<BuffInfo>? buffs)
    {
        buffs = null;
        if (values is not { Length: >= 3 })
            return false;
        buffs = new List<BuffInfo>(values.Length / 3);
        for (int i = 0; i + 2 < values.Length; i += 3)
            buffs.Add(new BuffInfo { Target = (BuffData.TargetEnum)values[i], BuffId = values[i + 1], Level = values[i + 2] });
        return true;
    }

    /// <summary>Draws from the caster's random buffs.</summary>
    public void GetSelfRandomBuffInfoItem(Proxy proxy, List<RandomBuffInfoItem> result) => Draw(_selfRandomBuffInfo, proxy, result);

    /// <summary>Draws from the targets' random buffs.</summary>
    public void GetTargetRandomBuffInfoItem(Proxy proxy, List<RandomBuffInfoItem> result) => Draw(_targetRandomBuffInfo, proxy, result);

    private static void Draw(RandomBuffInfo? info, Proxy proxy, List<RandomBuffInfoItem> result)
    {
        result.Clear();
        for (int draw = 0; draw < info?.Num; draw++)
        {
            int rest = proxy.Random.NextInt(0, info.WeightTotal);
            for (int i = 0; i < info.BuffList.Count; i++)
            {
                RandomBuffInfoItem item = info.BuffList[i];
                if (rest >= 0 && rest < item.Weight)
                {
                    result.Add(item);
                    break;
                }
                rest -= item.Weight;
            }
        }
    }

    private static AttackAnimationInfo[]? ParseAnimations(int durationFrames, string text)
    {
        StringUtils.Parse(text, out string[]? values, ',');
        if (values is not { Length: >= 3 })
            return null;
        var animations = new AttackAnimationInfo[values.Length / 3];
        for (int i = 0; i < animations.Length; i++)
        {
            StringUtils.Parse(values[3 * i + 1], out int times);
            StringUtils.Parse(values[3 * i + 2], out fix speed);
            animations[i] = new AttackAnimationInfo { Name = values[3 * i], Times = times, Speed = speed, DurationFrames = durationFrames };
        }
        return animations;
    }

    private static ShareInfo? ParseShare(fix[]? values) =>
        values is [var type, var distance] ? new ShareInfo { Type = (ShareEnum)fix.FloorToInt(type), Distance = distance } : null;

    private static RemoveBuffInfo? ParseRemoveBuff(int[]? values) =>
        values is [var moment, var buffId] ? new RemoveBuffInfo { Moment = (RemoveBuffMomentEnum)moment, BuffId = buffId } : null;

    private static PassiveSkillData.RecruitInfo? ParseRecruit(fix[]? values) => values is not [var count, var flyEffect, var soldierEffect]
        ? null
        : new PassiveSkillData.RecruitInfo
        {
            Count = fix.FloorToInt(count),
            FlyEffect = fix.FloorToInt(flyEffect),
            SoldierEffect = fix.FloorToInt(soldierEffect),
        };

    private static KnockBackInfo? ParseKnockBack(fix[]? values) =>
        values is [var range, var distance, var speed] ? new KnockBackInfo { Range = range, Distance = distance, Speed = speed } : null;

    private static CallMonsterInfo? ParseCallMonster(int[]? values) =>
        values is [var monster, var count, var radius] ? new CallMonsterInfo { Monster = monster, Count = count, Radius = radius } : null;

    private static SummonPetInfo? ParseSummonPet(int[]? ids, fix[]? values) => ids is not { Length: >= 3 } || values is not { Length: >= 4 }
        ? null
        : new SummonPetInfo
        {
            SpawnType = ids[0],
            PetId = ids[1],
            Count = ids[2],
            LifeTime = values[0],
            GuardRadius = values[1],
            HpInherit = values[2],
            DamageInherit = values[3],
        };

    private static RandomBuffInfo? ParseRandomBuffs(int[]? values)
    {
        if (values is not { Length: >= 5 })
            return null;
        var info = new RandomBuffInfo { Num = values[0] };
        for (int i = 1; i + 3 < values.Length; i += 4)
        {
            info.BuffList.Add(new RandomBuffInfoItem
            {
                Target = (BuffData.TargetEnum)values[i], BuffId = values[i + 1], Level = values[i + 2], Weight = values[i + 3],
            });
            info.WeightTotal += values[i + 3];
        }
        // The comparison never says "less": four to sixteen entries keep the order of the table.
        BattleSort.Sort(info.BuffList, HeavierLater);
        return info;
    }
}
