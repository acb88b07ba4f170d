using Veltrix.Achievement;

namespace Brindlemoor.Screens;

// What a lost connection, a closed screen or an earlier game has left open goes on beside the play, without a word to the player.
public partial class LevelReport
{
    private const float FIRST_PAUSE = 5f;
    private const float LONGEST_PAUSE = 60f;

    private bool mIsCatchingUp;

    /// <summary>Makes up for all that is open.</summary>
    public static void Resume() => Array.ForEach(pOpen.ToArray(), static report => report.CatchUp());

    /// <summary>Asks again and again until the services have answered everything. The screen of this result must be gone.</summary>
    public void CatchUp()
    {
        // The wallet stays in all scenes until the player signs out.
        if (!mIsCatchingUp && UserInfo.pInstance is not null && pOpen.Contains(this) && Money.pInstance != null)
        {
            mIsCatchingUp = true;
            Money.pInstance.StartRoutine(AskUntilAnswered());
        }
    }

    private IEnumerator AskUntilAnswered()
    {
        for (float pause = FIRST_PAUSE; pOpen.Contains(this); pause = Math.Min(pause * 2f, LONGEST_PAUSE))
        {
            if (!mIsSaving)
            {
                RecordVictory(static () => { });
            }
            if (Payment is { IsOnItsWay: false })
            {
                AskForRewards(static (_, serviceEvent, _, answer, _) => CountLater(serviceEvent, answer), isQuiet: true);
            }
            if (Finding is { IsOnItsWay: false })
            {
                HandInBoxes(static answer => CommonInventoryData.pInstance?.Recount(answer), isQuiet: true);
            }
            if (Score is { Report.IsOnItsWay: false })
            {
                SendScore();
            }
            yield return Wait.UnscaledSeconds(pause);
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
