using System.Numerics;
using static CSCommon.Role.Data.RoleData;

namespace ClientOnly.Tools;

/// <summary>Draws over each unit the circle with which it pushes others away, and names the one under the pointer.</summary>
public sealed class RoleColliderVisualizer : Component
{
    private const float LineWidth = 2f;

    private static RoleColliderVisualizer? _instance;

    public bool showColliders { get; set; } = true;

    public Color colliderColor { get; set; } = new(0f, 1f, 0f, 0.5f);

    /// <summary>Of the unit under the pointer.</summary>
    public Color selectedColliderColor { get; set; } = new(1f, 0f, 0f, 0.7f);

    public bool showFilled { get; set; }

    public bool showInfo { get; set; } = true;

    public int fontSize { get; set; } = 12;

    public bool filterByType { get; set; }

    public TypeEnum[] typesToShow { get; set; } = [TypeEnum.Hero, TypeEnum.Soldier, TypeEnum.Monster];

    /// <summary>Shows the circles, or takes them away.</summary>
    public static void Switch()
    {
        if (_instance.Alive())
            _instance.SceneObject.Destroy();
        else
            _instance = new SceneObject(nameof(RoleColliderVisualizer)).AddComponent<RoleColliderVisualizer>();
    }

    protected override void OnEnabled() => DevPanels.Layout += Draw;

    protected override void OnDisabled() => DevPanels.Layout -= Draw;

    private void Draw()
    {
        if (!showColliders || HostLuaBridge.Facade is not { } facade || !Camera.Main.Alive())
            return;
        foreach (RoleData role in facade.RetrieveProxy<RoleProxy>().Manager.RoleDic.Values)
        {
            if (!role.IsDead && (!filterByType || typesToShow.Contains(role.Type)))
                Draw(role, Camera.Main);
        }
    }

    private void Draw(RoleData role, Camera camera)
    {
        // Where it stands, not in the middle of its picture.
        Vector3 foot = (Vector3)role.Position - new Vector3(0f, 0f, (float)role.Model.HalfHeight);
        Vector2 point = ToPanel(camera.WorldToScreenPoint(foot));
        float radius = (float)role.Model.ColliderRadius * camera.PixelHeight / (2f * camera.OrthographicSize);
        bool isSelected = Vector2.Distance(point, ImGui.GetMousePos()) < radius;
        uint color = (isSelected ? selectedColliderColor : colliderColor).Packed;
        ImDrawListPtr list = ImGui.GetBackgroundDrawList();
        if (showFilled)
            list.AddCircleFilled(point, radius, color);
        else
            list.AddCircle(point, radius, color, 0, LineWidth);
        if (showInfo && isSelected)
            list.AddText(ImGui.GetFont(), fontSize, point, color, $"{role.Type} {role.Id} r={(float)role.Model.ColliderRadius:0.##}");
    }

    private static Vector2 ToPanel(Vector3 screen) => new(screen.X, Platform.Window.Height - screen.Y);
}
