/*
 * Subscribes to the click events of the screens that hold the wanted widgets, and ends the step
 * when one of those widgets is clicked. The search for screens runs at setup and again every
 * frame, because a screen may open later.
 */
using Veltrix.Ui;

namespace Veltrix.Tutorials;

/// <summary>Waits for a click on one of several widgets.</summary>
public class TutorialStepHandlerUiClick : TutorialStepHandler
{
    /// <summary>For each widget that the step waits for, the screen whose clicks are observed.</summary>
    private readonly Dictionary<ClickableUiProperties, UI> mClickableUI = [];

    public override void SetupTutorialStep()
    {
        base.SetupTutorialStep();
        WatchScreens();
    }

    public override void StepUpdate()
    {
        base.StepUpdate();
        WatchScreens();
    }

    protected override void StopWatching()
    {
        // A screen with two wanted widgets was subscribed twice and appears here twice, so each
        // subscription is removed.
        foreach (UI screen in mClickableUI.Values)
        {
            screen.pEventReceiver.OnClick -= OnClick;
        }
        mClickableUI.Clear();
    }

    private void WatchScreens()
    {
        foreach (ClickableUiProperties target in pTutStep._StepDetails._WaitForClickableUi)
        {
            // Skips targets without an item name and those already watched; a target whose screen
            // has gone is looked up again.
            if (target._WaitForClickableUiItem.Length == 0 || (mClickableUI.TryGetValue(target, out UI? knownScreen) && knownScreen != null))
            {
                continue;
            }
            UI? screen = FindScreen(target._WaitForClickableUi);
            if (screen != null)
            {
                mClickableUI[target] = screen;
                screen.pEventReceiver.OnClick += OnClick;
            }
        }
    }

    private void OnClick(UIWidget widget, PointerEvent eventData)
    {
        foreach ((ClickableUiProperties target, UI screen) in mClickableUI)
        {
            if (screen != null && FindItem(screen, target._WaitForClickableUiItem) == widget)
            {
                ReportProgress();
                // Reporting can end the step and clear the dictionary, so the loop must not
                // continue.
                return;
            }
        }
    }
}
