using System.Numerics;
using CSCommon.GuildLeague.Data;
using Protocol;
using State = Protocol.CsClanWarSync.Types.ClanWarSyncState;

namespace ClientOnly.GuildLeague;

/// <summary>
/// A player on the league's map. He is seen while he marches, as a mounted figure or a badge with a line to where he goes;
/// an arrow marks the local player's place.
/// </summary>
public sealed class GuildPlayerView : EffectAnchor
{
    /// <summary>By the number of a guild's home.</summary>
    public static readonly Color[] Colors =
    [
        new(0.01f, 0.46f, 0.88f), new(0.01f, 0.46f, 0.88f), new(0.94f, 0.39f, 0.22f), new(0.58f, 0.20f, 0.97f), new(0.05f, 0.93f, 0.81f),
        new(0.99f, 0.80f, 0.22f), new(1.00f, 0.18f, 0.68f), new(0.98f, 0.10f, 0.10f), new(0.19f, 0.89f, 0.14f), new(0.78f, 0.46f, 0.00f),
        new(0.00f, 0.32f, 0.92f), new(0.95f, 0.43f, 1.00f), new(0.65f, 0.69f, 0.01f), new(0.91f, 0.99f, 0.23f), new(0.00f, 0.64f, 0.73f),
        new(1.00f, 0.71f, 0.48f), new(0.30f, 0.38f, 0.23f), new(0.95f, 0.50f, 0.43f), new(0.70f, 0.57f, 0.36f), new(0.83f, 0.87f, 0.50f),
        new(0.00f, 0.33f, 0.48f), new(0.65f, 0.69f, 0.01f),
    ];

    private const string AssetPath = "Assets/Res/Effect/COmbat/Mounted.prefab";
    private const int ArrowEffect = 1400;
    private const int MoveEffect = 1410;

    /// <summary>A player without a figure of his own.</summary>
    private const int PlainAvatar = 1650000;

    /// <summary>The arrow hovers above its player.</summary>
    private const float ArrowHeight = 3f;

    /// <summary>A marcher stops this far from the middle of the tile.</summary>
    private const float StopDistance = 0.9f;

    private readonly GuildLeagueMediator _mediator;
    private readonly GuildPlayer _player;
    private readonly SceneObject _modelRoot;
    private readonly TemplateBody? _model;
    private readonly GuildHead? _head;
    private EffectView? _arrowEffectView;
    private EffectView? _moveEffectView;
    private LinkEffect? _linkEffect;
    private TileData? _targetTileData;
    private Vector3 _targetPos;

    /// <summary>Units a second.</summary>
    private Vector3 _moveDir;

    private State _playerState;
    private float _stateElapse;
    private int _totalTime;
    private int _lastBattleId;
    private bool _isTicking;

    public GuildPlayerView(GuildLeagueMediator mediator, GuildPlayer player, Transform layer) : base("GuildPlayer", layer)
    {
        _mediator = mediator;
        _player = player;
        _modelRoot = new SceneObject("ModelRoot", Transform) { Layer = layer.SceneObject.Layer };
        _modelRoot.SetActive(false);
        if (player.ClanWarPlayer.Avatar is not (0 or PlainAvatar))
            _model = new TemplateBody(AssetPath, _modelRoot.Transform);
        else
            _head = new GuildHead(_modelRoot.Transform, player.GuildId, GuildIndex >= 0 ? Colors[GuildIndex] : null);
        ShowArrowFx(false);
    }

    public Vector3 Position
    {
        get;
        private set
        {
            field = value;
            Transform!.Position = value;
            // As a share of the whole map.
            if (_player.IsMe)
                HostLuaBridge.UpdateMyPosition((value.X + 6f) / 84f, (value.Y + 10f) / 62f);
        }
    }

    public int GuildId => _player.GuildId;

    // More guilds than colours begin anew.
    private int GuildIndex => _mediator.GuildLeagueProxy.GetGuildIndex(_player.GuildId) is var index and >= 0 ? index % Colors.Length : -1;

    public void UpdatePlayerView()
    {
        if (_player.ClanWarPlayer.Sync is not { } sync)
            return;
        switch (sync.State)
        {
            case State.Idle:
                Idle(sync);
                break;
            case State.Move:
                MoveToTarget(sync);
                break;
            case State.Battle:
                Battle(sync);
                break;
            case State.Revive:
                Fall(sync);
                _playerState = State.Revive;
                Wait(sync.Seconds);
                break;
            case State.Loss:
                Fall(sync);
                _playerState = State.Loss;
                break;
        }
    }

    public override void Destroy()
    {
        Stop();
        if (_arrowEffectView != null)
            _mediator.RemoveEffect(this, ArrowEffect);
        _model?.Release();
        _head?.Release();
        base.Destroy();
    }

    private void Idle(CsClanWarSync sync)
    {
        bool isBack = _playerState == State.Revive;
        Stop();
        _playerState = State.Idle;
        Stand(sync.TargetGrid);
        ShowArrowFx(true);
        if (isBack && _player.IsMe)
            _mediator.DispatchEvent(MEventType.LookToMeGuildLeague);
    }

