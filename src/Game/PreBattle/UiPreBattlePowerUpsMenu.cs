using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The power-ups that can come along: the chosen ones, then the others, the most numerous first.</summary>
public class UiPreBattlePowerUpsMenu : UIMenu
{
    public LocaleString _BuyPowerupDBTitle = new("[REVIEW]Buy Power Up?");
    public LocaleString _BuyPowerupDBText = new("[REVIEW] Are you sure want to purchase from store?");

    private const string DIALOG = "PfUiGenericDB";
    private const string STORE = "PowerUps";
    private const string CATEGORY = "Power ups";

    /// <summary>Those that were not chosen when the list was made.</summary>
    public List<PowerUp> pPowerUps { get; private set; } = [];

    /// <summary>The row that a tap means: on itself or on its mark.</summary>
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

    /// <summary>Before its mark changes: a row that was chosen becomes the last of those, another one the first of the others.</summary>
    public void Reposition(UiPreBattlePowerUpDetails row)
    {
        bool isChecked = row._Toggle.pChecked;
        IEnumerable<int> places = pChildWidgets.OfType<UiPreBattlePowerUpDetails>().Where(other => other._Toggle.pChecked == isChecked).Select(static other => other.Transform.SiblingIndex);
        row.Transform.SiblingIndex = isChecked ? places.Max() : places.Min();
    }

    /// <summary>The player wants to buy; called by the question's button.</summary>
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
            AskForStore();
        }
    }

    private void AskForStore()
    {
        UIGenericDB? dialog = GameUtilities.DisplayGenericDB(DIALOG, _BuyPowerupDBText.GetLocalizedString(), _BuyPowerupDBTitle.GetLocalizedString(), Owner, "", nameof(GoToStore), "No");
        if (dialog != null)
        {
            PowerUpSelectionTutorialManager.Advance(nameof(GoToStore), dialog._BtnYes);
        }
    }
}
