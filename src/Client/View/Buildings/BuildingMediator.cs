/*
 * Turns building events into views. A new building gets its view at once if it is near the camera;
 * otherwise it waits in a list that a repeating check goes through. Once shown, it keeps its view
 * until it is removed, even when the camera leaves. Views of removed buildings go to a pool and
 * are reused for buildings with the same asset name. The other events change only views that are
 * shown, and leaving the scene destroys shown and pooled views alike.
 */
using System.Numerics;
using ClientOnly.Building.View;
using CSCommon.Building.Data;
using Ombrel.Kernal;

namespace ClientOnly.Building;

/// <summary>Shows the buildings near the camera; those far away wait until it comes.</summary>
public sealed class BuildingMediator(GameFacade facade, Transform[] layers) : Mediator(facade, layers)
{
    /// <summary>
    /// A building that comes into reach can appear late by up to this interval.
    /// </summary>
    private const float CheckInterval = 1f;
    /// <summary>
    /// Matches every slot in ForSlots, so a select event that carries -1 as its SlotId reaches all
    /// shown slots.
    /// </summary>
    private const int AllSlots = -1;

    private readonly List<BuildingBase> _waitShow = [];
    private readonly List<BuildingView> _buildingPool = [];
    private readonly Dictionary<BuildingBase, BuildingView> _buildingDic = [];
    private CameraMediator _cameraMediator = null!;
    private TransportHandler? _transportHandler;

    public override void Start()
    {
        _cameraMediator = RetrieveMediator<CameraMediator>()!;
        AddEventListener(MEventType.AddBuilding, args => OnAddBuilding(args.GetData<BuildingBase>()), 0);
        AddEventListener(MEventType.RemoveBuilding, args => OnRemoveBuilding(args.GetData<BuildingBase>()), 0);
        AddEventListener(MEventType.ExitScene, _ => OnExitScene(), 0);
        AddEventListener(MEventType.StartTransport, OnStartTransport, 0);
        // A building that still waits has no view, so this and the events below pass it over; Init
        // is given the building itself once it is shown.
        AddEventListener(MEventType.UpdateBuildingCamp, args => ViewOf(args)?.UpdateCampColor(), 0);
        // The same argument is read twice, first as a BuildingBase to find the view, then as a
        // BuildingQuicksand for its time. Without a view the second read doesn't happen.
        AddEventListener(
            MEventType.BuildingTickStart,
            args => ViewOf(args)?.StartTick((float)args.GetData<BuildingQuicksand>().TriggerSpawnSoldierTime),
            0);
        AddEventListener(MEventType.BuildingTickStop, args => ViewOf(args)?.StopTick(), 0);
        AddEventListener(MEventType.RemoveQuicksandTower, args => ViewOf(args)?.RemoveTower(), 0);
        AddEventListener(MEventType.UpdateSlotActive, _ => ForSlots(AllSlots, view => view.UpdateUnlock(true)), 0);
        AddEventListener(MEventType.UpdateSlotSelect, OnUpdateSlotSelect, 0);
    }

    /// <summary>
    /// Goes through the shown buildings one by one; null also means that the building exists but
    /// still waits.
    /// </summary>
    public BuildingView? GetBuildingView(int id)
    {
        foreach ((BuildingBase building, BuildingView view) in _buildingDic)
        {
            if (building.Id == id)
                return view;
        }
        return null;
    }

    /// <summary>Whether the building stands within a screen of the camera.</summary>
    public static bool IsInScreen(BuildingBase building, Vector3 camera, float width, float height)
    {
        BuildingData data = building.Data;
        // The margin lets a large building count as near by its edge rather than its centre. Other
        // shapes are treated as points.
        Vector2 margin = data.Shape switch
        {
            BuildingData.ShapeEnum.Circle => new((float)data.InnerRadius),
            BuildingData.ShapeEnum.Annulus => new((float)data.OuterRadius),
            BuildingData.ShapeEnum.DoubleRectangle => data.OuterSize.ToFloatVec(),
            _ => Vector2.Zero,
        };
        // Height above the ground is left out. With width 5, height 10 and a circle of radius 2,
        // the building is near up to 7 away in X and 12 in Z, both limits included.
        Vector3 distance = Vector3.Abs(camera - building.Position.ToFloatVec());
        return distance.X <= margin.X + width && distance.Z <= margin.Y + height;
    }

