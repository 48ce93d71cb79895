namespace MapEditor.MonsterLayout;

/// <summary>Belongs to a scene only while it is laid out: in a running one it removes its object.</summary>
public abstract class LayoutMarker : Component
{
    protected override void OnCreated()
    {
        Log.Warning($"错误：{GetType().Name}这个组件不应该留在场景中");
        SceneObject.Destroy();
    }
}
