using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// A tab for each party, and one for a new party.
public partial class UICharacterInventory
{
    public UIWidget? _TabContainer;
    public UIWidget? _TabTemplate;

    /// <summary>Text before the number of the shown party.</summary>
    public LocaleString _PartyText = new("Party");

    /// <summary>Text of the only tab before a titan battle, for which there is one party.</summary>
    public LocaleString _TitanPartyText = new("Titan party");

    /// <summary>Sizes of the active tab and of the others. Only their width is used.</summary>
    public Vector2 _ActivePartyTabSize;

    public Vector2 _PartyTabSize;

    private const string PARTY_TAB = "PartyTab";

    public void SetupPartyTabs(int numberOfParties)
    {
        if (_TabContainer == null || _TabTemplate == null)
        {
            return;
        }
        _TabContainer.ClearChildren();
        if (IsTitanMode)
        {
            AddTab(pManager.GetActivePartyIndex(), _TitanPartyText.GetLocalizedString());
            return;
        }
        for (int party = 1; party <= Math.Min(numberOfParties + 1, pManager._MaxPartyCount); party++)
        {
            string number = party.ToString(CultureInfo.InvariantCulture);
            AddTab(party, party == pManager.GetActivePartyIndex() ? _PartyText.GetLocalizedString() + number : party > numberOfParties ? "+" : number);
        }
    }

    /// <summary>Shows the tabs while a new party is being created.</summary>
    public void CreateNewParty()
    {
        SetupPartyTabs(pManager.GetNumberOfParties() + 1);
        DisablePartyTabs();
    }

    /// <summary>Disables all tabs except that of the shown party.</summary>
    public void DisablePartyTabs()
    {
        for (int i = 0; _TabContainer != null && i < _TabContainer.pChildWidgets.Count; i++)
        {
            UIWidget tab = _TabContainer.pChildWidgets[i];
            tab.pState = tab.pData is int party && party == pManager.GetActivePartyIndex() ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
    }

    private void AddTab(int party, string text)
    {
        UIWidget tab = _TabTemplate!.Duplicate();
        bool isShown = party == pManager.GetActivePartyIndex();
        tab.Name = PARTY_TAB;
        tab.pData = party;
        tab.Owner.IsActive = true;
        _TabContainer!.AddWidget(tab);
        tab.pSize = tab.pSize with { X = (isShown ? _ActivePartyTabSize : _PartyTabSize).X };
        tab.pText = text;
        if (isShown && tab is UIToggleButton toggle)
        {
            toggle.pChecked = true;
        }
    }
}
