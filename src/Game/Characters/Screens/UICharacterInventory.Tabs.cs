using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// A tab for each party, and one for the next.
public partial class UICharacterInventory
{
    public UIWidget? _TabContainer;
    public UIWidget? _TabTemplate;

    /// <summary>Stands before the number of the party that is shown.</summary>
    public LocaleString _PartyText = new("Party");

    /// <summary>The one tab when a titan comes next, against which there is only one party.</summary>
    public LocaleString _TitanPartyText = new("Titan party");

    /// <summary>Only the width counts, also of the other tabs.</summary>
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
        if (IsTitanNext)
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

    /// <summary>Shows the empty party that is being put together.</summary>
    public void CreateNewParty()
    {
        SetupPartyTabs(pManager.GetNumberOfParties() + 1);
        DisablePartyTabs();
    }

    /// <summary>Only the tab of the party that is shown can be pressed.</summary>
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
