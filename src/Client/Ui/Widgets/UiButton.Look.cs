/*
 * Changes the button's material, its state objects and its press sound. Grey comes from a shared
 * material of the asset bridge, so without a bridge neither colour nor sound changes. UiButton's
 * interval uses SetBtnGray, and its PointerDown plays the sound.
 */
namespace ClientOnly.UI;

// How the button looks and sounds.
public partial class UiButton
{
    public virtual void PlayUISound() => PlayPressSound();

    public void SetBtnGray() => SetGray(ButtonImage);

    public void RecoverBtn() => ButtonImage?.SetMaterial(null);

    public void SetAllChildImgGray(bool isGray)
    {
        foreach (UiImage image in SceneObject.GetComponentsInChildren<UiImage>())
        {
            if (isGray)
                SetGray(image);
            else
                image.RestoreMaterial();
        }
    }

    /// <summary>Shows this one of the state objects; a negative number hides them all.</summary>
    public void SetButtonStyle(int index)
    {
        // With three state objects, 1 shows the second, 3 changes nothing, and -1 hides them all.
        if (index >= StateObjList.Count)
            return;
        for (int i = 0; i < StateObjList.Count; i++)
            StateObjList[i].SetActive(i == index);
        // Hiding them all doesn't count as a state, so GetState still gives the last one shown.
        if (index >= 0)
            _multiStateIndex = index;
    }

    public int GetState() => _multiStateIndex;

    public SceneObject GetStateObj(int index) => StateObjList[index];

    private void PlayPressSound() => UIFramework.AssetBridge?.PlayUISound(SoundId);

    private static void SetGray(UiImage? image)
    {
        if (UIFramework.AssetBridge is { } assets)
            image?.SetMaterial(assets.GetMaterialsAsset(AssetBridgeComponent.GrayMaterial));
    }
}
