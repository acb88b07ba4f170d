using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>Lists the power-ups: the selected ones, then the others, the most numerous first.</summary>
public class UiPreBattlePowerUpsMenu : UIMenu
{
    public LocaleString _BuyPowerupDBTitle = new("[REVIEW]Buy Power Up?");
    public LocaleString _BuyPowerupDBText = new("[REVIEW] Are you sure want to purchase from store?");

    private const string DIALOG = "PfUiGenericDB";
    private const string STORE = "PowerUps";
    private const string CATEGORY = "Power ups";

    /// <summary>The power-ups that were not selected when the list was filled.</summary>
    public List<PowerUp> pPowerUps { get; private set; } = [];

    /// <summary>Returns the row for a tapped widget, which is the row itself or its toggle; null for other widgets.</summary>
    public static UiPreBattlePowerUpDetails? FindRow(UIWidget widget) =>
        widget is UIToggleButton ? widget.pParentWidget as UiPreBattlePowerUpDetails : widget as UiPreBattlePowerUpDetails;

    public void SetMenu(PowerUp[] selected)
    {
        ClearChildren();
        PowerUp[] all = GameData.pInstance!.GetPowerup(free: false);
        foreach (PowerUp powerUp in all.Where(selected.Contains))
        {
            SetWidget(powerUp)._Toggle.pChecked = true;
        }
        pPowerUps = [.. all.Except(selected).OrderByDescending(static powerUp => powerUp.pQuantity)];
        pPowerUps.ForEach(powerUp => SetWidget(powerUp));
    }

    public UiPreBattlePowerUpDetails SetWidget(PowerUp powerUp)
    {
        var row = (UiPreBattlePowerUpDetails)AddWidget(powerUp._Name)!;
        row.pData = powerUp;
        row.SetDetails();
        return row;
    }

    /// <summary>Moves a row whose toggle is about to change: a selected row to the end of the selected ones, another row to the start of the others.</summary>
    public void Reposition(UiPreBattlePowerUpDetails row)
    {
        bool isChecked = row._Toggle.pChecked;
        IEnumerable<int> siblingIndices = pChildWidgets.OfType<UiPreBattlePowerUpDetails>()
            .Where(other => other._Toggle.pChecked == isChecked)
            .Select(static other => other.Transform.SiblingIndex);
        row.Transform.SiblingIndex = isChecked ? siblingIndices.Max() : siblingIndices.Min();
    }

    /// <summary>Opens the store. Called by the button of the dialog.</summary>
    public void GoToStore() => StateManager.pInstance!.SetState(HubState.STORE, STORE, CATEGORY);

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        UiPreBattlePowerUpDetails? row = FindRow(widget);
        UIWidget? parent = widget.pParentWidget;
        if (row != null)
        {
            if (row.pData is PowerUp { pQuantity: 0 })
            {
                row._Toggle.pChecked = false;
            }
        }
        else if (parent != null && parent.pData is PowerUp)
        {
            AskToOpenStore();
        }
    }

    private void AskToOpenStore()
    {
        UIGenericDB? dialog = GameUtilities.DisplayGenericDB(
            DIALOG, _BuyPowerupDBText.GetLocalizedString(), _BuyPowerupDBTitle.GetLocalizedString(), Owner, "", nameof(GoToStore), GameUtilities.JUST_CLOSE);
        if (dialog != null)
        {
            PowerUpSelectionTutorialManager.Advance(nameof(GoToStore), dialog._BtnYes);
        }
    }
}
