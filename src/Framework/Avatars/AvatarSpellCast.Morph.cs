namespace Veltrix.Avatars;

// Shows another object in place of the figure's model.
public partial class AvatarSpellCast
{
    /// <summary>Parts of the figure's own model that are hidden now.</summary>
    private readonly List<Component> mHidden = [];

    private SceneObject? mMorphAvatar;

    /// <summary>Receives an item's data and loads its model, to show it in place of the figure.</summary>
    public void SpellMorphItemDataEventHandler(int itemID, ItemData? dataItem, object? inUserData)
    {
        if (dataItem is not null)
        {
            ResourceManager.LoadAssetFromBundle(dataItem.AssetName, OnSpellMorphLoaded, typeof(SceneObject));
        }
    }

    public void OnSpellMorphLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.ERROR)
        {
            EngineLog.Error("Error !!! Morph item not available");
        }
        else if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            if (this == null)
            {
                ResourceManager.Unload(inURL);
                return;
            }
            Morph((SceneObject?)inObject);
            BundleReference.Add(mMorphAvatar!, inURL);
        }
    }

    /// <summary>Shows another object in place of the figure's model until <see cref="UnMorph"/>.</summary>
    public void Morph(SceneObject? inMorphObject)
    {
        if (inMorphObject == null)
        {
            return;
        }
        UnMorph();
        mMorphAvatar = Instantiate(inMorphObject);
        mMorphAvatar.Transform.SetParent(Transform, keepWorldPlacement: false);
        mMorphAvatar.Transform.LocalPosition = Vector3.Zero;
        mMorphAvatar.Transform.LocalRotation = Quaternion.Identity;
        SetActualAvatarVisible(false);
    }

    public void UnMorph()
    {
        SetActualAvatarVisible(true);
        if (mMorphAvatar != null)
        {
            Destroy(mMorphAvatar);
            mMorphAvatar = null;
            PlayIdleAnimation();
        }
    }

    /// <summary>Shows or hides the figure's own model. What was hidden before stays hidden.</summary>
    public void SetActualAvatarVisible(bool isVisible)
    {
        if (isVisible)
        {
            mHidden.ForEach(static part => part.Enabled = true);
            mHidden.Clear();
        }
        else if (mHidden.Count == 0 && mAvatarController != null && mAvatarController._MainRoot != null)
        {
            // The blinking is disabled first: otherwise the eyelids would blink without a face, and come back closed.
            Hide(GetAllBelow<AvatarBlink>());
            Hide(mAvatarController._MainRoot.GetAllBelow<WorldRenderer>());
        }
    }

    private void Hide(Component[] parts)
    {
        foreach (Component part in parts)
        {
            if (part.Enabled)
            {
                part.Enabled = false;
                mHidden.Add(part);
            }
        }
    }
}
