using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A slot for a power-up, with the number that the player owns.</summary>
public class UiPreBattlePowerUpCard : UIWidget
{
    public UIWidget _Icon;

    /// <summary>Shown if the slot is empty.</summary>
    public UIWidget? _PlusIcon;

    public TextElement _Amount;

    /// <summary>Whether the card shows how many units can be used in a battle, instead of how many the player owns.</summary>
    public bool _ShowPowerupLimit;

    public PowerUp? pPowerUp => pData as PowerUp;

    /// <summary>Shows a power-up, or an empty slot if null.</summary>
    public void SetDetails(PowerUp? powerUp)
    {
        pData = powerUp;
        SetDetails();
    }

    public void SetDetails()
    {
        PowerUp? powerUp = pPowerUp;
        bool isFilled = powerUp != null;
        _Icon.pVisible = isFilled;
        _Amount.Owner.IsActive = isFilled;
        SetVisible(_PlusIcon, !isFilled);
        if (powerUp == null)
        {
            return;
        }
        ItemData.Load(powerUp._Id, OnItemDataReady);
        int owned = CommonInventoryData.pInstance.GetQuantity(powerUp._Id);
        if (_ShowPowerupLimit)
        {
            int limit = GameData.pInstance!._MaxPowerUps;
            powerUp.pQuantity = Math.Min(owned, limit);
            _Amount.Text = $"{powerUp.pQuantity}/{limit}";
        }
        else
        {
            _Amount.Text = $"{owned}";
        }
    }

    /// <summary>Sets the icon, unless the slot has been given another power-up meanwhile.</summary>
    private void OnItemDataReady(int itemID, ItemData? item, object? userData)
    {
        if (this != null && item is not null && pPowerUp != null && pPowerUp._Id == itemID)
        {
            CharacterInfo.SetImage(_Icon, item.IconName);
        }
    }
}
