using System.Numerics;

namespace Ombrel.Engine;

/// <summary>A text that the player edits. It takes keys as long as it is the selected object.</summary>
public class InputField : Selectable, IPointerClick, IDragPrepare, IDrag
{
    private readonly TextEditor _editor = new();
    private readonly TextLayout _whole = new();
    private string _before = "";
    private int _firstShown;
    private TextCaret? _caret;

    /// <summary>Shows the text.</summary>
    [Stored] public Label? TextLabel { get; set; }

    /// <summary>Seen while the text is empty.</summary>
    [Stored] public Graphic? PlaceholderGraphic { get; set; }

    [Stored] public bool ReadOnly { get; set; }
    [Stored] public Color SelectionColor { get; set; } = new(0.4f, 0.6f, 1f, 0.5f);

    /// <summary>UTF-16 units; 0 allows any length.</summary>
    [Stored] public int CharacterLimit { get => _editor.Limit; set => _editor.Limit = value; }

    [Stored] public bool Multiline { get => _editor.Multiline; set => _editor.Multiline = value; }

    /// <summary>
    /// Called with the new text after each change; setting it replaces all listeners. A listener that corrects the text is
    /// called again for the correction, inside the assignment.
    /// </summary>
    public Action<string>? Changed { get; set; }

    /// <summary>Called with the text when the player is done; setting it replaces all listeners.</summary>
    public Action<string>? EditEnded { get; set; }

    [Stored]
    public string Text
    {
        get => _editor.Text;
        set
        {
            string old = _editor.Text;
            _editor.Set(value ?? "");
            ShowText();
            if (old != _editor.Text)
                Changed?.Invoke(_editor.Text);
        }
    }

    public bool IsEditing { get; private set; }

    public int CaretPosition
    {
        get => _editor.Caret;
        set => MoveCaret(value, select: false);
    }

    /// <summary>Makes it the selected object, so that it takes keys.</summary>
    public void Activate() => PointerEvents.Select(SceneObject);

    public void Deactivate()
    {
        if (PointerEvents.Selected == SceneObject)
            PointerEvents.Select(null);
    }

    public void SelectAll()
    {
        _editor.SelectAll();
        ShowText();
    }

    public override void OnSelected()
    {
        if (!IsInteractable || ReadOnly || IsEditing)
            return;
        IsEditing = true;
        _before = Text;
        MoveCaret(Text.Length, select: false);
    }

    public override void OnDeselected() => EndEditing();

    public override void OnPointerPress(PointerData e)
    {
        base.OnPointerPress(e);
        if (IsEditing && FindCharacter(e) is { } place)
            MoveCaret(place, IsShiftDown);
    }

    public virtual void OnPointerClick(PointerData e) { }

    public void OnDragPrepare(PointerData e) { }

    public virtual void OnDrag(PointerData e)
    {
        if (IsEditing && FindCharacter(e) is { } place)
            MoveCaret(place, select: true);
    }

    /// <summary>A template may give the text before the label, or none to a label that has one.</summary>
    protected override void OnCreated() => ShowText();

    protected override void OnFrame()
    {
        if (!IsEditing)
            return;
        InputState input = Platform.Input;
        if (IsControlDown)
            ReadShortcuts(input);
        else
            ReadKeys(input);
        if (IsEditing && input.Text.Length > 0)
            Text = _editor.With(input.Text);
        _caret?.Blink();
    }

    protected override void OnDisabled() => EndEditing();

    /// <summary>Selection and caret over the shown text.</summary>
    internal void DrawCaret(GraphicMesh mesh, Label label, bool isLit)
    {
        TextLayout layout = label.Layout;
        int start = _editor.SelectionStart - _firstShown, end = _editor.SelectionEnd - _firstShown;
        for (int i = 0; i < layout.Lines.Count && start < end; i++)
        {
            TextLayout.Line line = layout.Lines[i];
            int from = Math.Max(start, line.First), to = Math.Min(end, line.First + line.Count);
            if (from >= to)
                continue;
            float left = Edge(layout, line, from), right = Edge(layout, line, to);
            Vector2 origin = label.LineStart(line);
            mesh.AddQuad(new Rect(origin.X + left, origin.Y - line.Height, right - left, line.Height), default, SelectionColor.Packed);
        }
        if (!isLit)
            return;
        TextLayout.Line at = layout.Lines[LineAt(layout, _editor.Caret - _firstShown)];
        Vector2 corner = label.LineStart(at);
        mesh.AddQuad(new Rect(corner.X + Edge(layout, at, _editor.Caret - _firstShown), corner.Y - at.Height, 3f, at.Height), default, label.Color.Packed);
    }

    private static bool IsShiftDown => Platform.Input.IsKeyDown(Key.LeftShift) || Platform.Input.IsKeyDown(Key.RightShift);

    private static bool IsControlDown => Platform.Input.IsKeyDown(Key.LeftControl) || Platform.Input.IsKeyDown(Key.RightControl)
        || Platform.Input.IsKeyDown(Key.LeftSuper) || Platform.Input.IsKeyDown(Key.RightSuper);

