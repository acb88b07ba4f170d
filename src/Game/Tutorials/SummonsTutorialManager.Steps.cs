using Veltrix.Tweening;

namespace Brindlemoor.Tutorials;

// What the steps do at the crystal.
public partial class SummonsTutorialManager
{
    private const string DETAILS = "CharacterDetailsSelection";

    /// <summary>The animation of the crystal's own hand, which is repeated to show how to drag the seal.</summary>
    private Tweener? mDragHint;

    /// <summary>The screen with the crystal.</summary>
    public UiCharacterSummon? pUiCharacterSummon { get; set; }

    /// <summary>At the crystal the screen's own hand shows what to do.</summary>
    protected override bool pWaitsForTouch => base.pWaitsForTouch && GetStepName() != SEAL;

    public override void StartTutorialStep()
    {
        base.StartTutorialStep();
        if (GetStepName() == SEAL)
        {
            StopListening();
            pTarget = null;
            pUiCharacterSummon = Finder.OfType<UiCharacterSummon>();
            mDragHint = pUiCharacterSummon == null ? null : pUiCharacterSummon.pDragAnimTween;
            mDragHint?.pOnAnimationCompleteCallback += RepeatHint;
        }
        else if (GetStepName() == DETAILS)
        {
            // The player has already seen the new hero, so this step is skipped.
            StartNextTutorial();
        }
    }

    public override void Exit()
    {
        StopListening();
        FinishStep(isLeft: true);
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.COMPLETE_TUTORIAL);
        }
        End();
    }

    protected override bool ContinuesIn(HubState place) => place == HubState.SUMMONS;

    protected override void OnDestroyed()
    {
        StopListening();
        base.OnDestroyed();
    }

    private void RepeatHint(object? hint)
    {
        if (pUiCharacterSummon != null)
        {
            pUiCharacterSummon.ShowDragHint();
        }
    }

    private void StopListening()
    {
        mDragHint?.pOnAnimationCompleteCallback -= RepeatHint;
        mDragHint = null;
    }
}
