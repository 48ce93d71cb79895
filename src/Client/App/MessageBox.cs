/*
 * Puts a question to the player with one or two buttons and runs the action that belongs to the
 * clicked one. Both ShowTips forms end in Show, which activates the object, keeps the two
 * callbacks and fills in the texts. A click then passes through OnConfirm or OnCancel to Close.
 * The same box serves again and again, so a later Show replaces the texts and callbacks of an
 * earlier one.
 */
namespace ClientOnly.App;

/// <summary>A question before the game's own panels are there, with one button or two.</summary>
public sealed class MessageBox : Component
{
    private const float NoBtnX = -130f;

    [Stored] private Button? _yesBtn;
    [Stored] private Button? _noBtn;
    [Stored] private Label? _yesText;
    [Stored] private Label? _noText;

    private Action? _yesCallback, _noCallback;

    /// <summary>One button, in the middle.</summary>
    public void ShowTips(string content, string noLabel, Action? onNo = null) => Show(content, null, null, noLabel, onNo);

    public void ShowTips(string content, string yesLabel, Action? onYes, string noLabel, Action? onNo) =>
        Show(content, yesLabel, onYes, noLabel, onNo);

    public void OnConfirm() => Close(_yesCallback);

    public void OnCancel() => Close(_noCallback);

    protected override void OnCreated()
    {
        if (TransformUtils.GetComponent<Label>(Transform, "TitleText") is { } title)
            title.Text = VersionCheckerText.TipsTitle;
        _yesBtn!.Clicked += OnConfirm;
        _noBtn!.Clicked += OnCancel;
    }

    private void Show(string content, string? yesLabel, Action? onYes, string noLabel, Action? onNo)
    {
        SceneObject.SetActive(true);
        (_yesCallback, _noCallback) = (onYes, onNo);
        TransformUtils.GetComponent<Label>(Transform, "ContentText")!.Text = content;
        _yesText!.Text = yesLabel ?? "";
        _noText!.Text = noLabel;
        _yesBtn!.SceneObject.SetActive(yesLabel != null);
        RectTransform place = _noBtn!.RectTransform!;
        // Beside a yes button the no button stands at x = -130, alone it stands at 0; its height
        // is kept.
        place.AnchoredPosition = new(yesLabel != null ? NoBtnX : 0f, place.AnchoredPosition.Y);
    }

    private void Close(Action? callback)
    {
        // Hidden before the callback runs: a callback that shows the box again would otherwise see
        // it closed at once.
        SceneObject.SetActive(false);
        callback?.Invoke();
    }
}
