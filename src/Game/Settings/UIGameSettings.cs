/*
 * Fills the switches when the screen opens and carries out what the player presses. OnStarted
 * reads the sound choices from SoundChannel and the others from the pair data. After that,
 * OnCheckedChanged stores the story and reminder switches, while OnClick handles the sound and
 * music switches and the buttons. Leaving the battle or the game goes through Confirm, which is
 * given the name of the method to run.
 */
using Brindlemoor.Battles;
using Brindlemoor.Screens;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The settings screen: sounds, story, reminders, the account and, in a battle, the buttons to leave it.</summary>
public partial class UIGameSettings : UI
{
    /// <summary>
    /// The store holds 0 for sounds off and 1 for on, the reverse of mTurnOffSoundGroup, so code
    /// that reads this key has to invert it. MUSIC_KEY works the same way.
    /// </summary>
    private const string SOUND_KEY = "TOPS";
    private const string MUSIC_KEY = "TOPM";
    private const string CREDITS_PATH = "RS_DATA/pfuicredits/PfUiCredits";

    /// <summary>Shown in a battle only.</summary>
    public SceneObject _BottomPanel;

    public UIToggleButton _ToggleSFX;
    public UIToggleButton _ToggleMusic;
    public UIToggleButton _ToggleRepeated;
    public UIToggleButton _ToggleGeneralNotifications;
    public UIButton _BtnExitGame;
    public UIButton _BtnPrivacyPolicy;
    public UIButton _BtnCredits;
    public UIButton _BtnHome;
    public UIButton _BtnMap;
    /// <summary>The web page with the privacy policy; if empty, the game shows a page of its own.</summary>
    public string _PrivacyPolicyURL = "";

    public UIPopup _PrivacyPage;
    public LocaleString _GiveUpTitle = new("Give Up?");
    public LocaleString _GiveUpMessage = new("Warning, if you leave all your current progress will be lost.\n\nDo you wish to proceed?");
    public LocaleString _EndTitle = new("End the game?");
    public LocaleString _EndMessage = new("Your progress is saved.");

    /// <summary>
    /// Without a StateManager this is false, and the exit button then asks with the texts for
    /// ending the game.
    /// </summary>
    private static bool IsInBattle => StateManager.pInstance != null && StateManager.pInstance.pState == HubState.BATTLE;

    /// <summary>Whether the player has turned sounds off. The setter also stores the choice for the whole device.</summary>
    private static bool mTurnOffSoundGroup
    {
        get => SoundChannel.pTurnOffSoundGroup;
        set
        {
            // Turning sounds off passes true and stores 0. The channel has to be set as well,
            // because the getter reads the channel and not the store.
            Runtime.Current.Store.SetInt(SOUND_KEY, value ? 0 : 1);
            SoundChannel.pTurnOffSoundGroup = value;
        }
    }

    private static bool mTurnOffMusicGroup
    {
        get => SoundChannel.pTurnOffMusicGroup;
        set
        {
            Runtime.Current.Store.SetInt(MUSIC_KEY, value ? 0 : 1);
            SoundChannel.pTurnOffMusicGroup = value;
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
        // Each switch is checked if its setting is off.
        _ToggleSFX.pChecked = mTurnOffSoundGroup;
        _ToggleMusic.pChecked = mTurnOffMusicGroup;
        // Without pair data the switch starts unchecked; the same holds for the reminders.
        _ToggleRepeated.pChecked = GamePairData.pPairData?.GetBoolValue(DataManager.TOGGLE_STORYSEQUENCE, false) ?? false;
        _ToggleGeneralNotifications.pChecked = GamePairData.pPairData?.GetBoolValue(DataManager.TOGGLE_LOCAL_NOTIF, false) ?? false;
        // Outside a battle the button is left as it is. In a battle it is hidden in SOLO_TITAN
        // mode, and in the other modes until the first battle is done.
        if (IsInBattle && (GameManager.pGameMode == GameMode.SOLO_TITAN || !GameData.pIsFirstBattleDone))
        {
            _BtnMap.Owner.IsActive = false;
        }
        ShowAccount();
    }

    /// <summary>Saves a changed switch at once, so that it isn't lost if the game ends.</summary>
    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        // The sound and music switches get an empty key and are skipped here, since OnClick stores
        // them in the device's store.
        string key = toggleButton == _ToggleRepeated ? DataManager.TOGGLE_STORYSEQUENCE
            : toggleButton == _ToggleGeneralNotifications ? DataManager.TOGGLE_LOCAL_NOTIF
            : "";
        if (key.Length > 0)
        {
            GamePairData.pPairData?.SetValueAndSave(key, isChecked.ToString());
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _ToggleSFX)
        {
            mTurnOffSoundGroup = _ToggleSFX.pChecked;
        }
        else if (widget == _ToggleMusic)
        {
            mTurnOffMusicGroup = _ToggleMusic.pChecked;
        }
        else if (widget == _BtnExitGame)
        {
            // Only leaving a battle loses progress.
            Confirm(IsInBattle ? _GiveUpTitle : _EndTitle, IsInBattle ? _GiveUpMessage : _EndMessage, nameof(ExitGame));
        }
        else if (widget == _BtnPrivacyPolicy && _PrivacyPolicyURL.Length > 0)
        {
            // The next branch tests the same button and is reached only with an empty address, so
            // the order of the two matters.
            Runtime.Current.Device.Open(_PrivacyPolicyURL);
        }
        else if (widget == _BtnPrivacyPolicy)
        {
            _PrivacyPage.pVisible = true;
        }
        else if (widget == _BtnCredits)
        {
            ScreenRequest.For<UICreditsScroll>(CREDITS_PATH, credits => credits.SetExclusive(), onGivenUp: RetryDialog.JustClose).Send();
        }
        else if (widget == _BtnHome)
        {
            Confirm(_GiveUpTitle, _GiveUpMessage, nameof(LoadHub));
        }
        else if (widget == _BtnMap)
        {
            Confirm(_GiveUpTitle, _GiveUpMessage, nameof(LoadLevelSelection));
        }
        else if (widget == _BackButton)
        {
            Destroy(Owner);
        }
        else
        {
            // Clicks on the story and reminder switches also end up here, so OnAccountClick has to
            // cope with widgets that don't belong to the account.
            OnAccountClick(widget);
        }
    }
}
