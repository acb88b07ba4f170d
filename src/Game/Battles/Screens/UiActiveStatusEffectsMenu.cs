/*
 * Mirrors the effects of one StatusEffectsController as child widgets. Initialize binds the
 * controller, and its events then add, swap, tick or remove the widget that belongs to an effect.
 * OnFrame compares the widgets with the controller's active effects to catch those that vanished
 * without an event.
 */
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>A row of icons for the status effects on a fighter.</summary>
public class UiActiveStatusEffectsMenu : UIMenu
{
    /// <summary>
    /// Null until the first Initialize, which uses that to recognise its first call.
    /// </summary>
    private StatusEffectsController? mController;

    public void Initialize(StatusEffectsController controller)
    {
        if (mController is null)
        {
            // A widget does not initialize a screen that is attached to it.
            Initialize((UI?)null);
        }
        // Must run before mController is overwritten, because it detaches from the old controller,
        // whose events would otherwise keep adding icons here.
        Unsubscribe();
        ClearChildren();
        mController = controller;
        controller.StatusEffectApplied += OnApplied;
        controller.StatusEffectReplaced += OnReplaced;
        controller.StatusEffectTicked += OnTicked;
        controller.StatusEffectRemoved += OnRemoved;
    }

    protected override void OnFrame()
    {
        // No event is raised for cleansed effects.
        for (int i = pChildWidgets.Count - 1; i >= 0; i--)
        {
            // Going backwards keeps the remaining indices valid if a widget leaves the list.
            // Widgets already being removed are skipped, so Remove isn't called on them again each
            // frame.
            if (pChildWidgets[i] is ActiveStatusEffectWidget { pIsBeingRemoved: false } item && !IsActive(item.pStatusEffect!))
            {
                item.Remove();
            }
        }
    }

    protected override void OnDestroyed()
    {
        Unsubscribe();
        base.OnDestroyed();
    }

    private void Unsubscribe()
    {
        if (mController is not null)
        {
            mController.StatusEffectApplied -= OnApplied;
            mController.StatusEffectReplaced -= OnReplaced;
            mController.StatusEffectTicked -= OnTicked;
            mController.StatusEffectRemoved -= OnRemoved;
        }
    }

    private bool IsActive(StatusEffect effect)
    {
        IReadOnlyList<StatusEffect> effects = mController!.pActiveEffects;
        for (int i = 0; i < effects.Count; i++)
        {
            if (effects[i] == effect)
            {
                return true;
            }
        }
        return false;
    }

    /// <summary>
    /// Returns the first match or null. The cast throws for any other type of child, so only
    /// ActiveStatusEffectWidget children may be added to this menu.
    /// </summary>
    private ActiveStatusEffectWidget? Find(Predicate<StatusEffect> match) =>
        (ActiveStatusEffectWidget?)pChildWidgets.Find(item => match(((ActiveStatusEffectWidget)item).pStatusEffect!));

    private void OnApplied(StatusEffect effect)
    {
        StatusConditionData? condition = DataManager.pInstance.GetStatusConditionData(effect.pCategoryId);
        // An effect without condition data gets no icon; its later ticks and removal then find no
        // widget and do nothing.
        if (condition is not null && AddWidget(condition._Name._Text) is ActiveStatusEffectWidget item)
        {
            item.Setup(effect);
            item.Apply();
        }
    }

    private void OnReplaced(StatusEffect effect)
    {
        // Matched by category, because the event passes the new effect while the widget still
        // holds the old one. If none is found, the effect is simply added.
        ActiveStatusEffectWidget? old = Find(other => other.pCategoryId == effect.pCategoryId);
        if (old != null)
        {
            RemoveWidget(old);
        }
        OnApplied(effect);
    }

    private void OnTicked(StatusEffect effect)
    {
        ActiveStatusEffectWidget? item = Find(other => other == effect);
        if (item != null)
        {
            item.Tick();
        }
    }

    private void OnRemoved(StatusEffect effect)
    {
        ActiveStatusEffectWidget? item = Find(other => other == effect);
        if (item != null)
        {
            item.Remove();
        }
    }
}
