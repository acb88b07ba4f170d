using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A lesson with a hand that lies, on an overlay, beside what the player has to touch.</summary>
public abstract class PointerTutorial : Veltrix.Tutorials.TutorialManager
{
    /// <summary>The lowest place among all screens at which lessons lie.</summary>
    private const int ORDER = 12000;

    /// <summary>The hand.</summary>
    public UIWidget _Pointer = null!;

    /// <summary>The overlay, whatever a lesson calls it.</summary>
    protected abstract UI pOverlay { get; }

    public override void StartTutorialStep()
    {
        if (!pIsTutorialPaused && pStep is not null)
        {
            AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_STEP, _TutIndexKeyName, pStepIndex);
            PrepareStep(pStep._Name);
        }
        base.StartTutorialStep();
    }

    /// <summary>What the player was told to do is done: only explanations are read again.</summary>
    protected override bool CanReadAgain(Veltrix.Tutorials.TutorialStep step) => !step._DisableBoardButtons && base.CanReadAgain(step);

    /// <summary>What a lesson does of its own before one of its steps begins.</summary>
    protected virtual void PrepareStep(string step)
    {
    }

    /// <summary>Puts the overlay, and the board upon it, above the screen that they explain, also above a modal one. What opens later covers them.</summary>
    protected void LieAbove(UIWidget target)
    {
        int order = ORDER;
        for (Transform? part = target.Transform; part != null; part = part.Parent)
        {
            Canvas? screen = part.Owner.Get<Canvas>();
            order = Math.Max(order, screen == null ? 0 : screen.SortingOrder);
        }
        LieAt(pOverlay, order);
        if (pBoard != null && pStep is { pIsInteractive: true })
        {
            LieAt(pBoard, order);
        }
    }

    /// <summary>Where the middle of something on another screen is seen in the overlay.</summary>
    protected Vector2 PlaceOf(UIWidget target) => ScreenPlaces.ToLocal(pOverlay.pRectTransform, ScreenPlaces.MiddleOf(target.pRectTransform));

    private static void LieAt(UI screen, int order)
    {
        screen.pCanvas.SortingOrder = order;
        screen.Transform.Root.SiblingIndex = int.MaxValue;
    }
}
