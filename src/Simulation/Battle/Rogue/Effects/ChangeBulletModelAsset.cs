/*
 * Sets AssetOverride on the unit's bullets once they are initialised. Effects with the same id
 * text share one AssetChanger, kept in RogueProxy.AssetChangers under that text, which listens to
 * the hook for all of them. OnAttach enters the effect there, and Apply must then name the owner,
 * since TryApply changes only bullets of that unit.
 */
using System.Globalization;

namespace CSCommon.Rogue.Effects;

/// <summary>Gives the unit's bullets another look.</summary>
public sealed class ChangeBulletModelAsset : IRogueEffect
{
    private string _modelAsset = "";
    private int _priority;
    private int[] _matchIds = [];

    /// <summary>The text of the list; effects without one belong together.</summary>
    private string _key = "none";
    private RoleData? _owner;
    private RogueProxy _rogueProxy = null!;

    public void Config(string args)
    {
        // The text "a;5;101" gives the model a, priority 5 and the key 101. Priority and ids may
        // be left out.
        string[] fields = args.Split(';');
        _modelAsset = fields[0];
        if (fields.Length > 1)
            _priority = int.Parse(fields[1], CultureInfo.InvariantCulture);
        if (fields.Length > 2)
        {
            _key = fields[2];
            _matchIds = EffectArgs.ListOfInts(_key);
        }
    }

    public void OnAttach(RoleData roleData, RogueAbility rogueAbility)
    {
        _rogueProxy = rogueAbility.Container.RogueProxy;
        // The changer stays in the dictionary when its last effect leaves, and a later effect with
        // the same key takes it up again.
        if (!_rogueProxy.AssetChangers.TryGetValue(_key, out AssetChanger? changer))
            _rogueProxy.AssetChangers.Add(_key, changer = new AssetChanger(rogueAbility.Hooks));
        changer.AddEffect(this);
    }

    public void OnDetach(RogueHooks hooks)
    {
        if (_rogueProxy.AssetChangers.TryGetValue(_key, out AssetChanger? changer))
            changer.RemoveEffect(this);
    }

    public void Apply(RoleData target, int oldCount, int newCount) => _owner = target;

    private void TryApply(BulletData bullet)
    {
        if (bullet.Owner is not { } owner)
            Log.Error("expect bullet owner. bullet id: " + bullet.SerialNumber);
        else if (owner == _owner && RogueUtils.MatchId(_matchIds, bullet.SerialNumber))
            bullet.AssetOverride = _modelAsset;
    }

    /// <summary>Effects that name the same bullets: only the one of the lowest priority is asked, the eldest of equals.</summary>
    internal sealed class AssetChanger(RogueHooks hooks)
    {
        private readonly List<ChangeBulletModelAsset> _effects = [];

        public void AddEffect(ChangeBulletModelAsset effect)
        {
            // Keeps priorities falling towards the end: a new 3 put into 5, 3, 1 goes before the
            // old 3, so 1 stays last and is the one asked.
            int place = _effects.FindIndex(other => other._priority <= effect._priority);
            _effects.Insert(place < 0 ? _effects.Count : place, effect);
            // Only the first entry subscribes; otherwise one bullet would be handled several
            // times.
            if (_effects.Count == 1)
                hooks.OnAfterInitSkillBullet += OnInitSkillBullet;
        }

        public void RemoveEffect(ChangeBulletModelAsset effect)
        {
            if (_effects.Remove(effect) && _effects.Count == 0)
                hooks.OnAfterInitSkillBullet -= OnInitSkillBullet;
        }

        /// <summary>
        /// Subscribed only while the list has an entry, so there is a last one to take.
        /// </summary>
        private void OnInitSkillBullet(BulletBase bullet) => _effects[^1].TryApply(bullet.Data);
    }
}
