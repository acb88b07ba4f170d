using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The bar with the power-ups that the player took along.</summary>
public partial class UiPowerUp : UI
{
    public event Action? ConfirmClicked;

    public event Action? CancelClicked;
}
