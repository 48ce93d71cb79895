namespace ClientOnly.Effect.View;

/// <summary>
/// One effect of the effect table: it waits, shows its template, sounds, fades, and then hides until it is wanted again.
/// Its owner may be another one each time.
/// </summary>
public sealed class EffectView : AudioComponent
{
    private readonly EffectData _data;
    private readonly SoundMediator _soundMediator;
    private readonly bool _showEffect;
    private readonly List<Renderer> _renderers = [];
    private readonly SchedulerCallback _delayToPlay, _lifeTimeOver, _stepFadeIn, _stepFadeOut;
    private readonly SceneObject _gameObject;
    private List<Action<EffectView>>? _viewLoaded;
    private SprayBloodEffect? _sprayBloodEffect;
    private LoadStateEnum _loadState;
    private bool _isEnded = true;
    private bool _isDelayDone;
    private float _alpha = 1f;
    private float _fadeTime;

    /// <param name="showEffect">Otherwise it is only heard.</param>
    public EffectView(SoundMediator soundMediator, EffectData data, int layer, bool showEffect)
    {
        InitAudio(false);
        _soundMediator = soundMediator;
        _data = data;
        _showEffect = showEffect;
        _delayToPlay = DelayToPlay;
        _lifeTimeOver = LifeTimeOver;
        _stepFadeIn = StepFadeIn;
        _stepFadeOut = StepFadeOut;
        _gameObject = new SceneObject(data.Id.ToString(System.Globalization.CultureInfo.InvariantCulture)) { Layer = layer };
        if (!showEffect || data.AssetPath.Length == 0)
            return;
        _loadState = LoadStateEnum.Loading;
        AssetsFactory.Instance.LoadAssetAsync(data.AssetPath, LoadAssetDone);
    }

    private enum LoadStateEnum { None, Loading, LoadDone }

    /// <summary>How many show their template right now.</summary>
    public static int AliveCount { get; private set; }

    public EffectData Data => _data;

    /// <summary>None once its node has been destroyed.</summary>
    public Transform? Transform => _gameObject.Alive() ? _gameObject.Transform : null;

    public IView? Owner { get; set; }

    public bool IsUsing { get; set; }

    /// <summary>The instance of its template.</summary>
    public SceneObject? LoadedEffect { get; set; }

    /// <summary>Counts its plays: who still holds it can tell whether it serves somebody else by now.</summary>
    public int PlayNumber { get; private set; }

    public bool IsShow => _showEffect;

    public bool IsBaseEffect { get; init; } = true;

    /// <summary>At once when the template is there, else when it comes, unless the play has ended by then.</summary>
    public void OnViewLoaded(Action<EffectView> callback)
    {
        if (IsUsing && LoadedEffect.Alive())
            callback(this);
        else
            (_viewLoaded ??= []).Add(callback);
    }

    public void Play()
    {
        _isEnded = _isDelayDone = false;
        PlayNumber++;
        if (_data.Delay == default)
        {
            DelayToPlay(0f);
            return;
        }
        if (_gameObject.Alive())
            _gameObject.SetActive(false);
        Scheduler.NeverPause.DelayCall(SoundMediator.Between(_data.Delay), _delayToPlay);
    }

    public void Stop()
    {
        if (_isEnded)
            return;
        Scheduler.NeverPause.CancelCallback(_delayToPlay);
        Scheduler.NeverPause.CancelCallback(_lifeTimeOver);
        if (_data.FadeIn != 0f)
            Scheduler.Instance.CancelCallback(_stepFadeIn);
        if (_data.FadeOut != 0f)
            Scheduler.Instance.CancelCallback(_stepFadeOut);
        EffectEnd();
    }

    public void Destroy()
    {
        LoadedEffect = null;
        Stop();
        if (_gameObject.Alive())
        {
            DestroyAudio();
            _gameObject.DestroyNow();
        }
        if (_loadState == LoadStateEnum.LoadDone)
            AssetsFactory.Instance.UnloadAsset(_data.AssetPath);
        else if (_loadState == LoadStateEnum.Loading)
            AssetsFactory.Instance.CancelLoad(_data.AssetPath, LoadAssetDone);
        _loadState = LoadStateEnum.None;
    }

