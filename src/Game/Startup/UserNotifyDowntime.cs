using System.Globalization;
using Brindlemoor.Events;

namespace Brindlemoor.GameFlow;

/// <summary>The servers will be down for a while. The player is told at most once in a run of the game.</summary>
public class UserNotifyDowntime : UserNotifyBrm
{
    /// <summary>The beginning and the end are filled in.</summary>
    public LocaleString _TimesText = new("From {0}\nto {1}\n(Pacific time)");

    private static bool mIsAsked;

    protected override void OnWaitBeginImpl()
    {
        // To ask counts as a showing, so everything else that it takes must be there.
        if (mIsAsked || !pIsAtHome || !AreTutorialsCompleted() || ServerDown.pInstance?.Scheduled is not { } announced || announced.GetMessage() is not { } message)
        {
            OnWaitEnd();
            return;
        }
        mIsAsked = true;
        if (!ServerDownScheduled.ShouldShowMessage(UserInfo.pInstance!.UserID))
        {
            OnWaitEnd();
            return;
        }
        HideGear();
        (string start, string end) = announced.GetTimes(message);
        string times = string.Format(CultureInfo.InvariantCulture, _TimesText.GetLocalizedString(), start, end);
        if (GameUtilities.DisplayGenericDB("PfUIGenericDB", $"{message.Text}\n\n{times}", message.Title, Owner, nameof(OnWaitEnd)) == null)
        {
            OnWaitEnd();
        }
    }
}
