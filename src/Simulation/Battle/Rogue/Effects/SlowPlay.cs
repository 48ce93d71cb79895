namespace CSCommon.Rogue.Effects;

/// <summary>The first unit that it reaches is better for it, and so are the monsters of the last round.</summary>
public sealed class SlowPlay : IRogueEffect
{
    private readonly List<KeyValuePair<Properties.Property, fix>> _selfAttr = [];
    private bool _selfAttributeAdded;

    public fix MonsterDamageIncAdd { get; private set; }

    public void Config(string args)
    {
        string[] fields = args.Split(';');
        MonsterDamageIncAdd = EffectArgs.ListOfFloats(fields[0])[0];
        for (int i = 1; i < fields.Length; i++)
        {
            float[] numbers = EffectArgs.ListOfFloats(fields[i]);
            var property = (Properties.Property)(int)numbers[0];
            if (!Properties.IsValid(property))
                throw new FormatException($"there is no attribute {(int)property}");
            var change = KeyValuePair.Create(property, (fix)numbers[1]);
            int known = _selfAttr.FindIndex(entry => entry.Key == property);
            if (known < 0)
                _selfAttr.Add(change);
            else
                _selfAttr[known] = change;
        }
    }

    public void Apply(RoleData target, int oldCount, int newCount)
    {
        if (_selfAttributeAdded)
            return;
        _selfAttributeAdded = true;
        foreach ((Properties.Property property, fix amount) in _selfAttr)
            target.Attribute[property] += amount;
    }
}
