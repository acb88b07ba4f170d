using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Invites people who don't play yet by e-mail, then shows the result for each address.</summary>
public class UIInviteFriends : UI
{
    public const string mAssetPath = "RS_DATA/pfuiinvitefriends/PfUIInviteFriends";

    public UIButton _BtnOk;
    public UIEditBox _EmailIdsEditBox;
    public UIEditBox _PlayerNameEditBox;

    public LocaleString _EnterEmailsError = new("[Review] Please enter email id(s) of your friends");
    public LocaleString _EnterNameError = new("[Review] Please enter your name");

    /// <summary>In the result texts, {0} stands for the player's folder, where the local server stores its e-mails.</summary>
    public LocaleString _InviteSent = new("Invite sent ");
    public LocaleString _InvalidEmailID = new("Invalid EMail ID");
    public LocaleString _CannotParseAuthorizationKey = new(" CannotParseAuthorizationKey ");
    public LocaleString _GenericError = new("GenericError");
    public LocaleString _AlreadySent = new("Already sent You have invited this {{emailID}} already. You will only receive Gems once preregistered email");
    public LocaleString _BadPhraseUse = new("Bad phrase used");
    public LocaleString _InvalidNameText = new("Name field cannot be empty.");

    private readonly Queue<InviteResponse> mInviteResponseList = new();

    public static void Show() => ScreenRequest.For<UIInviteFriends>(mAssetPath, static _ => { }, onGivenUp: RetryDialog.JustClose).Send();

    /// <summary>Shows the next result, or closes the screen after the last one.</summary>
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

    /// <summary>Called by the dialog when the player has read a result.</summary>
    private void OnExit() => Exit();

    /// <summary>Called by the dialog after a rejected name or a failure; the player can enter another name or try again.</summary>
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
            BuddyService.SendFriendInvite(name, addresses, OnResponse, null);
        }
    }

    private void OnResponse(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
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
        if (inObject is not InviteData response)
        {
            // The screen stays open, so the player can send the invitation again.
            PopUpResultText(new InviteResponse("", _GenericError), nameof(BadPhraseDBClosed));
            return;
        }
        InviteFriendResult[] results = response.InviteFriendResult ?? [new InviteFriendResult { MailingResult = MailingResult.GenericError }];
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
        // Translations use either placeholder for the address.
        string text = response._ResultText.GetLocalizedString()
            .Replace("{0}", Runtime.Current.UserFolder.Root, StringComparison.Ordinal)
            .Replace("{{emailID}}", response._EmailID, StringComparison.Ordinal)
            .Replace("{{email id}}", response._EmailID, StringComparison.Ordinal);
        GameUtilities.DisplayGenericDB("PfUIGenericDB", text, "", Owner, okMessage);
        pVisible = false;
    }
}

/// <summary>Result of an invitation, as the player reads it.</summary>
public record InviteResponse(string _EmailID, LocaleString _ResultText);

/// <summary>Result of an invitation; the first values are the same as in <see cref="MailingResult"/>.</summary>
public enum InviteResult
{
    Sent = 0,
    InvalidEmailAddress = 1,
    CannotParseAuthorizationKey = 2,
    AlreadySent = 3,
    BadPhrase = 4,
    GenericError = 99,
}
