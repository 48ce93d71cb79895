using System.Numerics;
using Ombrel.Kernal;

namespace ClientOnly.RoleModule;

/// <summary>Arrows over the units that an ability would reach.</summary>
public sealed class TargetMarks(GameFacade facade)
{
    public const string ArrowPath = "Assets/Res/Building/highlightArrow.prefab";
    private const float Size = 2f;

    private ObjectTemplate? _arrow;
    private bool _isLoading;

    public void Show(List<RoleData> targets, bool visible)
    {
        if (_arrow == null)
            Load();
        if (_arrow == null)
            return;
        RoleMediator? views = facade.RetrieveMediator<RoleMediator>();
        foreach (RoleData target in targets)
        {
            if (views?.GetRole(target.Id)?.Model is { Head: { } head } && head.Alive())
                Mark(head, _arrow, visible);
        }
    }

    private static void Mark(Transform head, ObjectTemplate template, bool visible)
    {
        if (head.Find(template.Name) is { } present)
        {
            present.SceneObject.SetActive(visible);
            return;
        }
        if (!visible)
            return;
        SceneObject arrow = template.Instantiate(head);
        arrow.Name = template.Name;
        arrow.SetLayerOfTree(head.SceneObject.Layer);
        arrow.Transform.LocalEulerAngles = new(90f, 0f, 0f);
        arrow.Transform.LocalScale = new Vector3(Size) / head.LossyScale;
        arrow.Transform.LocalPosition = Vector3.UnitY;
    }

    // Marks asked for meanwhile are asked for again.
    private void Load()
    {
        if (_isLoading)
            return;
        _isLoading = true;
        AssetsFactory.Instance.LoadAssetAsync(ArrowPath, loaded =>
        {
            _isLoading = false;
            _arrow = loaded as ObjectTemplate;
            if (_arrow != null)
                facade.RetrieveProxy<RogueProxy>().LoadDoneCallback();
        });
    }
}
