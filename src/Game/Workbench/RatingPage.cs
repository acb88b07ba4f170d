/*
 * Loads the rating settings, labels a button for each milestone, and opens the rating dialog when
 * a milestone that still has a trigger is clicked. LoadContent changes the shared settings while
 * the page is open, and OnDestroyed puts the old values back through mRestore.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>
/// Asks the player to rate the game, at the same milestones as in the game. The links to the app's page and to the support address
/// are replaced by harmless ones.
/// </summary>
public class RatingPage : GuestPage
{
    public List<UIButton> _Milestones = [];

    /// <summary>
    /// Stays null if the settings never came, so there is nothing to undo.
    /// </summary>
    private Action? mRestore;

    protected override IEnumerator LoadContent()
    {
        GamePairData.Init();
        RateTheGame.Init();
        // A failure of the pair data also ends the wait, but the rating settings must be ready.
        yield return Wait.Until(static () => (GamePairData.pIsReady || GamePairData.pHasFailed) && RateTheGame.pIsReady);
        if (RateTheGame.pInstance is not { } settings)
        {
            ShowReport("The questions have not come.");
            yield break;
        }
        (string page, string address) = (settings.AppURL, settings.EmailID);
        // The old values are captured before they are overwritten below. The settings object is
        // reached through a static property, so the changes would otherwise outlast the page.
        mRestore = () => (settings.AppURL, settings.EmailID) = (page, address);
        settings.AppURL = LaunchSettings.Expand("{Host}/Terms.html");
        settings.EmailID = "nobody@example.com";
        // The smaller count bounds the loop, since buttons and triggers may differ in number.
        for (int i = 0; i < Math.Min(_Milestones.Count, settings.TriggerData.Count); i++)
        {
            _Milestones[i].pText = $"Land {settings.TriggerData[i].TriggerLand}, level {settings.TriggerData[i].TriggerLevel}";
        }
        pState = WidgetState.INTERACTIVE;
        ShowAskedCount();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        mRestore?.Invoke();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        RateTheGameTrigger milestone = RateTheGame.pInstance!.TriggerData[_Milestones.IndexOf((UIButton)widget)];
        if (RateTheGame.GetTrigger(milestone.TriggerLand, milestone.TriggerLevel) is not { } trigger)
        {
            ShowReport("Here you have been asked already, or don't want to be.");
            return;
        }
        ScreenRequest.For<UIRateTheGameDB>("RS_DATA/pfuiratethegamedb/PfUIRateTheGameDB", dialog =>
        {
            dialog.Init();
            // The trigger is marked after the dialog has arrived, and before the count is read
            // again.
            RateTheGame.Triggered(trigger);
            ShowAskedCount();
        }).Send();
    }

    private void ShowAskedCount() =>
        ShowReport($"You were asked {RateTheGame.GetTriggerCount()} of {RateTheGame.pInstance!.TriggerData.Count} times. Which level have you passed?");
}
