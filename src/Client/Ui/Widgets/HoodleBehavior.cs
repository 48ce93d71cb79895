using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Lets marbles run down a board, each on one of the ways that the scripts know by a number.</summary>
public sealed class HoodleBehavior : Component
{
    /// <summary>A marble drops so far below its last point.</summary>
    private const float ExY = -50f;

    private const float StepSeconds = 0.02f;

    private readonly List<PathStruct> _ballList = [];
    private readonly Stack<RectTransform> _ballPool = [];
    private RectTransform? _ballPrefab;
    private float _time;

    [Stored] public HoodleData hoodlePathData { get; set; } = new();

    /// <summary>None when no way has that number.</summary>
    /// <param name="callback">Gets the place of the taken way among those of the number, at its end.</param>
    public SceneObject? GenerateBall(int pathId, Action<int>? callback)
    {
        List<HoodleData.PathData> paths = hoodlePathData.pathDataList.FindAll(path => path.id == pathId && path.positions.Count > 0);
        if (paths.Count == 0 || FindTemplate() is not { } template)
        {
            Log.Error($"HoodleBehavior: no way {pathId}");
            return null;
        }
        if (!_ballPool.TryPop(out RectTransform? ball))
            ball = template.SceneObject.Clone(Transform).RectTransform!;
        ball.SceneObject.SetActive(true);
        (ball.LocalPosition, ball.LocalScale) = (default, Vector3.One);
        int taken = Random.Shared.Next(paths.Count);
        _ballList.Add(new(ball, paths[taken].positions, taken, callback));
        return ball.SceneObject;
    }

    protected override void OnStarted() => FindTemplate();

    protected override void OnFrame()
    {
        for (_time += Clock.DeltaTime; _time >= StepSeconds; _time -= StepSeconds)
        {
            for (int i = _ballList.Count - 1; i >= 0; i--)
                Step(i);
        }
    }

    protected override void OnDestroyed() => _ballList.Clear();

    private RectTransform? FindTemplate()
    {
        if (_ballPrefab == null && Transform.Find("ball") is RectTransform template)
        {
            _ballPrefab = template;
            template.SceneObject.SetActive(false);
        }
        return _ballPrefab;
    }

    private void Step(int index)
    {
        PathStruct ball = _ballList[index];
        if (ball.Next > ball.Positions.Count)
        {
            _ballList.RemoveAt(index);
            ball.Ball.SceneObject.SetActive(false);
            _ballPool.Push(ball.Ball);
            ball.Callback?.Invoke(ball.PathIndex);
            return;
        }
        ball.Ball.AnchoredPosition = ball.Next < ball.Positions.Count ? ball.Positions[ball.Next] : ball.Positions[^1] + new Vector2(0f, ExY);
        _ballList[index] = ball with { Next = ball.Next + 1 };
    }

    private readonly record struct PathStruct(RectTransform Ball, List<Vector2> Positions, int PathIndex, Action<int>? Callback, int Next = 0);
}
