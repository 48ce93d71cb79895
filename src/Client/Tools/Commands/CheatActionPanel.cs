namespace ClientOnly.Tools;

/// <summary>Lists the commands of one category, each with a button and fields for its arguments.</summary>
public sealed class CheatActionPanel : Component
{
    [Stored] private Transform container = null!;
    [Stored] private SceneObject inputPrefab = null!;
    [Stored] private SceneObject buttonPrefab = null!;
    [Stored] private SceneObject dividerPrefab = null!;
    [Stored] private string category = "";

    public void Show() => SceneObject.SetActive(true);

    public void Close() => SceneObject.SetActive(false);

    protected override void OnStarted()
    {
        foreach (CheatAction action in new CheatActionLoader().LoadActions(category))
        {
            SceneObject item = (action.ArgTypes.Length > 0 ? inputPrefab : buttonPrefab).Clone(container);
            item.GetComponent<CheatItemBase>()!.SetData(action);
            item.SetActive(true);
            dividerPrefab.Clone(container).SetActive(true);
        }
    }
}
