/*
 * Lets the player switch music, sounds and full screen, and opens further screens from asset
 * bundles. OnStarted copies the present settings to the switches, and OnClick changes a setting
 * and its switch together. LoadScreen shows the loading cursor and starts a load, whose callback
 * must pass its events to EndLoading to restore the cursor. The calibration values are static, so
 * they can be used without an open options screen and outlive it.
 */
using Veltrix.Sounds;

namespace Veltrix.Ui;

/// <summary>The options screen: music, sounds, full screen, credits, invitations and logging out.</summary>
public class UIOptions : UI
{
    private const string LOADING_CURSOR = "Loading";
    private const string DEFAULT_CURSOR = "Arrow";
    private const string INVITE_BUTTON = "BtnInviteFriend";

    public UIButton? _BtnClose;
    public UIWidget? _BtnCredits;
    public UIButton? _BtnLogout;
    public UIToggleButton? _BtnMusic;
    public UIToggleButton? _BtnSound;
    public UIToggleButton? _BtnFullScreen;

    private static readonly Calibration CalibratedX = new("CalibratedX");
    private static readonly Calibration CalibratedY = new("CalibratedY");
    private static readonly Calibration CalibratedZ = new("CalibratedZ");

    /// <summary>
    /// The full-screen mode last seen by OnFrame, which compares it with the real one.
    /// </summary>
    private bool mIsFullScreen;

    public static float pCalibratedX
    {
        get => CalibratedX.Value;
        set => CalibratedX.Value = value;
    }

    public static float pCalibratedY
    {
        get => CalibratedY.Value;
        set => CalibratedY.Value = value;
    }

    public static float pCalibratedZ
    {
        get => CalibratedZ.Value;
        set => CalibratedZ.Value = value;
    }

    public void Destroy()
    {
        pVisible = false;
        Destroy(Owner);
    }

    /// <summary>Hides the options and checks whether the player is still logged in.</summary>
    public void ExitGame()
    {
        UICursorManager.SetCursor(LOADING_CURSOR, true);
        // Subscribes before the check is forced, so that an answer that comes during the call
        // isn't missed. The handler is static and doesn't depend on this screen.
        TokenMonitor.OnTokenStatus += TokenStatus;
        TokenMonitor.pCheckToken = true;
        TokenMonitor.ForceCheckToken();
        pVisible = false;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        mIsFullScreen = Runtime.Current.Screen.IsFullScreen;
        SetChecked(_BtnMusic, SoundChannel.pTurnOffMusicGroup);
        SetChecked(_BtnSound, SoundChannel.pTurnOffSoundGroup);
        SetChecked(_BtnFullScreen, mIsFullScreen);
        if (_BtnFullScreen != null)
        {
            // Mobile devices don't get the switch for full screen.
            _BtnFullScreen.pVisible = !Platform.IsMobile;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // The mode can also change without a click on the switch, so it is compared in each frame.
        // With only two modes, a difference means the opposite one, and negating the field is
        // enough.
        if (mIsFullScreen != Runtime.Current.Screen.IsFullScreen)
        {
            mIsFullScreen = !mIsFullScreen;
            SetChecked(_BtnFullScreen, mIsFullScreen);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnFullScreen)
        {
            // Reads the real mode, not mIsFullScreen, which OnFrame may not have updated yet.
            bool isFullScreen = !Runtime.Current.Screen.IsFullScreen;
            Runtime.Current.Screen.IsFullScreen = isFullScreen;
            SetChecked(_BtnFullScreen, isFullScreen);
        }
        else if (widget == _BtnMusic)
        {
            SoundChannel.pTurnOffMusicGroup = !SoundChannel.pTurnOffMusicGroup;
            SetChecked(_BtnMusic, SoundChannel.pTurnOffMusicGroup);
        }
        else if (widget == _BtnSound)
        {
            SoundChannel.pTurnOffSoundGroup = !SoundChannel.pTurnOffSoundGroup;
            SetChecked(_BtnSound, SoundChannel.pTurnOffSoundGroup);
        }
        else if (widget == _BtnLogout)
        {
            GameUtilities.LoadLoginLevel(false, true);
        }
        else if (widget == _BtnCredits)
        {
            LoadScreen("Credits", CreditsBundleReady);
        }
        else if (widget.Name == INVITE_BUTTON)
        {
            LoadScreen("FBSelectFriendAsset", FBInviteBundleReady);
        }
        else if (widget == _BtnClose)
        {
            DestroyNow(Owner);
        }
    }

    /// <summary>Sets the state of a switch. The switches for music and sounds are checked when these are off.</summary>
    private static void SetChecked(UIToggleButton? toggle, bool isChecked)
    {
        if (toggle != null)
        {
            toggle.pChecked = isChecked;
        }
    }

    private static void LoadScreen(string configKey, ResourceEventHandler callback)
    {
        // Exactly three parts are needed: "a/b/c" loads the asset "c" from the bundle "a/b". A
        // missing key or any other number of parts ends in the error.
        if (GameConfig.GetKeyData(configKey)?.Split('/') is not { Length: 3 } path)
        {
            VlxDebug.LogError($"GameConfig: {configKey} must be a path \"folder/bundle/asset\"", 0);
            return;
        }
        // Set only after the path has been checked, because without a load no callback would
        // restore the cursor.
        UICursorManager.SetCursor(LOADING_CURSOR, true);
        ResourceManager.LoadAssetFromBundle(path[0] + "/" + path[1], path[2], callback, typeof(SceneObject));
    }

    private void CreditsBundleReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Comes before the check of the screen, so the cursor is restored even if the load failed
        // or the options were closed meanwhile.
        EndLoading(inEvent);
        if (inEvent == ResourceLoadEvent.COMPLETE && this != null)
        {
            SceneObject credits = Instantiate((SceneObject)inObject!, _ProxyTransform);
            credits.Name = "PfCredits";
            BundleReference.Add(credits, inURL);
            // The loaded object must carry a UICreditsScroll, since its absence isn't handled.
            UICreditsScroll screen = credits.Get<UICreditsScroll>()!;
            AddUI(screen);
            screen.pAnchoredPosition = Vector3.Zero;
        }
    }

    private void FBInviteBundleReady(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData) => EndLoading(inEvent);

    private static void EndLoading(ResourceLoadEvent inEvent)
    {
        // Progress events arrive here too and leave the loading cursor in place.
        if (inEvent.IsFinal())
        {
            UICursorManager.SetCursor(DEFAULT_CURSOR, true);
        }
    }

    private static void TokenStatus(ApiTokenStatus status)
    {
        // Each call of ExitGame subscribes anew, so the handler removes itself after one answer.
        TokenMonitor.OnTokenStatus -= TokenStatus;
        UICursorManager.SetCursor(DEFAULT_CURSOR, true);
    }

    /// <summary>A calibration value, stored on the device for each account. It is read only once, even if another account logs in later.</summary>
    private sealed class Calibration(string key)
    {
        private float mValue;
        private bool mIsLoaded;

        public float Value
        {
            get
            {
                // Before the user data is ready, the getter returns 0 but doesn't count as loaded,
                // so a later read still fetches the stored value.
                if (!mIsLoaded && UserInfo.pIsReady)
                {
                    mValue = Runtime.Current.Store.GetFloat(key + UserInfo.pParentUserID, 0f);
                    mIsLoaded = true;
                }
                return mValue;
            }

            set
            {
                mValue = value;
                // A value that was set counts as loaded; otherwise the next read would fetch it
                // from the store again.
                mIsLoaded = true;
                Runtime.Current.Store.SetFloat(key + UserInfo.pParentUserID, value);
            }
        }
    }
}
