using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Invites people who don't play yet, by their addresses.</summary>
public partial class UIInviteFriends : UI
{
    public const string mAssetPath = "RS_DATA/pfuiinvitefriends/PfUIInviteFriends";

    public UIButton _BtnOk;
    public UIEditBox _EmailIdsEditBox;
    public UIEditBox _PlayerNameEditBox;

    public LocaleString _EnterEmailsError = new("[Review] Please enter email id(s) of your friends");
    public LocaleString _EnterNameError = new("[Review] Please enter your name");
    public LocaleString _InviteSent = new("Invite sent ");
    public LocaleString _InvalidEmailID = new("Invalid EMail ID");
    public LocaleString _CannotParseAuthorizationKey = new(" CannotParseAuthorizationKey ");
    public LocaleString _GenericError = new("GenericError");
    public LocaleString _AlreadySent = new("Already sent You have invited this {{emailID}} already. You will only receive Gems once preregistered email");
    public LocaleString _BadPhraseUse = new("Bad phrase used");
    public LocaleString _InvalidNameText = new("Name field cannot be empty.");

    public static void Show()
    {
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
