using System.Numerics;
using ClientOnly.TowerDefence.View;

namespace ClientOnly.TowerDefence;

// An icon for each way on which monsters will come, and what building on a slot costs.
public sealed partial class TowerDefenceMediator
{
    private const int Ways = TowerDefenceWayPointDef.WayCount;
    private const int AllSlots = -1;

    // How far from the edges of the screen icons stay, in pixels.
    private const float OffWidth = 80f;
    private const float OffHeight = 100f;

    private readonly ImgInfo?[] _imgInfos = new ImgInfo?[Ways];
    private readonly MonsterImgeView?[] _imgs = new MonsterImgeView?[Ways];
    private readonly Queue<MonsterImgeView> _imgPool = [];
    private readonly Dictionary<int, SlotImageView> _slotViewDic = [];
    private readonly List<MEventType.TowerDefenceUpdateSlotCostClass> _needCreateSlots = [];
    private int _curRound;

    /// <summary>A way of the round.</summary>
    internal sealed class ImgInfo
    {
        /// <summary>Groups that still come.</summary>
        public int Count;

        /// <summary>What the icon stands for: the way's begin, or its last leader.</summary>
        public Vector3 Pos;

        public bool IsBoss;
        public Role? Role;
        public string? HeadIcon;
    }

    private void AddIndicatorListeners()
    {
        AddEventListener(MEventType.TowerDefenceSpawnMonster, TowerDefenceSpawnMonster, 0);
        AddEventListener(MEventType.TowerDefenceSpawnWayStart, args => ImgOf(args.GetData<int>())?.ShakeView(), 0);
        AddEventListener(MEventType.TowerDefenceMonsterCd, TowerDefenceMonsterCd, 0);
        AddEventListener(MEventType.TowerDefenceMonsterIcon, TowerDefenceMonsterIcon, 0);
        AddEventListener(MEventType.TowerDefenceCreateSlotCost, TowerDefenceUpdateSlotCost, 0);
        AddEventListener(MEventType.TowerDefenceSlotCostActive, TowerDefenceSlotCostActive, 0);
    }

    public void ActiveAllMonsterImg(bool isActive)
    {
        foreach (MonsterImgeView? img in _imgs)
            img?.SetActive(isActive);
    }

    private MonsterImgeView? ImgOf(int way) => (uint)way < Ways ? _imgs[way] : null;

    private void CreateImg()
    {
        if (TemplateOf(ImgPath) is not { } template
            || _stageProxy.TowerDefenceProxy.Current is not { } stage
            || (uint)_curRound >= (uint)stage.TowerDefenceStageData.Count)
        {
            return;
        }
        TowerDefenceStageDef round = stage.TowerDefenceStageData[_curRound];
        TowerDefenceManager tables = _stageProxy.TowerDefenceProxy.Manager;
        if (tables.GetWayPointConfig(round.WayPointId) is not { } ways)
            return;
        for (int way = 0; way < Ways; way++)
            _imgInfos[way] = InfoOf(ways, way);
        // Rows of the same time stay in the order of the table.
        foreach (TowerDefenceMonsterGroupDef wave in (tables.GetWaveConfig(round.WaveGroup) ?? []).OrderBy(wave => wave.Time.RawValue))
        {
            for (int way = 0; way < Ways; way++)
            {
                if (_imgInfos[way] is not { } info || !wave.MonsterGroup.TryGetValue(way, out int[]? groups))
                    continue;
                if (string.IsNullOrEmpty(info.HeadIcon) && groups.Length > 0)
                    info.HeadIcon = HeadIconOf(groups[0]);
                info.Count += groups.Length;
            }
        }
        for (int way = Ways - 1; way >= 0; way--)
            ShowWay(way, template);
    }

    private static ImgInfo? InfoOf(TowerDefenceWayPointDef ways, int way)
    {
        if (!ways.WayPoints.TryGetValue(way, out fix3[]? points) || points.Length == 0)
            return null;
        ways.WayPointTypes.TryGetValue(way, out int type);
        return new ImgInfo { Pos = points[0].ToFloatVec() with { Y = 0f }, IsBoss = type == 1 };
    }

    private void ShowWay(int way, ObjectTemplate template)
    {
        if (_imgInfos[way] is not { Count: > 0 } info)
        {
            _imgInfos[way] = null;
            PoolImg(way);
            return;
        }
        MonsterImgeView img = _imgs[way] ??= _imgPool.TryDequeue(out MonsterImgeView? free) ? free : new(template, Layers[0]);
        img.SetActive(true);
        img.SetInfo(info);
        img.SetIcon(info.HeadIcon);
        img.SetEdgeFill(0f);
        img.Position = info.Pos;
    }

    private void PoolImg(int way)
    {
        if (_imgs[way] is not { } img)
            return;
        img.SetActive(false);
        _imgPool.Enqueue(img);
        _imgs[way] = null;
    }

    private string? HeadIconOf(int groupId) =>
        _wildMonsterProxy.Manager.GetMonsterGroupConfig(groupId) is [{ Leaders: [{ Id: var leader }, ..] }, ..]
            ? _roleProxy.Manager.GetMonsterData(leader)?.HeadIcon
            : null;

