using System.Numerics;
using ClientOnly.SandTable.Data;
using Scheduler = MVC.Scheduler.Scheduler;

namespace ClientOnly.SandTable.View;

/// <summary>A city of the scene: its land and its picture from afar have the owner's colour, and it flashes when it is hit.</summary>
public sealed class BuildingView(BuildingData data, TileMap? territoryMap, SpriteRenderer big, SpriteRenderer small)
{
    /// <summary>Nobody gathers nearer than this.</summary>
    public const float CityRadius = 2.5f;

    private const float MaxAttackRadius = 10f;
    private const float FlashSpeed = 5f;
    private const float LandAlpha = 0.3f;

    private int _attackerPopulation;
    private int _defenderPopulation;
    private bool _halfCircle;
    private float _attackRadius;
    private float _flash;

    public BuildingData Data { get; } = data;
    public BuildState State { get; private set; }

    /// <summary>Whose colour the land has. At first it is nobody's.</summary>
    public int Camp { get; private set; }

    public Vector3 Position
    {
        get => big.Transform.Position;
        set => big.Transform.Position = value;
    }

    /// <summary>Effects hang here.</summary>
    public Transform View => big.Transform;

    public void UpdateTerritory(TerritoryData config)
    {
        Camp = Data.Camp;
        Color color = Camp == 0 ? Color.White : Data.Color.ToColor().WithAlpha(LandAlpha);
        foreach ((int x, int y) in config.Tiles)
            territoryMap?.SetColor(x, y, color);
    }

    public void UpdateState()
    {
        State = Data.State;
        small.Color = Data.Color.ToColor();
        // From nearby the scene itself shows the city; this picture is its flash.
        big.Color = Data.Color.ToColor().WithAlpha(_flash);
    }

    public void Flash()
    {
        if (_flash > 0f)
            return;
        _flash = 1f;
        big.Color = Data.Color.ToColor();
        Scheduler.NeverPause.RepeatCall(0f, FadeFlash);
    }

    /// <summary>The smallest ring around the city that holds everybody who fights on a side, in steps of an actor.</summary>
    public float GetAttackRadius(bool halfCircle, bool isAttacker)
    {
        int population = isAttacker ? Data.AttackerCount
            : Data.State == BuildState.Pvn ? int.Min(Data.DefenderNpcCount, SandTableProxy.MaxNpcCount) : Data.DefenderCount;
        ref int known = ref isAttacker ? ref _attackerPopulation : ref _defenderPopulation;
        if (halfCircle == _halfCircle && population == known)
            return _attackRadius;
        known = population;
        _halfCircle = halfCircle;
        _attackRadius = MaxAttackRadius;
        float actor = ActorView.ActorRadius;
        if (actor <= 0f)
            return _attackRadius;
        for (float r = actor + CityRadius; r < MaxAttackRadius; r += actor)
        {
            float capacity = (halfCircle ? 0.5f : 1f) * (r * r - CityRadius * CityRadius) / (actor * actor);
            if (capacity < population)
                continue;
            _attackRadius = r;
            break;
        }
        return _attackRadius;
    }

    private void FadeFlash(float seconds)
    {
        _flash = float.Max(0f, _flash - FlashSpeed * seconds);
        if (big.Alive())
            big.Color = big.Color.WithAlpha(_flash);
        if (_flash == 0f)
            Scheduler.NeverPause.CancelCallback(FadeFlash);
    }
}
