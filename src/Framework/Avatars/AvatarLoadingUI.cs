namespace Veltrix.Avatars;

/// <summary>Shows the player's figure while something loads. Loading starts some frames later, so that the figure is visible first.</summary>
public class AvatarLoadingUI : Component
{
    public string _AvatarAnimation = "Idle";

    /// <summary>Number of frames to wait before loading.</summary>
    public int _FrameDelayCounter = 5;

    /// <summary>Distance behind its position at which the figure waits.</summary>
    private const float WAITING_DISTANCE = 10f;

    private bool mIdlePlayed;
    private Transform? mMarker;
    private string mLoadResName = "";
    private LoadProcessor? mLoadProcessor;

    public delegate void LoadProcessor(string resName);

    /// <summary>Resets the figure's state and places it at the marker, if there is one.</summary>
    public void SetupAvatar(Transform? marker)
    {
        mMarker = marker;
        UIAvatarCustomization? customization = Finder.OfType<UIAvatarCustomization>();
        if (customization != null)
        {
            // The customisation screen shows a copy in place of the player's figure; saving shows the figure again.
            customization.SaveAvatarCustomization();
        }
        AvAvatar.SetDisplayNameVisible(false);
        if (AvAvatar.pObject != null)
        {
            AvAvatar.pObject.IsActive = true;
        }
        AvAvatar.SetParentTransform(null);
        AvAvatar.SetScale(Vector3.One);
        AvAvatar.pState = AvatarState.NONE;
        AvAvatar.pSubState = AvatarSubState.NORMAL;
        if (marker != null)
        {
            AvAvatar.SetPosition(marker);
            Step(-WAITING_DISTANCE);
        }
    }

    public void SetLoadProcessor(LoadProcessor inProcessor, string inResName)
    {
        mLoadProcessor = inProcessor;
        mLoadResName = inResName;
    }

    protected override void OnFrame()
    {
        if (!mIdlePlayed)
        {
            mIdlePlayed = true;
            AvAvatar.PlayAnim(_AvatarAnimation, 0f, 0f, ClipWrap.Loop, 1f);
        }
        if (mLoadProcessor is not { } load)
        {
            return;
        }
        if (_FrameDelayCounter > 0)
        {
            _FrameDelayCounter--;
            return;
        }
        if (mMarker != null)
        {
            Step(WAITING_DISTANCE);
        }
        mLoadProcessor = null;
        load(mLoadResName);
    }

    private static void Step(float distance)
    {
        if (AvAvatar.pObject != null)
        {
            AvAvatar.pObject.Transform.Position += AvAvatar.forward * distance;
        }
    }
}
