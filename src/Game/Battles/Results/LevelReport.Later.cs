namespace Brindlemoor.Screens;

// What a lost connection, a closed screen or an earlier game has left open goes on beside the play, without a word to the player.
public partial class LevelReport
{
    /// <summary>Where the level was played; none for an earlier game's.</summary>
    private Scene? mScene;

    /// <summary>The screen of this result is gone.</summary>
    private bool mIsLeft;

    /// <summary>Makes up for all that is open and has no screen.</summary>
    public static void Resume() => FindLeft().ForEach(static report => report.GoOn());

    /// <summary>Counts the victories of which an earlier game has not come to tell, so that nobody asks too early how far the player is.</summary>
    public static void CountVictories() => FindLeft().ForEach(static report => report.CountVictory());

    /// <summary>Goes on without the screen, again and again until the services have answered everything.</summary>
    public void CatchUp()
    {
        if (!mIsLeft && pOpen.Contains(this))
        {
            mIsLeft = true;
            GoOn();
        }
    }

    private static List<LevelReport> FindLeft()
    {
        pOpen.ForEach(static report => report.mIsLeft |= report.mScene != Runtime.Current.Scenes.Active);
        return pOpen.FindAll(static report => report.mIsLeft);
    }

    private void CountVictory()
    {
        if (!mIsSaving)
        {
            RecordVictory(static () => { });
        }
    }

    private void GoOn()
    {
        CountVictory();
        if (Payment is { IsOnItsWay: false })
        {
            AskForRewards(static (_, serviceEvent, _, answer, _) => CountLater(serviceEvent, answer));
        }
        if (Finding is { IsOnItsWay: false })
        {
            HandInBoxes(
                static answer =>
                {
                    if (answer is { Success: true })
                    {
                        UiRewardDisplay.ShowArrival(answer);
                    }
                });
        }
        if (Score is { Report.IsOnItsWay: false })
        {
            SendScore();
        }
    }

    /// <summary>Counts what an answer brings for which no screen waits any more.</summary>
    public static void CountLater(ServiceEvent serviceEvent, object? answer)
    {
        if (serviceEvent == ServiceEvent.COMPLETE)
        {
            GameUtilities.RecountRewards(RewardsIn(answer));
        }
    }
}
