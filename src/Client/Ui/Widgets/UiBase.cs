/*
 * Gives callers one flat set of methods for an object's transform, rectangle, children and
 * animation, with plain numbers instead of vectors as arguments. Methods that touch the transform
 * ask Exists first, so a call on a destroyed object is dropped or answered with 0 or null. Methods
 * for one coordinate or one side read the other back and write both together. OnCreated finds the
 * animator helper that OpenUIAnimtion plays through.
 */
using System.Numerics;

namespace ClientOnly.UI;

/// <summary>Placement, size and open animation of a widget. On an object that is gone nothing happens, and all values are 0.</summary>
public sealed class UiBase : Component, IUiBase
{
    /// <summary>The animator plays from the start on.</summary>
    [Stored] public bool StartActivateAnimator { get; set; }

    [Stored] public AnimatorHelper? UAnimatorHelper { get; set; }

    public UiBase UIBase => this;

    public SceneObject UGameObject => SceneObject;

    public Transform UTransform => Transform;

    /// <summary>
    /// Reading this can change the object, as a missing RectTransform is added. The methods below
    /// therefore ask Exists before they use it.
    /// </summary>
    public RectTransform URectTransform => RectTransform ?? SceneObject.AddComponent<RectTransform>();

    public Animator? UAnimator => GetComponent<Animator>();

    public ScriptFunction? UAnimationStopCallBack { get; set; }

    public bool UAniamtionAutoClose { get; set; }

    /// <summary>
    /// False once the object is destroyed, though scripts may still hold this component.
    /// </summary>
    private bool Exists => SceneObject.Alive();

    public SceneObject GetGameObject() => SceneObject;

    public void SetActive(bool isShow) => SceneObject.SetActive(isShow);

    /// <summary>
    /// The default is the zero vector, so a caller can't tell a destroyed object from one at the
    /// origin.
    /// </summary>
    public Vector3 GetPosition() => Exists ? Transform.Position : default;

    public void SetPosition(float x, float y, float z)
    {
        if (Exists)
            Transform.Position = new(x, y, z);
    }

    public Vector3 GetLocalPosition() => Exists ? Transform.LocalPosition : default;

    public void SetLocalPosition(float x, float y, float z)
    {
        if (Exists)
            Transform.LocalPosition = new(x, y, z);
    }

    /// <summary>
    /// Rotations go in and out as Euler angles, one for each axis, and not as a quaternion.
    /// </summary>
    public Vector3 GetRotation() => Exists ? Transform.EulerAngles : default;

    public void SetRoation(float x, float y, float z)
    {
        if (Exists)
            Transform.EulerAngles = new(x, y, z);
    }

    public Vector3 GetLocalRoation() => Exists ? Transform.LocalEulerAngles : default;

    public void SetLocalRoation(float x, float y, float z)
    {
        if (Exists)
            Transform.LocalEulerAngles = new(x, y, z);
    }

    public void SetScale(float x, float y, float z)
    {
        if (Exists)
            Transform.LocalScale = new(x, y, z);
    }

    /// <summary>
    /// Reads what SetScale writes, the object's local scale; the scale of its parents isn't counted
    /// in.
    /// </summary>
    public Vector3 GetScale() => Exists ? Transform.LocalScale : default;

    public float GetAnchoredPositionX() => Exists ? URectTransform.AnchoredPosition.X : 0f;

    public float GetAnchoredPositionY() => Exists ? URectTransform.AnchoredPosition.Y : 0f;

    /// <summary>
    /// The position is replaced as a whole, so the present Y is read and written back.
    /// </summary>
    public void SetAnchoredPositionX(float val) => SetAnchoredPositionXY(val, GetAnchoredPositionY());

    public void SetAnchoredPositionY(float val) => SetAnchoredPositionXY(GetAnchoredPositionX(), val);

    public void SetAnchoredPositionXY(float xVal, float yVal)
    {
        if (Exists)
            URectTransform.AnchoredPosition = new(xVal, yVal);
    }

