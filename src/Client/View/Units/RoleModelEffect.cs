namespace ClientOnly.RoleModule;

/// <summary>The look of a body that is made of several parts: how clearly it is seen, and what light lies on it.</summary>
public sealed class RoleModelEffect(List<Renderer> renderers) : SchedulerRegister
{
    private const float FlashTime = 0.1f;
    private const float SneakAlpha = 0.5f;

    private float _alpha = 1f;
    private bool _isSneaking;

    public void SetAlpha(float alpha)
    {
        _alpha = float.Clamp(alpha, 0f, 1f);
        ShowAlpha();
    }

    /// <summary>A shadow of itself.</summary>
    public void SetSneak(bool enabled)
    {
        _isSneaking = enabled;
        foreach (Renderer renderer in renderers)
            renderer.SetFloat("_Grey", enabled ? 1f : 0f);
        ShowAlpha();
    }

    private void ShowAlpha()
    {
        foreach (Renderer renderer in renderers)
            renderer.Alpha = _isSneaking ? _alpha * SneakAlpha : _alpha;
    }

    public void Flash(bool enable)
    {
        foreach (Renderer renderer in renderers)
            renderer.SetFloat(ShaderProperty.Flash, enable ? 1f : 0f);
        if (enable)
            DelayCall(FlashTime, FlashOff);
        else
            CancelCallback(FlashOff);
    }

    private void FlashOff(float elapsed) => Flash(false);

    /// <param name="duration">Without one it stays.</param>
    public void AdditiveRimColor(Color color, float duration)
    {
        foreach (Renderer renderer in renderers)
            renderer.SetColor(ShaderProperty.AdditiveRimColor, color);
        if (duration > 0f)
            DelayCall(duration, ResetAdditiveRimColor);
    }

    private void ResetAdditiveRimColor(float elapsed) => AdditiveRimColor(Color.Clear, 0f);

    /// <param name="duration">Without one it stays.</param>
    public void AdditiveTexture(Texture? texture, float duration)
    {
        foreach (Renderer renderer in renderers)
        {
            renderer.OwnMaterial.SetTexture(ShaderProperty.AdditiveTexture, texture);
            renderer.OwnMaterial.SetFloat(ShaderProperty.EnableAdditiveTexture, texture != null ? 1f : 0f);
        }
        if (duration > 0f)
            DelayCall(duration, ResetAdditiveTexture);
    }

    public void RemoveAdditiveTexture()
    {
        CancelCallback(ResetAdditiveTexture);
        AdditiveTexture(null, 0f);
    }

    private void ResetAdditiveTexture(float elapsed) => AdditiveTexture(null, 0f);

    public void Destroy()
    {
        CancelCallback(FlashOff);
        CancelCallback(ResetAdditiveRimColor);
        CancelCallback(ResetAdditiveTexture);
    }
}
