namespace ClientOnly.App;

/// <summary>A question before the game's own panels are there, with one button or two.</summary>
public sealed class MessageBox : Component
{
    private const float NoBtnX = -130f;

    [Stored] private Button? YesBtn;
    [Stored] private Button? NoBtn;
    [Stored] private Label? YesText;
    [Stored] private Label? NoText;

    private Action? yesCallback, noCallback;

    /// <summary>One button, in the middle.</summary>
    public void ShowTips(string content, string noLabel, Action? onNo = null) => Show(content, null, null, noLabel, onNo);

    public void ShowTips(string content, string yesLabel, Action? onYes, string noLabel, Action? onNo) =>
        Show(content, yesLabel, onYes, noLabel, onNo);

    public void OnConfirm() => Close(yesCallback);

    public void OnCancel() => Close(noCallback);

    protected override void OnCreated()
    {
        if (TransformUtils.GetComponent<Label>(Transform, "TitleText") is { } title)
            title.Text = VersionCheckerText.TipsTitle;
        YesBtn!.Clicked += OnConfirm;
        NoBtn!.Clicked += OnCancel;
    }

    private void Show(string content, string? yesLabel, Action? onYes, string noLabel, Action? onNo)
    {
        SceneObject.SetActive(true);
        (yesCallback, noCallback) = (onYes, onNo);
        TransformUtils.GetComponent<Label>(Transform, "ContentText")!.Text = content;
        YesText!.Text = yesLabel ?? "";
        NoText!.Text = noLabel;
        YesBtn!.SceneObject.SetActive(yesLabel != null);
        var place = NoBtn!.RectTransform!;
        place.AnchoredPosition = new(yesLabel != null ? NoBtnX : 0f, place.AnchoredPosition.Y);
    }

    private void Close(Action? callback)
    {
        SceneObject.SetActive(false);
        callback?.Invoke();
    }
}
