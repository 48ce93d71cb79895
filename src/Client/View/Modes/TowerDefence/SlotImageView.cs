using System.Globalization;

namespace ClientOnly.TowerDefence.View;

/// <summary>What building on a slot costs.</summary>
internal sealed class SlotImageView : IndicatorView
{
    private readonly Label? _numTxt;

    public SlotImageView(ObjectTemplate template, Transform parent) : base(template, parent, Config.SlotLayer) =>
        _numTxt = TransformUtils.GetComponent<Label>(Root, "bg/numTxt");

    public void SetInfo(int count)
    {
        if (_numTxt != null)
            _numTxt.Text = count.ToString(CultureInfo.InvariantCulture);
    }
}