    private void Fall(CsClanWarSync sync)
    {
        Stop();
        Stand(sync.TargetGrid);
        ShowArrowFx(false);
    }

    private void Battle(CsClanWarSync sync)
    {
        if (_playerState == State.Move)
            Stop();
        Stand(sync.TargetGrid);
        ShowArrowFx(true); // the map may have been opened while he fights
        if (_lastBattleId != sync.TargetGrid)
        {
            EndBattle();
            _lastBattleId = sync.TargetGrid;
            _mediator.BuildManager.BattleBuild(_lastBattleId);
        }
        _playerState = State.Battle;
        Wait(sync.Seconds);
    }

    private void EndBattle()
    {
        if (_lastBattleId != 0)
            _mediator.BuildManager.BattleBuildEnd(_lastBattleId);
        _lastBattleId = 0;
    }

    private void MoveToTarget(CsClanWarSync sync)
    {
        TileData? from = _mediator.GuildLeagueProxy.GetTileDataById(sync.StartGrid), to = _mediator.GuildLeagueProxy.GetTileDataById(sync.TargetGrid);
        if (from == null || to == null)
        {
            Log.Error($"位置错误,请检查数据!{sync.StartGrid}_{sync.TargetGrid}");
            return;
        }
        EndBattle();
        _targetTileData = to;
        AddMoveEffect();
        Vector3 way = to.Position - from.Position;
        Vector3 direction = way.Length() <= 1e-5f ? Vector3.Zero : Vector3.Normalize(way);
        _targetPos = to.Position - StopDistance * direction;
        _moveDir = sync.MoveSeconds > 0 ? (_targetPos - from.Position) / sync.MoveSeconds : Vector3.Zero;
        // Where a steady march would have brought him by now.
        Position = _targetPos - _moveDir * sync.Seconds;
        if (_linkEffect != null)
            ShowMarch(_linkEffect);
        if (_model != null)
            _modelRoot.Transform.LocalScale = new(direction.X > 0f ? 1f : -1f, 1f, 1f);
        _playerState = State.Move;
        Wait(sync.Seconds);
    }

    private void AddMoveEffect()
    {
        if (_moveEffectView != null)
            return;
        int index = GuildIndex;
        if (index < 0)
        {
            Log.Error("异常————111————公会id：" + _player.GuildId);
            index = 0;
        }
        _moveEffectView = _mediator.AddEffect(this, MoveEffect + index);
    }

    private void Wait(int seconds)
    {
        _stateElapse = 0f;
        _totalTime = seconds;
        if (_isTicking)
            return;
        _isTicking = true;
        Scheduler.Instance.RepeatCall(0f, OnTick);
    }

    private void OnTick(float seconds)
    {
        _stateElapse += seconds;
        if (_playerState == State.Move)
            Moving(seconds);
        if (_stateElapse >= _totalTime)
            Stop();
    }

    private void Moving(float seconds)
    {
        Position += _moveDir * seconds;
        if (_linkEffect != null)
            PlaceLine(_linkEffect);
        else if (_moveEffectView?.Transform?.SceneObject.GetComponentInChildren<LinkEffect>(includeInactive: true) is { Point1: not null, Point2: not null } line)
            ShowMarch(line);
    }

    // The marker comes with its line.
    private void ShowMarch(LinkEffect line)
    {
        _linkEffect = line;
        PlaceLine(line);
        if (GuildIndex is var index and >= 0)
        {
            // Another one in each war.
            _head?.SetColor(Colors[index]);
            if (line.GetComponent<LineRenderer>() is { } stroke)
                stroke.StartColor = stroke.EndColor = Colors[index];
        }
        _modelRoot.SetActive(true);
        ShowArrowFx(false);
    }

    // Both ends hang on the marcher, but he only takes one of them along.
    private void PlaceLine(LinkEffect line)
    {
        line.Point1!.Position = Position;
        line.Point2!.Position = _targetPos;
    }

    private void Stand(int tileId)
    {
        if (_mediator.GuildLeagueProxy.GetTileDataById(tileId) is { } tile)
            Position = tile.Position;
    }

    /// <summary>He is where he was going, and his marker goes.</summary>
    private void Stop()
    {
        EndBattle();
        _modelRoot.SetActive(false);
        if (_playerState == State.Move && _targetTileData != null)
            Position = _targetTileData.Position;
        if (_moveEffectView != null)
            _mediator.RemoveEffect(_moveEffectView);
        _moveEffectView = null;
        _linkEffect = null;
        if (_isTicking)
            Scheduler.Instance.CancelCallback(OnTick);
        _isTicking = false;
        if (_playerState != State.Revive)
            _playerState = State.Idle;
        ShowArrowFx(true);
    }

    private void ShowArrowFx(bool show)
    {
        if (!_player.IsMe)
            return;
        _arrowEffectView ??= _mediator.AddEffect(this, ArrowEffect);
        if (_arrowEffectView?.Transform is not { } arrow)
            return;
        if (show)
            arrow.Position = Position + new Vector3(0f, ArrowHeight, 0f);
        arrow.SceneObject.SetActive(show);
    }
}
