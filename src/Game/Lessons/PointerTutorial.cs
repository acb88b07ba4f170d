using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A lesson with a hand that lies, on an overlay, beside what the player has to touch.</summary>
public abstract class PointerTutorial : Veltrix.Tutorials.TutorialManager
{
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

    /// <summary>What a lesson does of its own before one of its steps begins.</summary>
    protected virtual void PrepareStep(string step)
    {
    }

    /// <summary>Where the middle of something on another screen is seen in the overlay.</summary>
    protected Vector2 PlaceOf(UIWidget target) => ScreenPlaces.ToLocal(pOverlay.pRectTransform, ScreenPlaces.MiddleOf(target.pRectTransform));
}
