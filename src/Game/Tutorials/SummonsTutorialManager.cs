using Veltrix.Tweening;

namespace Brindlemoor.Tutorials;

// What the steps do at the crystal.
public partial class SummonsTutorialManager
{
    private const string DETAILS = "CharacterDetailsSelection";

    /// <summary>The hand of the crystal, which shows the way again and again.</summary>
    private Tweener? mDragHint;

    /// <summary>The screen on which the lesson is played.</summary>
    public UiCharacterSummon? pUiCharacterSummon { get; set; }

    /// <summary>At the crystal its own hand shows what to do.</summary>
    protected override bool pAsksForTouch => base.pAsksForTouch && GetStepName() != SEAL;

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
            // Who has met the friend knows it all.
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

    protected override bool LeadsTo(HubState place) => place == HubState.SUMMONS;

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
