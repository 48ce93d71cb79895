namespace ClientOnly.Tools;

/// <summary>Lists the commands of one category, each with a button and fields for its arguments.</summary>
public sealed class CheatActionPanel : Component
{
    [Stored] private Transform _container = null!;
    [Stored] private SceneObject _inputPrefab = null!;
    [Stored] private SceneObject _buttonPrefab = null!;
    [Stored] private SceneObject _dividerPrefab = null!;
    [Stored] private string _category = "";

    public void Show() => SceneObject.SetActive(true);

    public void Close() => SceneObject.SetActive(false);

    protected override void OnStarted()
    {
        foreach (CheatAction action in new CheatActionLoader().LoadActions(_category))
        {
            SceneObject item = (action.ArgTypes.Length > 0 ? _inputPrefab : _buttonPrefab).Clone(_container);
            item.GetComponent<CheatItemBase>()!.SetData(action);
            item.SetActive(true);
            _dividerPrefab.Clone(_container).SetActive(true);
        }
    }
}
