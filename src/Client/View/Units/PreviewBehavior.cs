namespace ClientOnly.RoleModule;

/// <summary>Shows a model as one that is only planned, as long as it is enabled.</summary>
public sealed class PreviewBehavior : Component
{
    [Stored] private Material? _previewMaterial;
    [Stored] private Material? _defaultMaterial;
    [Stored] private SpriteRenderer? _spriteRenderer;
    [Stored] private SceneObject? _previewObject;

    protected override void OnEnabled() => Show(_previewMaterial, true);

    protected override void OnDisabled() => Show(_defaultMaterial, false);

    private void Show(Material? material, bool isPreview)
    {
        if (_previewMaterial != null && _spriteRenderer.Alive())
            _spriteRenderer.SharedMaterial = material;
        if (_previewObject.Alive())
            _previewObject.SetActive(isPreview);
    }
}
