namespace Brindlemoor.Screens;

// Completes reports in the background if the connection was lost, the result screen was closed or the game was restarted.
public partial class LevelReport
{
    /// <summary>Scene in which the level was played; null if that was before the last restart.</summary>
    private Scene? mScene;

    /// <summary>Whether the result screen or its scene is gone.</summary>
    private bool mIsScreenClosed;

    /// <summary>Continues all open reports that have no result screen.</summary>
    public static void Resume() => TakeOverFromClosedScreens().ForEach(static report => report.ContinueCalls());

    /// <summary>Records victories that were not recorded before the game was closed. Call this before the player's progress is used.</summary>
    public static void RecordMissedVictories() => TakeOverFromClosedScreens().ForEach(static report => report.RecordMissedVictory());

    /// <summary>Continues the report without its screen, and retries until the server has confirmed everything.</summary>
    public void ContinueWithoutScreen()
    {
        if (!mIsScreenClosed && pPendingReports.Contains(this))
        {
            mIsScreenClosed = true;
            ContinueCalls();
        }
    }

    /// <summary>Returns the reports whose result screen is gone. From then on, they no longer wait for a screen.</summary>
    private static List<LevelReport> TakeOverFromClosedScreens()
    {
        pPendingReports.ForEach(static report => report.mIsScreenClosed |= report.mScene != Runtime.Current.Scenes.Active);
        return pPendingReports.FindAll(static report => report.mIsScreenClosed);
    }

    /// <summary>
    /// Records the victory, unless the scene is already ending, as in a log-out: the achievement for a completed land couldn't be
    /// reported then. The next scene records it, or the next start.
    /// </summary>
    private void RecordMissedVictory()
    {
        if (!mIsSaving && AchievementManager.pInstance != null)
        {
            RecordVictory(static () => { });
        }
    }

    private void ContinueCalls()
    {
        RecordMissedVictory();
        if (Payment is { IsPending: false })
        {
            RequestRewards(static (_, serviceEvent, _, response, _) => ApplyLateRewards(serviceEvent, response));
        }
        if (BoxCall is { IsPending: false })
        {
            SendBoxes(
                static response =>
                {
                    if (response is { Success: true })
                    {
                        UiRewardDisplay.OpenDelayedBoxes(response);
                    }
                });
        }
        if (Score is { Report.IsPending: false })
        {
            SendScore();
        }
    }

    /// <summary>Updates the player's balances and items from a response for which no screen is waiting.</summary>
    public static void ApplyLateRewards(ServiceEvent serviceEvent, object? response)
    {
        if (serviceEvent == ServiceEvent.COMPLETE)
        {
            GameUtilities.ReloadRewardAmounts(GetRewards(response));
        }
    }
}
