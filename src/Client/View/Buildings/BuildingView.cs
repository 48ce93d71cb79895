using System.Numerics;
using CSCommon.Building.Data;

namespace ClientOnly.Building.View;

/// <summary>A building. The next one that looks alike takes over the picture.</summary>
public sealed class BuildingView : SchedulerRegister
{
    private const string AssetPath = "Assets/Res/Building/";
    private const string Tower = "tower";
    private const string Clock = "zhongbiao";
    private const string Appear = "show";

    private readonly CameraMediator? _camera;
    private readonly Transform _root;
    private readonly TemplateBody? _body;
    private BuildingBase? _building;
    private Animator? _clock;

    // A countdown of a quicksand.
    private float _time;
    private float _elapse;

    private float _alpha = 1f;

    // The slot appeared before its picture was there.
    private bool _needShowTween;

    public BuildingView(string assetName, Transform parent, CameraMediator? camera)
    {
        AssetName = assetName;
        _camera = camera;
        _root = new SceneObject("Building", parent) { Layer = parent.SceneObject.Layer }.Transform;
        if (!string.IsNullOrEmpty(assetName))
            _body = new TemplateBody($"{AssetPath}{assetName}.prefab", _root, _ => BodyArrived());
    }

    public string AssetName { get; }
    public SceneObject View => _root.SceneObject;
    public SceneObject? Body => _body?.Body;

    /// <summary>The ruin that the tower defence leaves here.</summary>
    public SceneObject? ResidueEffect { get; set; }

    public void Init(BuildingBase building)
    {
        _time = _elapse = 0f;
        _alpha = 1f;
        _building = building;
        _needShowTween = false;
        UpdateBuildPos();
        if (Body != null)
            BodyArrived();
    }

    /// <summary>What can be seen through is drawn where its middle stands.</summary>
    public void UpdateBuildPos()
    {
        if (_building == null)
            return;
        BuildingData data = _building.Data;
        _root.LocalScale = new Vector3(data.Scale);
        Vector3 place = _building.Position.ToFloatVec();
        if (data.OpenDepth != 0)
            place.Y = Utils.GetDepth(0f, place.Z - (float)data.DepthHeight * 0.5f);
        _root.LocalPosition = place;
    }

    public void Enable()
    {
        UpdateBuildPos();
        View.SetActive(true);
        UpdateAlpha(_alpha);
        UpdateBuildEnter(false);
        HideResidue();
    }

    public void Disable()
    {
        StopTick();
        View.SetActive(false);
        HideResidue();
        UpdateBuildEnter(false);
    }

    public void Destroy()
    {
        StopTick();
        _body?.Release();
        if (_root.Alive())
            View.DestroyNow();
    }

    public void UpdateCampColor()
    {
        if (_building is not { Data.NeedCampColor: true } || Body == null || (uint)_building.Camp >= (uint)Config.ColorTeam.Count)
            return;
        Vector4 team = Config.ColorTeam[_building.Camp];
        var color = new Color(team.X, team.Y, team.Z, team.W);
        foreach (Renderer part in Body.GetComponentsInChildren<Renderer>())
        {
            if (part is SpriteRenderer picture)
                picture.Color = color;
            else if (part is SpriteSheetRenderer sheet)
                sheet.SetColorIndex(_building.Camp);
            else
                part.OwnMaterial.Color = color;
        }
    }

    public void UpdateAlpha(float alpha)
    {
        _alpha = alpha;
        if (Body == null)
            return;
        foreach (SpriteRenderer part in Body.GetComponentsInChildren<SpriteRenderer>())
            part.Color = part.Color with { A = alpha };
    }

    /// <summary>Only a slot on which something can be built is seen.</summary>
    public void UpdateUnlock(bool active)
    {
        if (_building is not BuildingSlot slot)
        {
            Enable();
            return;
        }
        if (!active || !slot.CanEnable)
        {
            Disable();
            return;
        }
        bool wasHidden = !View.ActiveSelf;
        _alpha = slot.GetSlotState() switch
        {
            BuildingSlot.SlotStateEnum.Normal => 1f,
            BuildingSlot.SlotStateEnum.Gray => 0.5f,
            _ => _alpha,
        };
        Enable();
        if (wasHidden)
            PlayBuildingTween(Appear);
    }

    /// <summary>Marks the slot at which the player stands.</summary>
    public void UpdateBuildEnter(bool active)
    {
        if (_building is not BuildingSlot || Body?.Transform.Find("tweenNode/Effect") is not { } effect)
            return;
        if (active && !effect.SceneObject.ActiveSelf)
            effect.SceneObject.GetComponent<Animator>()?.Play("selectLoop");
        effect.SceneObject.SetActive(active);
    }

    public void PlayBuildingTween(string name)
    {
        if (Body == null)
        {
            _needShowTween |= name == Appear;
            return;
        }
        if (Body.GetComponent<Animator>() is not { } animator)
            return;
        animator.Play(name);
        if (name == Appear)
            _camera?.Shake(0.36f, new Vector3(0.1f), 2, 0.13f, 0.5f);
    }

    /// <summary>Counts down to what the quicksand does next.</summary>
    public void StartTick(float seconds)
    {
        _elapse = 0f;
        _time = seconds;
        UpdateClockState();
        RepeatCall(0f, OnTick);
    }

    public void StopTick()
    {
        if (_clock.Alive())
            _clock.SceneObject.SetActive(false);
        if (_time == 0f)
            return;
        _time = 0f;
        CancelCallback(OnTick);
    }

    public void RemoveTower()
    {
        StopTick();
        UpdateTowerState();
    }

    private void OnTick(float seconds)
    {
        _elapse += seconds;
        float share = _time > 0f ? _elapse / _time : 1f;
        if (share >= 1f)
        {
            share = 1f;
            _time = 0f;
            CancelCallback(OnTick);
        }
        if (_clock.Alive())
            _clock.Play(Clock, share);
    }

    private void BodyArrived()
    {
        // A picture that was loaded before arrives while the view is made.
        if (_building == null)
            return;
        UpdateTowerState();
        UpdateClockState();
        UpdateCampColor();
        UpdateAlpha(_alpha);
        UpdateUnlock(true);
        if (_needShowTween)
            PlayBuildingTween(Appear);
        _needShowTween = false;
        UpdateBuildEnter(false);
    }

    private void UpdateTowerState()
    {
        if (_building is BuildingQuicksand quicksand && FindPart(Tower) is { } tower)
            tower.SetActive(quicksand.HasTower);
    }

    private void UpdateClockState()
    {
        if (_building is not BuildingQuicksand)
            return;
        if (!_clock.Alive())
            _clock = FindPart(Clock)?.GetComponent<Animator>();
        _clock?.SceneObject.SetActive(_time != 0f);
    }

    private SceneObject? FindPart(string name)
    {
        if (Body == null)
            return null;
        if (Body.Transform.Find(name) is { } part)
            return part.SceneObject;
        Log.Error($"流沙中缺少 {name} 对象");
        return null;
    }

    private void HideResidue()
    {
        if (ResidueEffect.Alive())
            ResidueEffect.SetActive(false);
    }
}
