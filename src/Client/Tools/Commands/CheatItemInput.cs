using System.Globalization;

namespace ClientOnly.Tools;

/// <summary>A command with a field for each argument.</summary>
public sealed class CheatItemInput : CheatItemBase
{
    [Stored] private Label _title = null!;
    [Stored] private Transform _container = null!;
    [Stored] private SceneObject _inputPrefab = null!;
    [Stored] private Button _button = null!;

    protected override void OnStarted()
    {
        _title.Text = Action.Name;
        var fields = new InputField[Action.ArgTypes.Length];
        for (int i = 0; i < fields.Length; i++)
            fields[i] = AddField(i);
        Label caption = _button.SceneObject.GetComponentInChildren<Label>()!;
        string usual = caption.Text;
        _button.Clicked = () => StartRoutine(Run(Array.ConvertAll(fields, static field => field.Text), caption, usual));
    }

    private InputField AddField(int index)
    {
        SceneObject made = _inputPrefab.Clone(_container);
        made.SetActive(true);
        InputField field = made.GetComponent<InputField>()!;
        ((Label)field.PlaceholderGraphic!).Text = $"{Action.ArgsNames[index]}({Action.ArgTypes[index].Name})";
        field.Text = Convert.ToString(Action.DefaultArgs[index], CultureInfo.InvariantCulture) ?? "";
        SceneObject choice = made.Transform.Find("Dropdown")!.SceneObject;
        choice.SetActive(Action.SelectItemAttributes[index] != null);
        if (Action.SelectItemAttributes[index] is { } select)
            choice.GetComponent<Button>()!.Clicked = () => Choose(field, [.. select.EnumTypes.SelectMany(Enum.GetNames)]);
        return field;
    }

    /// <summary>Each press shows the next name.</summary>
    private static void Choose(InputField field, string[] names) =>
        field.Text = names[(Array.IndexOf(names, field.Text) + 1) % names.Length];
}
