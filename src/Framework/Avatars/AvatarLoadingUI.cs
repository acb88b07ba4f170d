namespace Veltrix.Avatars;

/// <summary>Shows the player's figure while something loads. The load begins some frames later, so that the figure is seen first.</summary>
public class AvatarLoadingUI : Component
{
    public string _AvatarAnimation = "Idle";

    /// <summary>How many frames the load waits.</summary>
    public int _FrameDelayCounter = 5;

    /// <summary>How far behind its place the figure waits.</summary>
    private const float BEHIND = 10f;

    private bool mIdlePlayed;
    private Transform? mMarker;
    private string mLoadResName = "";
    private LoadProcessor? mLoadProcessor;

    public delegate void LoadProcessor(string resName);

    /// <summary>Takes the figure out of whatever it does, to a place if one is given.</summary>
    public void SetupAvatar(Transform? marker)
    {
        mMarker = marker;
        UIAvatarCustomization? dressing = Finder.OfType<UIAvatarCustomization>();
        if (dressing != null)
        {
            // A copy has taken the figure's place.
            dressing.SaveAvatarCustomization();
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
            Step(-BEHIND);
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
            Step(BEHIND);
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
