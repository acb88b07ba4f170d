using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>A row of the list of power-ups. A tap on it takes the power-up along, or leaves it at home.</summary>
public class UiPreBattlePowerUpDetails : UIWidget
{
    public UiPreBattlePowerUpCard _PowerUp;
    public TextElement _Name;
    public TextElement _Description;

    /// <summary>Tells whether the power-up was chosen.</summary>
    public UIToggleButton _Toggle;

    public UIButton _GoToStore;

    public void SetDetails()
    {
        var powerUp = (PowerUp)pData!;
        _PowerUp.SetDetails(powerUp);
        _Name.Text = powerUp._Name;
        _Description.Text = powerUp._DescriptionText.GetLocalizedString();
        // What the player doesn't have can only be bought.
        _Toggle.pVisible = powerUp.pQuantity > 0;
    }
}
