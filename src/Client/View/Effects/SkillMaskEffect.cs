using System.Numerics;

namespace ClientOnly.Effect.View;

/// <summary>Darkens the screen around one unit for a moment.</summary>
public sealed class SkillMaskEffect
{
    public const string AssetPath = "Assets/Res/Prefab/SkillMask.prefab";

    private const float Duration = 1f;

    private readonly SceneObject _mask;

    public SkillMaskEffect(Transform parent, ObjectTemplate template)
    {
        _mask = template.Instantiate(parent);
        _mask.SetActive(false);
    }

    public void Show(Role role)
    {
        if (!_mask.Alive() || GameGlobalSetting.MainCamera is not { } camera || _mask.RectTransform is not { } rect)
            return;
        _mask.SetActive(true);
        Camera? canvasCamera = _mask.GetComponentInParent<Canvas>()?.EventCamera;
        Vector3 screen = camera.WorldToScreenPoint(role.Position);
        if (_mask.GetComponent<Graphic>()?.Material is { } material && rect.ScreenToLocal(new(screen.X, screen.Y), canvasCamera, out Vector2 place))
            material.SetVector(ShaderProperty.Center, new((place - rect.Rect.Min) / rect.Rect.Size, 0f, 0f));
        // The battle may stand still meanwhile.
        Scheduler.NeverPause.DelayCall(Duration, Hide);
    }

    private void Hide(float elapsed)
    {
        if (_mask.Alive())
            _mask.SetActive(false);
    }
}
