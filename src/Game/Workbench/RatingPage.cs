using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Asks how the game pleases, at the milestones at which players would be asked. Their answers go to the game's own pages here.</summary>
public class RatingPage : UI
{
    public UIWidget _Report;
    public List<UIButton> _Milestones = [];

    protected override IEnumerator OnStartedRoutine()
    {
        _Milestones.ForEach(static button => button.pState = WidgetState.DISABLED);
        if (LaunchSettings.pHost.Length == 0)
        {
            _Report.pText = "Nobody would hear the answer: there are no services.";
            yield break;
        }
        yield return WorkbenchGuest.SignInOnce();
        GamePairData.Init();
        RateTheGame.Init();
        yield return Wait.Until(static () => (GamePairData.pIsReady || GamePairData.pHasFailed) && RateTheGame.pIsReady);
        if (RateTheGame.pInstance is not { } settings)
        {
            _Report.pText = "The questions have not come.";
            yield break;
        }
        settings.AppURL = LaunchSettings.Expand("{Host}/Terms.html");
        settings.EmailID = "nobody@example.com";
        for (int i = 0; i < Math.Min(_Milestones.Count, settings.TriggerData.Count); i++)
        {
            _Milestones[i].pText = $"Land {settings.TriggerData[i].TriggerLand}, level {settings.TriggerData[i].TriggerLevel}";
            _Milestones[i].pState = WidgetState.INTERACTIVE;
        }
        ShowWhereAsked();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        WorkbenchGuest.SignOut();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        RateTheGameTrigger milestone = RateTheGame.pInstance!.TriggerData[_Milestones.IndexOf((UIButton)widget)];
        // A level is passed when the next one is reached.
        if (RateTheGame.GetTrigger(milestone.TriggerLand, milestone.TriggerLevel) is not { } trigger)
        {
            _Report.pText = "Here you have been asked already, or don't want to be.";
            return;
        }
        ScreenRequest.For<UIRateTheGameDB>("RS_DATA/pfuiratethegamedb/PfUIRateTheGameDB", dialog =>
        {
            dialog.Init();
            RateTheGame.Triggered(trigger);
            ShowWhereAsked();
        }).Send();
    }

    private void ShowWhereAsked() => _Report.pText = $"You were asked {RateTheGame.GetTriggerCount()} of {RateTheGame.pInstance!.TriggerData.Count} times. Which level have you passed?";
}
