using System.Numerics;
using ClientOnly.Effect.View;
using ClientOnly.Movement;
using ClientOnly.Sound;

namespace ClientOnly.CommanderSealDungeon;

/// <summary>An invisible point that the camera follows, and to which the squad's effects and sounds belong.</summary>
public sealed class EmptyMovable : AudioComponent, IMovable, IView
{
    private readonly SceneObject _gameObject;
    private Vector3 _position;

    public EmptyMovable(Transform parent)
    {
        _gameObject = new SceneObject(nameof(EmptyMovable), parent) { Layer = parent.SceneObject.Layer };
        InitAudio(false);
    }

    public Transform? Transform => _gameObject.Alive() ? _gameObject.Transform : null;

    public Vector3 Position
    {
        get => _position;
        set
        {
            _position = value;
            if (Transform is { } transform)
                transform.Position = value;
        }
    }

    public Vector3 RealPosition { get; set; }
    public float Rotation { get; set; }
    public bool IsStatic { get; set; }
    public float Speed { get; set; }
    public Transform? Foot { get; set; }
    public Transform? Foot1 { get; set; }
    public bool IsObserved { get; set; }

    public void SmoothSyncRotation()
    {
    }

    public void Destroy()
    {
        DestroyAudio();
        if (_gameObject.Alive())
            _gameObject.DestroyNow();
    }
}
