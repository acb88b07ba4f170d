/*
 * Switches the sell controls between idle, selling with nothing selected, and selling with a
 * selection, based only on the arguments of each UpdateSellWidgets call.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Buttons for selling cards.
public partial class UICharacterInventory
{
    public UIWidget? _SellBtn;
    public UIWidget? _CancelSellBtn;

    /// <summary>Asks the player to select cards.</summary>
    public UIWidget? _SellTitleWidget;

    public UIWidget? _SellCostWidget;
    public UIWidget? _SellCountWidget;
    public LocaleString _SellCountText = new("Sell {0} Heroes");
    public LocaleString _SellOneText = new("Sell 1 Hero");

    public void UpdateSellWidgets(bool inSelling, int inSelectedCount, int inTotalCost)
    {
        bool hasChoice = inSelling && inSelectedCount > 0;
        if (_SellBtn != null)
        {
            // Disabled only while selling with 0 cards selected; outside selling it stays
            // clickable so that selling can be started.
            _SellBtn.pState = inSelling && !hasChoice ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        }
        SetVisible(_CancelSellBtn, inSelling);
        SetVisible(_SellTitleWidget, inSelling && !hasChoice);
        SetVisible(_SellCostWidget, hasChoice);
        SetVisible(_SellCountWidget, hasChoice);
        SetText(_SellCostWidget, GameUtilities.FormatNumber(inTotalCost));
        // With 3 cards this gives "Sell 3 Heroes" from the default text. The text for 1 has no
        // placeholder, so Format ignores the count.
        SetText(
            _SellCountWidget,
            string.Format(CultureInfo.CurrentCulture, (inSelectedCount == 1 ? _SellOneText : _SellCountText).GetLocalizedString(), inSelectedCount));
    }

    public void SetSellButtonVisibility(bool inStatus) => SetVisible(_SellBtn, inStatus);
}