    private BuildingView? ViewOf(MEventArgs args) => _buildingDic.GetValueOrDefault(args.GetData<BuildingBase>());

    private bool IsNear(BuildingBase building)
    {
        // Without a camera nothing can be measured, so the building is shown at once instead of
        // waiting.
        if (_cameraMediator.MainCamera is not { } camera)
            return true;
        // The orthographic size is half the height of the view, hence the doubling; the aspect
        // then gives the width.
        float height = 2f * camera.OrthographicSize;
        return IsInScreen(building, camera.Transform.Position, camera.Aspect * height, height);
    }

    private void OnAddBuilding(BuildingBase building)
    {
        if (IsNear(building))
        {
            AddBuilding(building);
            return;
        }
        // Has to be asked before the building is added, since only the first one to wait starts
        // the repeating check.
        if (_waitShow.Count == 0)
            RepeatCall(CheckInterval, OnTick);
        _waitShow.Add(building);
    }

    private void OnTick(float seconds)
    {
        // Runs from the end because RemoveAt moves later entries down; going forward would skip
        // the one after each removal.
        for (int i = _waitShow.Count - 1; i >= 0; i--)
        {
            BuildingBase building = _waitShow[i];
            if (!IsNear(building))
                continue;
            _waitShow.RemoveAt(i);
            AddBuilding(building);
        }
        if (_waitShow.Count == 0)
            CancelCallback(OnTick);
    }

    private void AddBuilding(BuildingBase building)
    {
        // A view is built for one asset name and can't serve another, so only a pooled view with
        // the same name will do.
        int free = _buildingPool.FindIndex(view => view.AssetName == building.Data.AssetName);
        BuildingView view;
        if (free < 0)
        {
            view = new BuildingView(building.Data.AssetName, Layers[0], _cameraMediator);
        }
        else
        {
            view = _buildingPool[free];
            _buildingPool.RemoveAt(free);
            view.Enable();
        }
        // Hides a slot on which nothing can be built.
        view.Init(building);
        _buildingDic[building] = view;
    }

    private void OnRemoveBuilding(BuildingBase building)
    {
        // A waiting building has no view, so taking it off the list is enough. The second test
        // takes a shown building out of the dictionary and yields its view; a building found in
        // neither place is ignored.
        if (_waitShow.Remove(building) || !_buildingDic.Remove(building, out BuildingView? view))
            return;
        view.Disable();
        _buildingPool.Add(view);
    }

    private void OnStartTransport(MEventArgs args)
    {
        MEventType.TransportParamClass param = args.GetData<MEventType.TransportParamClass>();
        _transportHandler ??= new TransportHandler(this);
        _transportHandler.Start(param.Group!, param.MoveTime, param.Destination);
    }

    private void OnUpdateSlotSelect(MEventArgs args)
    {
        MEventType.EventCommonDataClass1 param = args.GetData<MEventType.EventCommonDataClass1>();
        bool active = param.Active;
        ForSlots(param.SlotId, view => view.UpdateBuildEnter(active));
    }

    private void ForSlots(int slotId, Action<BuildingView> change)
    {
        foreach ((BuildingBase building, BuildingView view) in _buildingDic)
        {
            // Buildings that aren't slots are passed over, as are slots that still wait, because
            // only shown buildings are in the dictionary.
            if (building is BuildingSlot slot && (slotId == AllSlots || slot.SlotId == slotId))
                change(view);
        }
    }

    private void OnExitScene()
    {
        if (_waitShow.Count > 0)
            CancelCallback(OnTick);
        _waitShow.Clear();
        foreach (BuildingView view in _buildingDic.Values)
            view.Destroy();
        _buildingDic.Clear();
        // Pooled views are no longer in the dictionary, so they need a loop of their own.
        foreach (BuildingView view in _buildingPool)
            view.Destroy();
        _buildingPool.Clear();
        // The handler is cleared but kept, and the next transport uses it again.
        _transportHandler?.Clear();
    }
}