    public void SetAnchoredPositionXYZ(float xVal, float yVal, float zVal)
    {
        if (Exists)
            URectTransform.AnchoredPosition3D = new(xVal, yVal, zVal);
    }

    /// <summary>
    /// Takes the lower corner first and then the upper one, the reverse of SetOffset.
    /// </summary>
    public void SetAnchor(float anchorMinX, float anchorMinY, float anchorMaxX, float anchorMaxY)
    {
        if (Exists)
            (URectTransform.AnchorMin, URectTransform.AnchorMax) = (new(anchorMinX, anchorMinY), new(anchorMaxX, anchorMaxY));
    }

    public void SetPivot(float x, float y)
    {
        if (Exists)
            URectTransform.Pivot = new(x, y);
    }

    /// <summary>
    /// The upper corner comes first here, then the lower one. Both are numbers of the same type, so
    /// swapped pairs would go unnoticed by the compiler.
    /// </summary>
    public void SetOffset(float offsetMaxX, float offsetMaxY, float offsetMinX, float offsetMinY)
    {
        if (!Exists)
            return;
        URectTransform.OffsetMax = new(offsetMaxX, offsetMaxY);
        URectTransform.OffsetMin = new(offsetMinX, offsetMinY);
    }

    /// <summary>
    /// The edge is passed on as the bare number.
    /// </summary>
    public void SetInsetAndSizeFromParentEdge(int edge, float inset, float size)
    {
        if (Exists)
            URectTransform.SetInsetFromEdge(edge, inset, size);
    }

    /// <summary>
    /// Keeps the width by reading the present one and setting both.
    /// </summary>
    public void SetHeight(float height) => SetSize(GetWidth(), height);

    /// <summary>
    /// Measured from the laid-out rectangle, while SetSize writes SizeDelta.
    /// </summary>
    public float GetHeight() => Exists ? URectTransform.Rect.Height : 0f;

    public float GetWidth() => Exists ? URectTransform.Rect.Width : 0f;

    public void SetWidth(float width) => SetSize(width, GetHeight());

    public void SetSize(float width, float height)
    {
        if (Exists)
            URectTransform.SizeDelta = new(width, height);
    }

    /// <summary>
    /// Hands back what the helper's Play returns. Without a helper it is 0, and neither callback is
    /// called, so a caller must not wait for one.
    /// </summary>
    public float OpenUIAnimtion(
        string name, float speed = 1f, bool autoStop = false, ScriptFunction? luaCallBack = null, Action? callBack = null, float startTime = 0f) =>
        UAnimatorHelper.Alive() ? UAnimatorHelper.Play(name, speed, autoStop, luaCallBack, callBack, startTime) : 0f;

    /// <summary>
    /// As an unsigned number a negative index becomes huge, -1 for instance 4294967295, so one
    /// comparison rules out both ends. Such an index gives null and no exception.
    /// </summary>
    public SceneObject? GetChild(int index) =>
        Exists && (uint)index < (uint)Transform.ChildCount ? Transform.Child(index).SceneObject : null;

    /// <summary>
    /// Also null for an object at the top, which has no parent.
    /// </summary>
    public SceneObject? GetParent() => Exists ? Transform.Parent?.SceneObject : null;

    public int GetChildCount() => Exists ? Transform.ChildCount : 0;

    public void SetParent(Transform? parent)
    {
        if (Exists)
            Transform.SetParent(parent);
    }

    /// <summary>
    /// A helper that was assigned beforehand is stopped unless it is meant to play from the start.
    /// Without one, the helper on the same object is taken and left as it is, whatever
    /// StartActivateAnimator says.
    /// </summary>
    protected override void OnCreated()
    {
        if (!UAnimatorHelper.Alive())
            UAnimatorHelper = GetComponent<AnimatorHelper>();
        else if (!StartActivateAnimator)
            UAnimatorHelper.Stop();
    }
}
