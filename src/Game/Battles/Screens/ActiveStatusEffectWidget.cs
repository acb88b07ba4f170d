/*
 * Shows one status effect and passes its events on to an animator. Setup assigns the effect and
 * chooses icon and arrow; Apply and Tick then fire one-time triggers. Remove only starts the
 * removal: the animation calls RemoveAnimCompleted at its end, and that takes the widget out of
 * its parent UI.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The icon of a status effect, with an arrow that shows whether it helps or harms.</summary>
public class ActiveStatusEffectWidget : UIWidget
{
    public GraphPlayer? _Animator;
    public UIWidget? _EffectWidget;
    public UIWidget? _PositiveArrowWidget;
    public UIWidget? _NegativeArrowWidget;
    public string _ApplyParameter = "tApply";
    public string _TickParameter = "tTick";
    public string _RemoveParameter = "bRemove";

    public StatusEffect? pStatusEffect { get; private set; }

    public bool pIsBeingRemoved { get; private set; }

    public void Setup(StatusEffect effect)
    {
        pStatusEffect = effect;
        pIsBeingRemoved = false;
        // If no data exists for the category, the icon stays as it was.
        if (_EffectWidget != null && DataManager.pInstance.GetStatusConditionData(effect.pCategoryId) is { } condition)
        {
            _EffectWidget.pSprite = condition._Icon;
        }
        // An effect counts as helpful if it comes from the owner's own team. If creator and owner
        // are both missing, the two nulls are equal and it counts as helpful too.
        bool isPositive = effect.pCreator?.Team == effect.pOwner?.Team;
        if (_PositiveArrowWidget != null)
        {
            _PositiveArrowWidget.pVisible = isPositive;
        }
        if (_NegativeArrowWidget != null)
        {
            _NegativeArrowWidget.pVisible = !isPositive;
        }
    }

    public void Apply() => Trigger(_ApplyParameter);

    public void Tick() => Trigger(_TickParameter);

    public void Remove()
    {
        // Set even without an animator, so that callers can tell a leaving icon from an active one
        // while it is still displayed.
        pIsBeingRemoved = true;
        if (_Animator != null)
        {
            _Animator.SetBool(_RemoveParameter, true);
        }
    }

    /// <summary>Called by the removal's animation at its end.</summary>
    public void RemoveAnimCompleted()
    {
        if (pParentUI != null)
        {
            pParentUI.RemoveWidget(this);
        }
    }

    private void Trigger(string parameter)
    {
        if (_Animator != null)
        {
            _Animator.SetTrigger(parameter);
        }
    }
}
