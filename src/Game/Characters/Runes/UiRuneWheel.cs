/*
 * Shows the current character's runes, one per slot widget, and refreshes them when the training
 * manager reports a rune equipped or unequipped. Setup looks up the rune linked to each slot
 * index, and SetSlot updates the widget, whose pData remembers the rune shown.
 */
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Shows the runes of the current character in their slots.</summary>
public class UiRuneWheel : UIWidget
{
    public UIWidget[] _RuneSlots = [];

    /// <summary>Shown until the rune's icon is loaded.</summary>
    public Sprite? _RuneIconPlaceholder;

    private CharacterTrainingManager? mManager;

    /// <summary>Shows each rune in its slot and hides the empty slots.</summary>
    public void Setup(List<UserItemData> equippedRunes)
    {
        for (int slot = 0; slot < _RuneSlots.Length; slot++)
        {
            UserItemData? rune = CharacterTrainingManager.pInstance!.pCurrentCharacterItem is { } character ? RuneLinks.GetRune(character, slot) : null;
            // A linked rune that is not in the passed list counts as an empty slot.
            SetSlot(slot, rune is not null && equippedRunes.Contains(rune) ? rune : null);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        // Kept so that OnDestroyed unsubscribes from the instance subscribed to here.
        mManager = CharacterTrainingManager.pInstance;
        if (mManager != null)
        {
            mManager._OnRuneEquipped += OnRunesChanged;
            mManager._OnRuneUnequipped += OnRunesChanged;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mManager != null)
        {
            mManager._OnRuneEquipped -= OnRunesChanged;
            mManager._OnRuneUnequipped -= OnRunesChanged;
        }
    }

    private void OnRunesChanged(UserItemData rune, int slot)
    {
        if (mManager!.pCurrentCharacterItem is { } character)
        {
            Setup(mManager.GetEquippedRunes(character));
        }
    }

    private void SetSlot(int slot, UserItemData? rune)
    {
        UIWidget widget = _RuneSlots[slot];
        // An unchanged rune keeps its icon instead of returning to the placeholder. Null does not
        // return early, because a widget without pData may still be visible.
        if (rune is not null && widget.pData == rune)
        {
            return;
        }
        widget.pData = rune;
        widget.pVisible = rune is not null;
        if (rune is not null)
        {
            widget.pSprite = _RuneIconPlaceholder;
            CharacterInfo.SetImage(widget, rune.Item.IconName);
        }
    }
}