    public void SetAlpha(float value)
    {
        if (_renderers.Count == 0 && _gameObject.Alive())
            _gameObject.GetComponentsInChildren(_renderers, includeInactive: true);
        foreach (Renderer renderer in _renderers)
            renderer.SetFloat(ShaderProperty.Alpha, _alpha * value);
    }

    private void LoadAssetDone(object? asset)
    {
        if (asset is ObjectTemplate template && _gameObject.Alive())
            Show(template);
        else if (asset != null)
            AssetsFactory.Instance.UnloadAsset(_data.AssetPath);
        _viewLoaded?.Clear();
    }

    private void Show(ObjectTemplate template)
    {
        _loadState = LoadStateEnum.LoadDone;
        LoadedEffect = template.Instantiate(_gameObject.Transform);
        LoadedEffect.Transform.LocalScale *= _data.BaseScale;
        if ((_data.Misc & EffectData.MiscEnum.SprayBlood) != 0)
            _sprayBloodEffect = LoadedEffect.AddComponent<SprayBloodEffect>();
        if (_data.FadeIn != 0f || _data.FadeOut != 0f)
            FindAlpha();
        if (!IsUsing)
        {
            _gameObject.SetActive(false);
            return;
        }
        if (_isDelayDone)
            AliveCount++;
        TakeCampColour();
        for (int i = 0; i < _viewLoaded?.Count; i++)
            _viewLoaded[i](this);
    }

    private void FindAlpha()
    {
        _renderers.Clear();
        LoadedEffect!.GetComponentsInChildren(_renderers, includeInactive: true);
        if (_renderers.Count > 0 && _renderers[0].SharedMaterial?.Has(ShaderProperty.Alpha) == true)
            _alpha = _renderers[0].SharedMaterial!.GetFloat(ShaderProperty.Alpha);
    }

    private void DelayToPlay(float elapsed)
    {
        if (!_gameObject.Alive())
        {
            Owner = null;
            IsUsing = false;
            return;
        }
        _isDelayDone = true;
        if (_loadState == LoadStateEnum.LoadDone)
            AliveCount++;
        if (!_data.IsLoop)
            Scheduler.NeverPause.DelayCall(_data.Duration, _lifeTimeOver);
        _gameObject.SetActive(true);
        TakeCampColour();
        if (_data.SoundId != 0 && (_data.AwaysPlay || Owner is { IsObserved: true }))
            _soundMediator.PlaySound(_data.SoundId, Audio);
        if (_data.FadeIn != 0f)
        {
            SetAlpha(0f);
            _fadeTime = 0f;
            Scheduler.Instance.RepeatCall(0f, _stepFadeIn);
        }
        else if (_data.FadeOut != 0f)
        {
            SetAlpha(1f);
        }
    }

    private void StepFadeIn(float elapsed)
    {
        _fadeTime += elapsed;
        if (_gameObject.Alive() && _fadeTime < _data.FadeIn)
        {
            SetAlpha(_fadeTime / _data.FadeIn);
            return;
        }
        Scheduler.Instance.CancelCallback(_stepFadeIn);
    }

    private void LifeTimeOver(float elapsed)
    {
        if (_data.FadeOut == 0f)
        {
            Stop();
            return;
        }
        Scheduler.Instance.CancelCallback(_stepFadeIn);
        _fadeTime = _data.FadeOut;
        Scheduler.Instance.RepeatCall(0f, _stepFadeOut);
    }

    private void StepFadeOut(float elapsed)
    {
        _fadeTime -= elapsed;
        if (_fadeTime > 0f && _gameObject.Alive())
            SetAlpha(_fadeTime / _data.FadeOut);
        else
            Stop();
    }

    private void EffectEnd()
    {
        _isEnded = true;
        if (!IsUsing)
            return;
        if (_isDelayDone && _loadState == LoadStateEnum.LoadDone)
            AliveCount--;
        StopAudio();
        if (_gameObject.Alive())
            _gameObject.SetActive(false);
        IsUsing = false;
    }

    private void TakeCampColour()
    {
        if (_sprayBloodEffect == null || Owner is not Role { Data.Group.Camp: var camp } || (uint)camp >= (uint)Config.ColorTeam.Count)
            return;
        System.Numerics.Vector4 colour = Config.ColorTeam[camp];
        _sprayBloodEffect.SetColor(new(colour.X, colour.Y, colour.Z, colour.W));
    }
}
