/*
 * Leads the player from a completed challenge to its reward, with an optional detour through
 * account linking. ShowRewardDB loads the dialog and Open fills it; a claim then goes through
 * ClaimOrOfferLinking, which either claims directly or shows the linking panel. From there the
 * player can link, register or decline. Linking and declining end in ClaimReward, while closing a
 * popup without linking brings the dialog back. Close raises the static OnExit, which callers can
 * use to continue.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Dialog in which the player claims the reward of a challenge. In reward weeks it first offers to link the player's account.</summary>
public class UICrossOverRewards : UI
{
    private const string PATH = "RS_DATA/pfuicrossoverrewarddb/PfUICrossOverRewardDB";

    public SceneObject _CrossOverAccountLinking;
    public UIButton _BtnClaim;
    public UIButton _BtnLink;
    public UIButton _BtnDontLink;
    public UIWidget _WarningDescriptionWidget;
    public UIRewardsPreview _ClaimRewardPreview;
    public UIRewardsPreview _AccountLinkingPreview;
    public SceneObject? _LoginPopup;

    /// <summary>Dialog that links the account on the product's website. If it is null, linking is not offered.</summary>
    public SceneObject? _AccountLinkingPopUp;

    /// <summary>Shows the name of the completed challenge.</summary>
    public UIWidget? _ChallengeName;

    public LocaleString _LinkingRequiresRegistrationMessage = new(
        "You must register in order to link your wumbles website account. By linking your account "
        + "any Wumbles site rewards you earn here will be directly transferred to your wumbles site account. Register Now?");
    public LocaleString _WumbleLinkMessage = new(
        "You must link your wumbles website account. By linking your account "
        + "any Wumbles site rewards you earn here will be directly transferred to your wumbles site account. Link Now?");
    public LocaleString _LinkNowText = new("Link Now");
    public LocaleString _RegisterNowText = new("Register Now");
    public LocaleString _ContinueWithoutLinkingText = new("Continue without linking");
    public LocaleString _ContinueWithoutRegistrationText = new("Continue without Registration");

    /// <summary>
    /// Set by Open, before any path can reach ClaimReward.
    /// </summary>
    private DailyMissionTask mDailyMission;

    /// <summary>Raised when the dialog has closed or could not be opened.</summary>
    public static event Action? OnExit;

    /// <param name="skipclaim">Whether the reward is claimed at once, without a click on the button.</param>
    public static void ShowRewardDB(DailyMissionTask dailyMission, bool skipclaim) =>
        ScreenRequest.For<UICrossOverRewards>(PATH, dialog => dialog.Open(dailyMission, skipclaim), onGivenUp: static () => OnExit?.Invoke()).Send();

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Close();
        }
        else if (widget == _BtnClaim)
        {
            ClaimOrOfferLinking();
        }
        else if (widget == _BtnLink)
        {
            Link();
        }
        else if (widget == _BtnDontLink)
        {
            ClaimReward();
        }
        else if (widget.Name == "BtnClose")
        {
            // Closes just the linking panel. The dialog stays open and nothing is claimed, so the
            // player can still press the claim button.
            _CrossOverAccountLinking.IsActive = false;
        }
    }

    private void Open(DailyMissionTask challenge, bool isClaimedAtOnce)
    {
        mDailyMission = challenge;
        SetExclusive();
        _ClaimRewardPreview.SetUpDailyTask(challenge);
        _AccountLinkingPreview.SetUpDailyTask(challenge);
        if (_ChallengeName != null)
        {
            _ChallengeName.pText = challenge._TaskData?._TitleLocaleText.GetLocalizedString() ?? "";
        }
        if (isClaimedAtOnce)
        {
            // Skipping the click does not skip the offer: in a reward week an unlinked player
            // still sees the linking panel first.
            ClaimOrOfferLinking();
        }
    }

    private void ClaimOrOfferLinking()
    {
        // A guest counts as not linked, whatever the login manager reports.
        bool isLinked = !LoginManager.pLoginAsGuest && LoginManager.pInstance != null && LoginManager.pInstance.IsAccountLinked;
        // Linking is offered only if there is a popup for it, it is a reward week and the account
        // is not linked yet. In all other cases the reward is claimed right away.
        if (_AccountLinkingPopUp == null || CrossOverEventManager.pInstance == null || !CrossOverEventManager.pInstance.IsWumbleRewardWeek() || isLinked)
        {
            ClaimReward();
            return;
        }
        _CrossOverAccountLinking.IsActive = true;
        UpdateLinkingTexts();
    }

    /// <summary>Updates the texts, because a guest may have registered since.</summary>
    private void UpdateLinkingTexts()
    {
        bool isGuest = LoginManager.pLoginAsGuest;
        _WarningDescriptionWidget.pText = (isGuest ? _LinkingRequiresRegistrationMessage : _WumbleLinkMessage).GetLocalizedString();
        _BtnLink.pText = (isGuest ? _RegisterNowText : _LinkNowText).GetLocalizedString();
        _BtnDontLink.pText = (isGuest ? _ContinueWithoutRegistrationText : _ContinueWithoutLinkingText).GetLocalizedString();
    }

    private void Link()
    {
        // A guest has no account to link, so registration comes first. Afterwards the dialog
        // returns with the linking texts, and a second click opens the linking popup.
        SceneObject? template = LoginManager.pLoginAsGuest ? _LoginPopup : _AccountLinkingPopUp;
        // Checked before the dialog is hidden; otherwise it would vanish with no popup whose
        // closing brings it back.
        if (template == null)
        {
            return;
        }
        pVisible = false;
        SceneObject screen = Instantiate(template);
        UIAccountLinking? linking = screen.Get<UIAccountLinking>();
        // The component decides which popup was opened: with UIAccountLinking it reports through
        // its own events, without it it is handled as the login popup.
        if (linking != null)
        {
            linking.OnExit += ShowAgain;
            // A successful link goes straight on to the claim, without another click.
            linking.OnAccountLinked += _ => ClaimReward();
            return;
        }
        LoginManager.pInstance!._EnableSilentLogin = false;
        LoginPopup.OnExit += OnLoginClosed;
    }

    private void OnLoginClosed()
    {
        // The event is static and outlives this dialog. If the handler stayed attached, each
        // further login would call it again, once for every time it was added.
        LoginPopup.OnExit -= OnLoginClosed;
        ShowAgain();
    }

    private void ShowAgain()
    {
        // The popup can close after this dialog has been destroyed, and then there is nothing left
        // to show.
        if (this != null)
        {
            UpdateLinkingTexts();
            pVisible = true;
        }
    }

    private void ClaimReward()
    {
        // Hidden first, so that the buttons can't start a second claim while this one runs. The
        // dialog itself is dismissed in Close, which the claim calls back.
        pVisible = false;
        RewardClaims.Claim(mDailyMission, Close);
    }

    private void Close()
    {
        if (this != null)
        {
            Dismiss();
        }
        // Raised even if the dialog is already destroyed, because listeners may be waiting for it
        // to continue.
        OnExit?.Invoke();
    }
}
