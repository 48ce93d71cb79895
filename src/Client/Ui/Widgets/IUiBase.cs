using System.Numerics;

namespace ClientOnly.UI;

/// <summary>
/// What scripts can do with every widget, whatever its kind. A widget only says where its <see cref="UiBase"/> is; what it
/// does otherwise, it brings as a member of its own.
/// </summary>
public interface IUiBase
{
    /// <summary>On the widget's own object.</summary>
    UiBase UIBase { get; }

    int InstanceId { get; }

    int m_InstanceId => InstanceId;

    SceneObject UGameObject => UIBase.UGameObject;

    Transform UTransform => UIBase.UTransform;

    RectTransform URectTransform => UIBase.URectTransform;

    Animator? UAnimator => UIBase.UAnimator;

    /// <summary>Kept for the scripts.</summary>
    ScriptFunction? UAnimationStopCallBack
    {
        get => UIBase.UAnimationStopCallBack;
        set => UIBase.UAnimationStopCallBack = value;
    }

    /// <summary>Kept for the scripts.</summary>
    bool UAniamtionAutoClose
    {
        get => UIBase.UAniamtionAutoClose;
        set => UIBase.UAniamtionAutoClose = value;
    }

    void SetActive(bool isShow) => UIBase.SetActive(isShow);

    Vector3 GetPosition() => UIBase.GetPosition();

    void SetPosition(float x, float y, float z) => UIBase.SetPosition(x, y, z);

    Vector3 GetLocalPosition() => UIBase.GetLocalPosition();

    void SetLocalPosition(float x, float y, float z) => UIBase.SetLocalPosition(x, y, z);

    Vector3 GetRotation() => UIBase.GetRotation();

    void SetRoation(float x, float y, float z) => UIBase.SetRoation(x, y, z);

    Vector3 GetLocalRoation() => UIBase.GetLocalRoation();

    void SetLocalRoation(float x, float y, float z) => UIBase.SetLocalRoation(x, y, z);

    void SetScale(float x, float y, float z) => UIBase.SetScale(x, y, z);

    Vector3 GetScale() => UIBase.GetScale();

    float GetAnchoredPositionX() => UIBase.GetAnchoredPositionX();

    float GetAnchoredPositionY() => UIBase.GetAnchoredPositionY();

    void SetAnchoredPositionX(float val) => UIBase.SetAnchoredPositionX(val);

    void SetAnchoredPositionY(float val) => UIBase.SetAnchoredPositionY(val);

    void SetAnchoredPositionXY(float xVal, float yVal) => UIBase.SetAnchoredPositionXY(xVal, yVal);

    void SetAnchoredPositionXYZ(float xVal, float yVal, float zVal) => UIBase.SetAnchoredPositionXYZ(xVal, yVal, zVal);

    void SetAnchor(float anchorMinX, float anchorMinY, float anchorMaxX, float anchorMaxY) =>
        UIBase.SetAnchor(anchorMinX, anchorMinY, anchorMaxX, anchorMaxY);

    void SetPivot(float x, float y) => UIBase.SetPivot(x, y);

    void SetOffset(float offsetMaxX, float offsetMaxY, float offsetMinX, float offsetMinY) =>
        UIBase.SetOffset(offsetMaxX, offsetMaxY, offsetMinX, offsetMinY);

    /// <param name="edge">0 left, 1 right, 2 top, 3 bottom.</param>
    void SetInsetAndSizeFromParentEdge(int edge, float inset, float size) => UIBase.SetInsetAndSizeFromParentEdge(edge, inset, size);

    void SetHeight(float height) => UIBase.SetHeight(height);

    float GetHeight() => UIBase.GetHeight();

    float GetWidth() => UIBase.GetWidth();

    void SetWidth(float width) => UIBase.SetWidth(width);

    void SetSize(float width, float height) => UIBase.SetSize(width, height);

    /// <summary>The animation's length in seconds; without an animator nothing happens, and nobody is called.</summary>
    float OpenUIAnimtion(
        string name, float speed = 1f, bool autoStop = false, ScriptFunction? luaCallBack = null, Action? callBack = null, float startTime = 0f) =>
        UIBase.OpenUIAnimtion(name, speed, autoStop, luaCallBack, callBack, startTime);

    /// <summary>Does nothing; scripts call it.</summary>
    void AnimationPlayFinish()
    {
    }

    /// <summary>Does nothing; scripts call it.</summary>
    void SetAnimationCallBack(ScriptFunction? callBack)
    {
    }

    /// <summary>Does nothing; scripts call it.</summary>
    void StopUIAnimtion()
    {
    }

    SceneObject? GetChild(int index) => UIBase.GetChild(index);

    SceneObject? GetParent() => UIBase.GetParent();

    int GetChildCount() => UIBase.GetChildCount();

    /// <summary>Stays where it stands in the world.</summary>
    void SetParent(Transform? parent) => UIBase.SetParent(parent);
}
