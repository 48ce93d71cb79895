/*
 * Times the blinking of a caret and leaves the drawing to the field given to Attach, which must
 * come first for anything to appear. Light restarts the blink; Blink rebuilds the mesh only when
 * the state flips.
 */
namespace Ombrel.Engine;

/// <summary>Shows caret and selection of a field over its text.</summary>
internal sealed class TextCaret : Graphic
{
    private const float BlinkSeconds = 0.5f;

    private InputField? _field;
    private Label? _label;
    private float _litSince;
    private bool _isLit;

    public void Attach(InputField field, Label label)
    {
        (_field, _label) = (field, label);
        RaycastTarget = false;
        RectTransform.Pivot = label.RectTransform.Pivot;
        RectTransform.Stretch();
    }

    public void Light()
    {
        _litSince = Clock.UnscaledTime;
        _isLit = true;
        MarkMeshDirty();
    }

    public void Blink()
    {
        // Even half seconds are lit, odd ones dark: 0.7 s after Light gives 1, so dark.
        bool isLit = (int)((Clock.UnscaledTime - _litSince) / BlinkSeconds) % 2 == 0;
        if (isLit == _isLit)
            return;
        _isLit = isLit;
        MarkMeshDirty();
    }

    protected override void BuildMesh(GraphicMesh mesh)
    {
        if (_field.Alive() && _label.Alive())
            _field.DrawCaret(mesh, _label, _isLit);
    }
}
