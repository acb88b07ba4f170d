using Veltrix.Ui;

namespace Veltrix.Tutorials;

/// <summary>Waits for a click on one of several widgets.</summary>
public class TutorialStepHandlerUiClick : TutorialStepHandler
{
    /// <summary>The screens that are listened to, for each widget that is waited for.</summary>
    private readonly Dictionary<ClickableUiProperties, UI> mClickableUI = [];

    public override void SetupTutorialStep()
    {
        base.SetupTutorialStep();
        Listen();
    }

    public override void StepUpdate()
    {
        base.StepUpdate();
        Listen();
    }

    protected override void StopWatching()
    {
        foreach (UI screen in mClickableUI.Values)
        {
            screen.pEventReceiver.OnClick -= OnClick;
        }
        mClickableUI.Clear();
    }

    private void Listen()
    {
        foreach (ClickableUiProperties wanted in pTutStep._StepDetails._WaitForClickableUi)
        {
            if (wanted._WaitForClickableUiItem.Length == 0 || (mClickableUI.TryGetValue(wanted, out UI? known) && known != null))
            {
                continue;
            }
            UI? screen = FindScreen(wanted._WaitForClickableUi);
            if (screen != null)
            {
                mClickableUI[wanted] = screen;
                screen.pEventReceiver.OnClick += OnClick;
            }
        }
    }

    private void OnClick(UIWidget widget, PointerEvent eventData)
    {
        foreach ((ClickableUiProperties wanted, UI screen) in mClickableUI)
        {
            if (screen != null && FindItem(screen, wanted._WaitForClickableUiItem) == widget)
            {
                Report();
                return;
            }
        }
    }
}
