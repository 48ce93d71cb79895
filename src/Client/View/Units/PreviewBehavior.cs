namespace ClientOnly.RoleModule;

/// <summary>Shows a model as one that is only planned, as long as it is enabled.</summary>
public sealed class PreviewBehavior : Component
{
    [Stored] private Material? previewMaterial;
    [Stored] private Material? defaultMaterial;
    [Stored] private SpriteRenderer? spriteRenderer;
    [Stored] private SceneObject? previewObject;

    protected override void OnEnabled() => Show(previewMaterial, true);

    protected override void OnDisabled() => Show(defaultMaterial, false);

    private void Show(Material? material, bool isPreview)
    {
        if (previewMaterial != null && spriteRenderer.Alive())
            spriteRenderer.SharedMaterial = material;
        if (previewObject.Alive())
            previewObject.SetActive(isPreview);
    }
}
