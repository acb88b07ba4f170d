/*
 * Ties the steps of the ascend tutorial to widgets of the character screens. For each step,
 * PrepareStep chooses the target or locks widgets that must not be used. The DETAILS step stores
 * the details screen, from which the later steps take their widgets, so it has to come before
 * them. While the board is the exclusive UI, a tap on the target moves the tutorial on.
 */
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// What the steps do with the screens.
public partial class AscendTutorialManager
{
    private const string INTRO = "AscendInfoIntro";
    private const string STARS = "AscendInfoStars";
    private const string CURRENCY = "AscendInfoCurrency";
    private const string BUTTON = "AscendButtonInfo";

    private UICharacterDetails? mUiCharacterDetails;

    /// <summary>
    /// Looked up at each read; null until the DETAILS step has stored a screen.
    /// </summary>
    private UICharacterTraining? pPanel => mUiCharacterDetails == null ? null : mUiCharacterDetails._AscendUI;

    /// <summary>Also clears what the player has selected during the tutorial.</summary>
    public override void Exit()
    {
        if (pPanel != null && pPanel.Owner.ActiveInHierarchy)
        {
            CharacterTrainingManager.pInstance!.ShowTrainingUI(TrainingType.EVOLVE);
        }
        base.Exit();
    }

    protected override void PrepareStep(string step)
    {
        base.PrepareStep(step);
        // If a guard fails, the step ends in the default case and pTarget stays as the base call
        // left it.
        switch (step)
        {
            case CARD_CLICKED or INTRO or STARS:
                // Without a target, OnFingerUp ignores taps during these steps.
                pTarget = null;
                break;
            case DETAILS:
                mUiCharacterDetails = CharacterTrainingManager.pInstance!.pCharacterDetailsUI;
                LockWidget(mUiCharacterDetails == null ? null : mUiCharacterDetails._GeneralUI);
                break;
            case TAB when mUiCharacterDetails != null:
                pTarget = mUiCharacterDetails._BtnAscend;
                break;
            case SLOT when pPanel != null:
                // Spares the current pTarget, which this case doesn't set itself.
                DisableOthers(pPanel._EvolveRequiredCards);
                break;
            case HELPER when pPanel != null:
                // Here the slots are locked without exception; only the menu below spares the
                // target.
                pPanel._EvolveRequiredCards.ForEach(slot => LockWidget(slot));
                DisableOthers(mUiCharacterDetails!._AscendMenu!.pChildWidgets);
                break;
            case CURRENCY when pPanel != null:
                pTarget = pPanel._AscendCurrency;
                break;
            case BUTTON when pPanel != null:
                pTarget = pPanel._EvolveBtn;
                break;
            default:
                break;
        }
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        TouchManager.OnFingerUpEvent += OnFingerUp;
    }

    protected override void OnDestroyed()
    {
        // The event is static and would otherwise keep calling this object after its destruction.
        TouchManager.OnFingerUpEvent -= OnFingerUp;
        base.OnDestroyed();
    }

    /// <summary>Starts the next step when the player taps a target that is only explained, because the target itself can't be used yet.</summary>
    private void OnFingerUp(int finger, Vector2 position)
    {
        // The tap counts only while the board blocks the other screens, so a usable target doesn't
        // also advance the tutorial here.
        if (pBoard != null
            && UI._GlobalExclusiveUI == pBoard
            && pTarget != null
            && pTarget.pRectTransform.WorldRect.Contains(TouchManager.ConvertToScreenPoint(position)))
        {
            OnNextButtonClicked();
        }
    }

    private void DisableOthers(IEnumerable<UIWidget> widgets)
    {
        foreach (UIWidget widget in widgets)
        {
            if (widget != pTarget)
            {
                LockWidget(widget);
            }
        }
    }
}
