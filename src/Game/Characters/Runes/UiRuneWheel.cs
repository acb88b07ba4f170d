using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The runes that the shown character carries, each in its slot.</summary>
public class UiRuneWheel : UIWidget
{
    public UIWidget[] _RuneSlots = [];

    /// <summary>Seen until the rune's own picture is there.</summary>
    public Sprite? _RuneIconPlaceholder;

    private CharacterTrainingManager? mManager;

    /// <summary>Fills each slot with its rune, and clears the empty ones.</summary>
    public void Setup(List<UserItemData> equippedRunes)
    {
        for (int slot = 0; slot < _RuneSlots.Length; slot++)
        {
            UserItemData? rune = CharacterTrainingManager.pInstance!.pCurrentCharacterItem is { } character ? RuneLinks.GetRune(character, slot) : null;
            SetSlot(slot, rune is not null && equippedRunes.Contains(rune) ? rune : null);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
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
