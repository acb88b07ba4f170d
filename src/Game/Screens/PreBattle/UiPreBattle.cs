/*
 * Shows the chosen level and loads the character inventory into this screen, so that the party can
 * be changed before the battle. Setup sends the request, and the loaded inventory is added as a
 * child and handed to its manager. OnFrame keeps the battle button in step with the party's saved
 * state. The screen starts nothing itself: it raises events for going back and for the battle.
 */
using Brindlemoor.Battles;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The party before a battle, which can still be changed, and the button that begins it.</summary>
public class UiPreBattle : UI
{
    public string _UICharacterInventoryPath = "RS_DATA/pfuicharacterinventory/PfUICharacterInventory";
    public UIWidget _TxtLevel;
    public UIButton _BattleButton;

    private ScreenRequest? mRequest;

    public event Action? OnBackClicked;

    public event Action<CharacterData?, List<PowerUp>>? OnBattleClicked;

    public void Setup(SelectedLevelInfo selected)
    {
        _TxtLevel.pText = selected._Level?._Name ?? "";
        // Giving up on the inventory counts as going back, since the party could not be shown.
        mRequest = ScreenRequest.For<UICharacterInventory>(_UICharacterInventoryPath, OnCharacterInventoryLoaded, onGivenUp: () => OnBackClicked?.Invoke());
        mRequest.Send();
    }

    /// <summary>A party that is being changed doesn't go into battle.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        _BattleButton.pState = CharacterInventoryManager.pInstance!.pIsPartyUnsaved ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // A load that ends after the screen is gone must not call back into it.
        mRequest?.Drop();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            OnBackClicked?.Invoke();
        }
        else if (widget == _BattleButton)
        {
            OnBattleClicked?.Invoke(null, TakePowerUps());
        }
    }

    /// <summary>All that the player owns, of each as many as a battle allows.</summary>
    private static List<PowerUp> TakePowerUps()
    {
        // The spread makes a new list, so removing entries leaves the source list alone; the
        // power-ups in it are still the same objects, and their quantities do change.
        List<PowerUp> taken = [.. GameData.pInstance!.GetPowerup(free: false)];
        foreach (PowerUp powerUp in taken)
        {
            powerUp.ReInitQuantity();
            // With a limit of 3, a quantity of 7 becomes 3 and 2 stays 2; 0 is removed below.
            powerUp.pQuantity = Math.Min(powerUp.pQuantity, GameData.pInstance._MaxPowerUps);
        }
        taken.RemoveAll(static powerUp => powerUp.pQuantity < 1);
        return taken;
    }

    private void OnCharacterInventoryLoaded(UICharacterInventory inventory)
    {
        AddUI(inventory);
        CharacterInventoryManager.pInstance!.SetupUI(inventory);
        // With one leader or none there is nothing to choose; a missing inventory counts as none.
        if ((CommonInventoryData.pInstance?.GetItems(ItemCategory.WUMBLE_LEADER)?.Length ?? 0) <= 1 && inventory._LeadersBtn != null)
        {
            inventory._LeadersBtn.pState = WidgetState.DISABLED;
        }
    }
}