    private void TowerDefenceSpawnMonster(MEventArgs args)
    {
        MEventType.TowerDefenceSpawnMonsterClass spawned = args.GetData<MEventType.TowerDefenceSpawnMonsterClass>();
        if ((uint)spawned.Index >= Ways || _imgInfos[spawned.Index] is not { } info)
            return;
        info.Count = int.Max(0, info.Count - spawned.Count);
        if (_imgs[spawned.Index] is not { } img)
            return;
        img.SetInfo(info);
        img.PingPangView();
        if (info.Count == 0 && spawned.Group != null)
            info.Role = ViewOf(spawned.Group.MainLeader);
    }

    private void TowerDefenceMonsterCd(MEventArgs args)
    {
        MEventType.TowerDefenceMonsterCdParamClass countdown = args.GetData<MEventType.TowerDefenceMonsterCdParamClass>();
        ImgOf(countdown.Key)?.SetEdgeFill((float)countdown.Percent);
    }

    private void TowerDefenceMonsterIcon(MEventArgs args)
    {
        (int way, string icon) = args.GetData<(int, string)>();
        ImgOf(way)?.SetIcon(icon);
    }

    /// <summary>Icons follow their last leader, and stay at the edge of the screen while what they stand for is outside.</summary>
    private void UpdateIndicators()
    {
        if (Camera.Main is not { } camera)
            return;
        for (int way = 0; way < Ways; way++)
        {
            if (_imgInfos[way] is not { } info)
                continue;
            if (info.Role is { } leader)
            {
                if (leader.Data.IsDead || !leader.Transform.Alive())
                {
                    _imgInfos[way] = null;
                    PoolImg(way);
                    continue;
                }
                info.Pos = leader.Transform.Position + new Vector3(0f, 0f, 2f);
            }
            if (_imgs[way] is { } img)
                Place(img, info, camera);
        }
    }

    private static void Place(MonsterImgeView img, ImgInfo info, Camera camera)
    {
        Vector3 point = camera.WorldToScreenPoint(info.Pos);
        if (FindEdgePoint(new(point.X, point.Y), new(Platform.Window.Width, Platform.Window.Height)) is { } edge)
        {
            img.SetActive(true);
            img.Position = camera.ScreenToWorldPoint(edge);
        }
        else
        {
            img.SetActive(info.Role == null);
            img.Position = info.Pos;
        }
        img.LookAt(info.Pos);
    }

    /// <summary>Where the line from the middle of the screen to a point outside leaves the inner part; none for a point inside.</summary>
    internal static Vector2? FindEdgePoint(Vector2 point, Vector2 screen)
    {
        Vector2 middle = screen / 2f, way = point - middle;
        float right = middle.X - OffWidth, down = middle.Y - OffHeight, up = down - GameGlobalSetting.OffsetHeight;
        float share = 1f;
        if (float.Abs(way.X) >= right)
            share = right / float.Abs(way.X);
        if (way.Y >= up)
            share = float.Min(share, up / way.Y);
        else if (-way.Y >= down)
            share = float.Min(share, down / -way.Y);
        return share < 1f ? middle + way * share : null;
    }

    private void TowerDefenceUpdateSlotCost(MEventArgs args)
    {
        MEventType.TowerDefenceUpdateSlotCostClass cost = args.GetData<MEventType.TowerDefenceUpdateSlotCostClass>();
        // The event's record is filled anew for the next.
        if (TemplateOf(SlotPrefabPath) == null)
            _needCreateSlots.Add(new() { SlotId = cost.SlotId, Count = cost.Count, Pos = cost.Pos });
        else
            SetSlotViewInfo(cost.SlotId, cost.Count, cost.Pos);
    }

    private void CreateWaitingSlots()
    {
        foreach (MEventType.TowerDefenceUpdateSlotCostClass cost in _needCreateSlots)
            SetSlotViewInfo(cost.SlotId, cost.Count, cost.Pos);
        _needCreateSlots.Clear();
    }

    /// <summary>A negative cost takes the label away.</summary>
    private void SetSlotViewInfo(int slotId, int count, Vector3 position)
    {
        if (!_slotViewDic.TryGetValue(slotId, out SlotImageView? view))
        {
            if (count < 0 || TemplateOf(SlotPrefabPath) is not { } template)
                return;
            _slotViewDic.Add(slotId, view = new SlotImageView(template, Layers[0]));
        }
        view.SetInfo(count);
        view.Position = position;
        view.SetActive(count >= 0);
    }

    private void TowerDefenceSlotCostActive(MEventArgs args)
    {
        MEventType.EventCommonDataClass1 param = args.GetData<MEventType.EventCommonDataClass1>();
        foreach ((int slotId, SlotImageView view) in _slotViewDic)
        {
            if (param.SlotId == AllSlots || param.SlotId == slotId)
                view.SetActive(param.Active);
        }
    }

    private void ClearIndicators()
    {
        for (int way = 0; way < Ways; way++)
        {
            _imgs[way]?.Destroy();
            _imgs[way] = null;
            _imgInfos[way] = null;
        }
        foreach (MonsterImgeView img in _imgPool)
            img.Destroy();
        _imgPool.Clear();
        foreach (SlotImageView view in _slotViewDic.Values)
            view.Destroy();
        _slotViewDic.Clear();
        _needCreateSlots.Clear();
    }
}
