using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A row in the list of power-ups. A tap selects or deselects the power-up.</summary>
public class UiPreBattlePowerUpDetails : UIWidget
{
    public UiPreBattlePowerUpCard _PowerUp;
    public TextElement _Name;
    public TextElement _Description;

    /// <summary>Shows whether the power-up is selected.</summary>
    public UIToggleButton _Toggle;

    public UIButton _GoToStore;

    public void SetDetails()
    {
        var powerUp = (PowerUp)pData!;
        _PowerUp.SetDetails(powerUp);
        _Name.Text = powerUp._Name;
        _Description.Text = powerUp._DescriptionText.GetLocalizedString();
        // A power-up that the player doesn't own can only be bought.
        _Toggle.pVisible = powerUp.pQuantity > 0;
    }
}
