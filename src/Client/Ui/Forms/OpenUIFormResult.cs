namespace ClientOnly.UI;

/// <summary>How the opening of a form ended: with the form, or with an error.</summary>
public sealed record OpenUIFormResult(int SerialId, string UIFormAssetName, string UIGroupName, UIForm? UIForm, string ErrorMessage, object? UserData);
