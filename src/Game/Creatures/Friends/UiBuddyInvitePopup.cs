/*
 * Fills a popup with a suggested player's name, level, last visit and active creature, and sends
 * that player a friend request on demand. The static Show builds the popup, stores the callback
 * and the next state, and leaves the contents to the private Show. The invite button leads through
 * Invite to OnResponse, which either keeps the popup open or opens a result dialog. Closing that
 * dialog and clicking the close button both end in CloseAndContinue, which dismisses the popup and
 * passes the stored state to the callback.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Receives the name of the state to continue with.</summary>
public delegate void OnInviteSent(string nextState);

/// <summary>Offers to send a friend request to the player whose creature was the ally. Afterwards the game continues, whatever the player chose.</summary>
public class UiBuddyInvitePopup : UI
{
    public const string RES_PATH = "PfUiInviteBuddyPopup";

    public UIWidget _LastOnlineWidget;
    public UIWidget _XpLevel;
    public UIWidget _ProfileName;
    public UIPlayerWumble _WumbleContainer;
    public UIButton _BtnInvite;
    public UIButton _BtnClose;

    private OnInviteSent mCallback;
    private string mUserId = "";
    private string mNextState = "";

    public static UiBuddyInvitePopup? Show(SuggestFriendListResult suggestFriend, OnInviteSent callback, string nextState)
    {
        if (ResourceManager.LoadAssetFromResources(RES_PATH, typeof(SceneObject)) is not SceneObject template)
        {
            // Without a popup no button could continue the game, so the callback runs here, before
            // the caller gets null.
            callback(nextState);
            return null;
        }
        UiBuddyInvitePopup popup = Instantiate(template).Get<UiBuddyInvitePopup>()!;
        // Both fields must be set before the popup can be closed, because CloseAndContinue uses
        // them without a check.
        popup.mCallback = callback;
        popup.mNextState = nextState;
        popup.Show(suggestFriend);
        return popup;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnInvite)
        {
            Invite();
        }
        else if (widget == _BtnClose)
        {
            CloseAndContinue();
        }
    }

    private void Show(SuggestFriendListResult player)
    {
        mUserId = player.userId.ToString();
        RankProgress.ShowLevel(_XpLevel, UserRankData.GetUserRankByValue(player.totalPoints).RankID);
        _ProfileName.pText = player.userDisplayName;
        // Without a date the text is empty and the widget hidden.
        SetText(_LastOnlineWidget, player.datePlayed?.ToLocalTime().ToString("g", CultureInfo.CurrentCulture) ?? "", player.datePlayed is not null);
        // Stays hidden until the item of the active creature has loaded, and also if there is no
        // such creature or no item.
        _WumbleContainer.pVisible = false;
        var shared = new PairData { Pairs = player.pairs };
        shared.Init();
        if (OtherPlayer.FindActive(shared) is { _Id: > 0 } wumble)
        {
            ItemData.Load(wumble._Id, (_, item, _) =>
            {
                // The popup may have been closed while the item was loading.
                if (item is not null && this != null)
                {
                    _WumbleContainer.pVisible = true;
                    _WumbleContainer.SetDetails(item, wumble);
                }
            });
        }
        SetExclusive();
    }

    private void Invite()
    {
        // Disabled until the answer arrives, so that a second click can't send the request again.
        _BtnInvite.pState = WidgetState.DISABLED;
        BuddyManagerBrm.pInstance!.ValidateAndAddFriend(mUserId, "", OnResponse);
    }

    private void OnResponse(string inType, object? inResult)
    {
        if (this == null)
        {
            return;
        }
        _BtnInvite.pState = WidgetState.INTERACTIVE;
        GameData texts = GameData.pInstance!;
        switch ((inResult as BuddyActionResult)?.Result)
        {
            // The answer holds no result. The popup stays open with the button enabled, so the
            // player can try again or close it.
            case null:
                FriendErrorMessages.ShowRequestFailed();
                break;
            case BuddyActionResultType.Success:
                _BtnInvite.pVisible = false;
                ShowMessageAndContinue(texts._FriendAddedTxt, texts._FriendAddedTitleTxt);
                break;
            case BuddyActionResultType.AlreadyInList:
                ShowMessageAndContinue(texts._AlreadyAddedFriendCodeTxt, texts._AlreadyFriendTitleTxt);
                break;
            case var other:
                FriendErrorMessages.ShowIfListFull(other.Value);
                break;
        }
    }

    private void ShowMessageAndContinue(LocaleString text, LocaleString title) =>
        GameUtilities.DisplayGenericDB("PfUIGenericDB", text.GetLocalizedString(), title.GetLocalizedString(), Owner, nameof(OnFriendDBClosed));

    /// <summary>Called by the dialog when the player has read the result.</summary>
    private void OnFriendDBClosed() => CloseAndContinue();

    private void CloseAndContinue()
    {
        Dismiss();
        mCallback(mNextState);
    }
}
