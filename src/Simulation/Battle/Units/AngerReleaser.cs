/*
 * Takes anger from registered heroes, one portion for each second spent outside an attacking
 * group. The portion is read once in the constructor, so Add, Remove and Update agree on whether
 * the releaser is on. Each hero has a pooled entry with its own clock, and the loss itself goes
 * through the skill proxy.
 */
namespace CSCommon.Role;

/// <summary>Heroes out of combat lose anger each second.</summary>
public class AngerReleaser
{
    private const int MiscRow = 91;

    private static readonly fix Interval = fix.One;

    private readonly ObjectPool<Releaser> _releaserList = new();
    private readonly SkillProxy _skill;

    /// <summary>0 switches the releaser off.</summary>
    private readonly int _angerPerTime;

    public AngerReleaser(SkillProxy skill)
    {
        _skill = skill;
        MiscConfig.Get(MiscRow, 0, out _angerPerTime);
    }

    public void Add(HeroData hero)
    {
        if (_angerPerTime == 0)
            return;
        Releaser releaser = _releaserList.Add();
        // A pooled entry may have served another hero, so both fields are set anew.
        releaser.Hero = hero;
        releaser.Time = fix.Zero;
    }

    public void Remove(HeroData hero)
    {
        if (_angerPerTime == 0)
            return;
        foreach (Releaser releaser in _releaserList)
        {
            if (releaser.Hero != hero)
                continue;
            _releaserList.Remove(releaser);
            // Leaves at once, because the list was changed while it was being walked.
            return;
        }
    }

    public void Update(fix deltaTime)
    {
        if (_angerPerTime == 0)
            return;
        foreach (Releaser releaser in _releaserList)
        {
            // Combat only pauses the clock: a hero with 0.6 seconds gathered needs 0.4 more
            // afterwards. A hero without a group counts as out of combat.
            if (releaser.Hero.Group is { IsAttacking: true })
                continue;
            if (releaser.Hero.Anger == fix.Zero)
            {
                // An empty bar restarts the clock, so newly won anger lasts a full second before
                // the first loss.
                releaser.Time = fix.Zero;
                continue;
            }
            releaser.Time += deltaTime;
            if (releaser.Time < Interval)
                continue;
            releaser.Time -= Interval;
            _skill.AddAnger(releaser.Hero, -_angerPerTime, false);
        }
    }

    public void Clear() => _releaserList.Clear();

    private sealed class Releaser
    {
        public HeroData Hero = null!;
        public fix Time;
    }
}
