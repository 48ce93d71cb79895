using System.Numerics;

namespace ClientOnly.GuildLeague;

/// <summary>One finger moves the league's map; its camera never leaves it.</summary>
public sealed class CameraDrag : Component
{
    /// <summary>The camera stands this far in front of the map.</summary>
    private const float Depth = -49f;

    [Stored] private Vector2 _bottomLeftLimit;
    [Stored] private Vector2 _topRightLimit;

    /// <summary>The place under the finger; none after the map has been moved by something else.</summary>
    private Vector3? _dragOrigin;

    private bool _isMove;

    private Camera cam => field ??= GetComponent<Camera>()!;

    /// <summary>Shows a place in the middle.</summary>
    public void MoveToTarget(Vector3 position)
    {
        _dragOrigin = null;
        Place(position);
        _isMove = false;
    }

    protected override void OnFrame()
    {
        if (Platform.Input.Touches is not [var touch])
        {
            _isMove = false;
            return;
        }
        // A press on the interface begins no drag, also when it leaves it.
        if (touch.Phase == TouchPhase.Began)
            _dragOrigin = null;
        // A drag goes on over the interface.
        if (PointerEvents.IsOverCanvas(touch.FingerId) && !_isMove)
            return;
        _isMove = false;
        Vector3 point = cam.ScreenToWorldPoint(touch.Position);
        if (touch.Phase == TouchPhase.Began)
            _dragOrigin = point;
        else if (touch.Phase == TouchPhase.Moved && _dragOrigin is { } origin)
            Place(cam.Transform.Position + origin - point);
    }

    private void Place(Vector3 position)
    {
        _isMove = true;
        float height = cam.OrthographicSize, width = height * cam.Aspect;
        Vector2 size = _topRightLimit - _bottomLeftLimit;
        float x = Hold(position.X, _bottomLeftLimit.X + width, _topRightLimit.X - width);
        float y = Hold(position.Y, _bottomLeftLimit.Y + height, _topRightLimit.Y - height);
        cam.Transform.Position = new(x, y, Depth);
        HostLuaBridge.UpdateDragGuildLeague(
            2f * width / size.X, 2f * height / size.Y, (x - _bottomLeftLimit.X) / size.X, (y - _bottomLeftLimit.Y) / size.Y);
    }

    // A view larger than the map stays at its lower left corner.
    private static float Hold(float value, float least, float most) => float.Max(least, float.Min(value, most));
}
