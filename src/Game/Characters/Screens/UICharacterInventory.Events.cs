namespace Brindlemoor.Characters;

// What the player does on the screen.
public partial class UICharacterInventory
{
    /// <summary>A member of the party was clicked.</summary>
    public Action<UserItemData>? OnItemSelected { get; set; }

    /// <summary>An empty place of the party was clicked; told by its name.</summary>
    public Action<string>? OnCardSelected { get; set; }

    /// <summary>A way to sort was chosen, by its name.</summary>
    public Action<string>? OnHandleSortingSelected { get; set; }

    public Action? OnHandleEditPartyClicked { get; set; }

    /// <summary>The tab of a party was clicked, or with the number behind the last one that of a new party.</summary>
    public Action<int>? OnHandlePartySelect { get; set; }

    public Action? OnHandleSavePartyClicked { get; set; }

    public Action? OnHandleSaveLeaderParty { get; set; }

    public Action? OnHandleViewLeadersClicked { get; set; }

    public Action? OnHandleSellClicked { get; set; }

    public Action? OnHandleSellCanceled { get; set; }
}