    private void ReadKeys(InputState input)
    {
        bool select = IsShiftDown;
        if (input.WasKeyTyped(Key.Left))
            Step(-1, select);
        if (input.WasKeyTyped(Key.Right))
            Step(1, select);
        if (input.WasKeyTyped(Key.Up))
            StepLine(-1, select);
        if (input.WasKeyTyped(Key.Down))
            StepLine(1, select);
        if (input.WasKeyTyped(Key.Home))
            MoveCaret(0, select);
        if (input.WasKeyTyped(Key.End))
            MoveCaret(Text.Length, select);
        if (input.WasKeyTyped(Key.Backspace))
            Text = _editor.Without(-1);
        if (input.WasKeyTyped(Key.Delete))
            Text = _editor.Without(1);
        if (input.WasKeyTyped(Key.Enter) || input.WasKeyTyped(Key.KeypadEnter))
        {
            if (Multiline)
                Text = _editor.With("\n");
            else
                Deactivate();
        }
        if (!input.WasKeyPressed(Key.Escape))
            return;
        Text = _before;
        Deactivate();
    }

    private void ReadShortcuts(InputState input)
    {
        if (input.WasKeyTyped(Key.A))
            SelectAll();
        bool cuts = input.WasKeyTyped(Key.X);
        if ((cuts || input.WasKeyTyped(Key.C)) && _editor.Selection.Length > 0)
            Platform.Window.Clipboard = _editor.Selection;
        if (cuts && _editor.Selection.Length > 0)
            Text = _editor.With("");
        if (input.WasKeyTyped(Key.V))
            Text = _editor.With(Platform.Window.Clipboard);
    }

    private void EndEditing()
    {
        if (!IsEditing)
            return;
        IsEditing = false;
        Platform.Input.TakeKeys(); // the one that ends the writing is no command either
        _editor.MoveTo(0, select: false);
        ShowText();
        EditEnded?.Invoke(Text);
    }

    private void Step(int direction, bool select)
    {
        _editor.Step(direction, select);
        ShowText();
    }

    private void StepLine(int direction, bool select)
    {
        if (!Multiline || !TextLabel.Alive())
            return;
        TextLayout layout = TextLabel.Layout;
        int from = LineAt(layout, _editor.Caret), to = from + direction;
        if (to < 0 || to >= layout.Lines.Count)
            return;
        MoveCaret(Nearest(layout, layout.Lines[to], Edge(layout, layout.Lines[from], _editor.Caret)), select);
    }

    private void MoveCaret(int place, bool select)
    {
        _editor.MoveTo(place, select);
        ShowText();
    }

    /// <summary>A single line shows the part around the caret that has room.</summary>
    private void ShowText()
    {
        if (!TextLabel.Alive())
            return;
        string shown = Text;
        if (!Multiline)
        {
            TextLabel.Wraps = false;
            shown = FindShownPart();
        }
        TextLabel.RichText = false;
        TextLabel.Text = shown;
        if (PlaceholderGraphic.Alive())
            PlaceholderGraphic.Enabled = Text.Length == 0;
        ShowCaret();
    }

    private string FindShownPart()
    {
        float room = TextLabel!.RectTransform.Rect.Width;
        _whole.Set(Text, TextLabel.Style with { RichText = false, WrapWidth = 0f });
        if (_whole.Size.X <= room || room <= 0f)
        {
            _firstShown = 0;
            return Text;
        }
        float Left(int character) => Edge(_whole, _whole.Lines[0], character);
        _firstShown = Math.Min(_firstShown, _editor.Caret);
        while (_firstShown < _editor.Caret && Left(_editor.Caret) - Left(_firstShown) > room)
            _firstShown++;
        int end = _firstShown;
        while (end < Text.Length && Left(end + 1) - Left(_firstShown) <= room)
            end++;
        return Text[_firstShown..end];
    }

    private void ShowCaret()
    {
        if (!_caret.Alive())
        {
            if (!IsEditing)
                return;
            _caret = new SceneObject("Caret", TextLabel!.Transform, rect: true).AddComponent<TextCaret>();
            _caret.Attach(this, TextLabel);
        }
        _caret.Enabled = IsEditing;
        _caret.Light();
    }

    private int? FindCharacter(PointerData e)
    {
        if (!TextLabel.Alive() || !TextLabel.RectTransform.ScreenToLocal(e.Position, e.Camera, out Vector2 point))
            return null;
        TextLayout layout = TextLabel.Layout;
        TextLayout.Line line = layout.Lines[^1];
        for (int i = layout.Lines.Count - 2; i >= 0; i--)
        {
            if (point.Y > TextLabel.LineStart(layout.Lines[i]).Y - layout.Lines[i].Height)
                line = layout.Lines[i];
        }
        return _firstShown + Nearest(layout, line, point.X - TextLabel.LineStart(line).X);
    }

    private static int Nearest(TextLayout layout, in TextLayout.Line line, float x)
    {
        int place = line.First, end = line.First + line.Count;
        if (line.Count > 0 && layout.Characters[end - 1].Rune == '\n')
            end--;
        while (place < end && layout.Characters[place].X + layout.Characters[place].Width / 2 < x)
            place++;
        return place;
    }

    private static int LineAt(TextLayout layout, int place)
    {
        int line = 0;
        while (line < layout.Lines.Count - 1 && place >= layout.Lines[line].First + layout.Lines[line].Count)
            line++;
        return line;
    }

    /// <summary>Left edge of a character, or the right end of its line.</summary>
    private static float Edge(TextLayout layout, in TextLayout.Line line, int place)
    {
        if (line.Count == 0 || place <= line.First)
            return 0f;
        if (place < line.First + line.Count)
            return layout.Characters[place].X;
        TextLayout.Character last = layout.Characters[line.First + line.Count - 1];
        return last.X + last.Width;
    }
}
