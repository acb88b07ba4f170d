using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A power-up with the number that the player has, or a place for one.</summary>
public class UiPreBattlePowerUpCard : UIWidget
{
    public UIWidget _Icon;

    /// <summary>Seen in an empty place.</summary>
    public UIWidget? _PlusIcon;

    public TextElement _Amount;

    /// <summary>The card tells how many come along, not how many there are.</summary>
    public bool _ShowPowerupLimit;

    public PowerUp? pPowerUp => pData as PowerUp;

    /// <summary>Shows a power-up, or without one an empty place.</summary>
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
            int most = GameData.pInstance!._MaxPowerUps;
            powerUp.pQuantity = Math.Min(owned, most);
            _Amount.Text = $"{powerUp.pQuantity}/{most}";
        }
        else
        {
            _Amount.Text = $"{owned}";
        }
    }

    /// <summary>The place may have got another power-up meanwhile.</summary>
    private void OnItemDataReady(int itemID, ItemData? item, object? userData)
    {
        if (this != null && item is not null && pPowerUp != null && pPowerUp._Id == itemID)
        {
            CharacterInfo.SetImage(_Icon, item.IconName);
        }
    }
}
