using System.Numerics;
using Ombrel.Kernal;

namespace ClientOnly.RoleModule;

/// <summary>Arrows over the units that an ability would reach.</summary>
public sealed class TargetMarks(GameFacade facade)
{
    public const string ArrowPath = "Assets/Res/Building/highlightArrow.prefab";
    private const float Size = 2f;

    /// <summary>What was asked for before the arrow was there.</summary>
    private readonly List<(List<RoleData> Targets, bool Visible)> _waiting = [];

    private ObjectTemplate? _arrow;
    private bool _isLoading;

    public void Show(List<RoleData> targets, bool visible)
    {
        if (_arrow == null)
            Load();
        if (_arrow == null)
        {
            _waiting.Add(([.. targets], visible));
            return;
        }
        RoleMediator? views = facade.RetrieveMediator<RoleMediator>();
        foreach (RoleData target in targets)
        {
            // Its id may be another unit's by now, also in the next battle.
            if (views?.GetRole(target.Id) is { Model.Head: { } head } view && view.Data == target && head.Alive())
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
            {
                _waiting.ForEach(asked => Show(asked.Targets, asked.Visible));
                facade.RetrieveProxy<RogueProxy>().LoadDoneCallback();
            }
            _waiting.Clear();
        });
    }
}
