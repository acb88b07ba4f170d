namespace Brindlemoor.Characters;

// Callbacks for the player's actions on the screen.
public partial class UICharacterInventory
{
    /// <summary>Called when a member of the party was clicked.</summary>
    public Action<UserItemData>? OnItemSelected { get; set; }

    /// <summary>Called with the name of an empty party slot that was clicked.</summary>
    public Action<string>? OnCardSelected { get; set; }

    /// <summary>Called with the name of the chosen sort order.</summary>
    public Action<string>? OnHandleSortingSelected { get; set; }

    public Action? OnHandleEditPartyClicked { get; set; }

    /// <summary>Called with the number of a party whose tab was clicked. The number after the last one stands for a new party.</summary>
    public Action<int>? OnHandlePartySelect { get; set; }

    public Action? OnHandleSavePartyClicked { get; set; }

    public Action? OnHandleSaveLeaderParty { get; set; }

    public Action? OnHandleViewLeadersClicked { get; set; }

    public Action? OnHandleSellClicked { get; set; }

    public Action? OnHandleSellCanceled { get; set; }
}
