using System.Globalization;
using Brindlemoor.Events;

namespace Brindlemoor.GameFlow;

/// <summary>Tells the player about an announced downtime of the servers, at most once in a run of the game.</summary>
public class UserNotifyDowntime : UserNotifyBrm
{
    /// <summary>{0} is replaced by the start and {1} by the end.</summary>
    public LocaleString _TimesText = new("From {0}\nto {1}\n(Pacific time)");

    private static bool mHasNotified;

    protected override void OnWaitBeginImpl()
    {
        // The check below counts the announcement as shown, so everything else that is needed is checked first.
        if (mHasNotified
            || !pIsInMainHub
            || !AreTutorialsCompleted()
            || ServerDown.pInstance?.Scheduled is not { } announced
            || announced.GetMessage() is not { } message)
        {
            OnWaitEnd();
            return;
        }
        mHasNotified = true;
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
