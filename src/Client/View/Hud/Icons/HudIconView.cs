using System.Numerics;
using System.Runtime.InteropServices;

namespace ClientOnly.HUD;

/// <summary>The icons of one unit: the stars of its troop, and above them its buffs.</summary>
public sealed class HudIconView
{
    /// <summary>In world units.</summary>
    public static readonly Vector2 StarSize = new(0.86f, 0.16f);

    public static readonly Vector2 BuffIconSize = new(0.77f, 0.77f);

    private readonly List<BuffIcon> _buffs = [];

    private struct BuffIcon
    {
        public string Name;
        public Sprite? Sprite;

        /// <summary>Several buffs may share an icon.</summary>
        public int ReferenceCount;
    }

    public Sprite? Star { get; set; }

    public int BuffCount => _buffs.Count;

    public void AddBuffIcon(string name, CustomAtlasData atlas)
    {
        int index = Find(name);
        if (index < 0)
        {
            index = _buffs.Count;
            _buffs.Add(new() { Name = name, Sprite = atlas.GetSprite(name) });
        }
        CollectionsMarshal.AsSpan(_buffs)[index].ReferenceCount++;
    }

    public void RemoveBuffIcon(string name)
    {
        int index = Find(name);
        if (index >= 0 && --CollectionsMarshal.AsSpan(_buffs)[index].ReferenceCount <= 0)
            _buffs.RemoveAt(index);
    }

    public void Clear()
    {
        Star = null;
        _buffs.Clear();
    }

    /// <summary>A buff's picture, and where its lower edge's middle stands above the unit.</summary>
    public (Sprite? Sprite, Vector2 Place) GetBuffIcon(int index)
    {
        float first = BuffIconSize.X / 2f * (1 - _buffs.Count);
        return (_buffs[index].Sprite, new(first + index * BuffIconSize.X, Star != null ? StarSize.Y : 0f));
    }

    private int Find(string name)
    {
        for (int i = 0; i < _buffs.Count; i++)
        {
            if (_buffs[i].Name == name)
                return i;
        }
        return -1;
    }
}
