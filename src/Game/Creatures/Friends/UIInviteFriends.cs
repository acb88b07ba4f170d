using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Invites people who don't play yet, by their addresses. Then the player reads what became of each letter.</summary>
public class UIInviteFriends : UI
{
    public const string mAssetPath = "RS_DATA/pfuiinvitefriends/PfUIInviteFriends";

    public UIButton _BtnOk;
    public UIEditBox _EmailIdsEditBox;
    public UIEditBox _PlayerNameEditBox;

    public LocaleString _EnterEmailsError = new("[Review] Please enter email id(s) of your friends");
    public LocaleString _EnterNameError = new("[Review] Please enter your name");

    /// <summary>In each answer, {0} is the player's folder, where the services on this device leave their letters.</summary>
    public LocaleString _InviteSent = new("Invite sent ");
    public LocaleString _InvalidEmailID = new("Invalid EMail ID");
    public LocaleString _CannotParseAuthorizationKey = new(" CannotParseAuthorizationKey ");
    public LocaleString _GenericError = new("GenericError");
    public LocaleString _AlreadySent = new("Already sent You have invited this {{emailID}} already. You will only receive Gems once preregistered email");
    public LocaleString _BadPhraseUse = new("Bad phrase used");
    public LocaleString _InvalidNameText = new("Name field cannot be empty.");

    private readonly Queue<InviteResponse> mInviteResponseList = new();

    public static void Show() => ScreenRequest.For<UIInviteFriends>(mAssetPath, static _ => { }, onGivenUp: static () => { }).Send();

    /// <summary>Shows the next result; after the last one the screen is done.</summary>
    public void Exit()
    {
        if (!ShowResponse())
        {
            Dismiss();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Exit();
        }
        else if (widget == _BtnOk)
        {
            Send();
        }
    }

    /// <summary>The dialog's message: the player has read a result.</summary>
    private void OnExit() => Exit();

    /// <summary>The dialog's message: the player may write another name.</summary>
    private void BadPhraseDBClosed()
    {
        pVisible = true;
        SetExclusive();
    }

    private void Send()
    {
        string[] addresses = _EmailIdsEditBox.pText.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries);
        string name = _PlayerNameEditBox.pText.Trim();
        if (addresses.Length == 0)
        {
            GameUtilities.ShowMessage(_EnterEmailsError.GetLocalizedString());
        }
        else if (name.Length == 0)
        {
            GameUtilities.ShowMessage(_EnterNameError.GetLocalizedString());
        }
        else
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            BuddyService.SendFriendInvite(name, addresses, OnAnswer, null);
        }
    }

    private void OnAnswer(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (this == null)
        {
            return;
        }
        if (inObject is InviteData { FilterNameResponse: false })
        {
            _PlayerNameEditBox.pText = "";
            PopUpResultText(new InviteResponse("", _BadPhraseUse), nameof(BadPhraseDBClosed));
            return;
        }
        if (inObject is not InviteData answer)
        {
            // The letter can be sent again.
            FriendAnswers.TellLost();
            return;
        }
        InviteFriendResult[] results = answer.InviteFriendResult ?? [new InviteFriendResult { MailingResult = MailingResult.GenericError }];
        foreach (InviteFriendResult result in results)
        {
            mInviteResponseList.Enqueue(new InviteResponse(result.Email ?? "", GetResultText((InviteResult)result.MailingResult)));
        }
        ShowResponse();
    }

    private LocaleString GetResultText(InviteResult result) => result switch
    {
        InviteResult.Sent => _InviteSent,
        InviteResult.InvalidEmailAddress => _InvalidEmailID,
        InviteResult.CannotParseAuthorizationKey => _CannotParseAuthorizationKey,
        InviteResult.AlreadySent => _AlreadySent,
        InviteResult.BadPhrase => _BadPhraseUse,
        InviteResult.GenericError => _GenericError,
        _ => new LocaleString(""),
    };

    private bool ShowResponse()
    {
        if (!mInviteResponseList.TryDequeue(out InviteResponse? response))
        {
            return false;
        }
        PopUpResultText(response, nameof(OnExit));
        return true;
    }

    private void PopUpResultText(InviteResponse response, string okMessage)
    {
        // Translations name the address in either way.
        string text = response._ResultText.GetLocalizedString()
            .Replace("{0}", Runtime.Current.UserFolder.Root, StringComparison.Ordinal)
            .Replace("{{emailID}}", response._EmailID, StringComparison.Ordinal)
            .Replace("{{email id}}", response._EmailID, StringComparison.Ordinal);
        GameUtilities.DisplayGenericDB("PfUIGenericDB", text, "", Owner, okMessage);
        pVisible = false;
    }
}

/// <summary>What the player reads about an invitation.</summary>
public record InviteResponse(string _EmailID, LocaleString _ResultText);

/// <summary>What became of an invitation; the first ones are those of <see cref="MailingResult"/>.</summary>
public enum InviteResult
{
    Sent = 0,
    InvalidEmailAddress = 1,
    CannotParseAuthorizationKey = 2,
    AlreadySent = 3,
    BadPhrase = 4,
    GenericError = 99,
}
