namespace Brindlemoor.Characters;

/// <summary>Requests seals that the player has earned. If a call gets no response, its seal arrives later, but only once.</summary>
public sealed class FreeSeals() : OutboxKind<FreeSeals.Seal, CommonInventoryResponse>("FreeSeals")
{
    /// <summary>Raised when a seal has been added to the inventory.</summary>
    private static event Action<UserItemData>? Arrived;

    public static FreeSeals Kind { get; } = new();

    protected override string pFamilyURL => WebService.mContentURL;

    /// <summary>Requests a seal. The callback receives its entry, or null if it does not arrive now.</summary>
    public static void Fetch(int itemID, Action<UserItemData?> then)
    {
        Arrived += OnSealArrived;
        Kind.Add(new Seal(itemID)).SendFirst(response =>
        {
            if (response is not { Success: true })
            {
                Arrived -= OnSealArrived;
                then(null);
            }
        });

        void OnSealArrived(UserItemData seal)
        {
            if (seal.Item.ItemID == itemID)
            {
                Arrived -= OnSealArrived;
                then(seal);
            }
        }
    }

    protected override ServiceRequest CreateRequest(Seal content) =>
        CommonInventoryService.NewChangeRequest([new CommonInventoryRequest { ItemID = content.ItemID, Quantity = 1 }], CommonInventoryData.MAIN_CONTAINER);

    protected override SendTime GetSendTime(Seal content) => CommonInventoryData.pIsReady ? SendTime.NOW : SendTime.LATER;

    protected override void OnResponse(Seal content, CommonInventoryResponse response, bool isRepeated)
    {
        if (isRepeated)
        {
            // The inventory may have been loaded meanwhile and contain the seal already.
            CommonInventoryData.pInstance.AddMissingUnits(response);
            return;
        }
        foreach (CommonInventoryResponseItem entry in response.Success ? response.CommonInventoryIDs : [])
        {
            CommonInventoryData.pInstance.AddGrantedItem(entry.ItemID, entry.CommonInventoryID, 1, static (seal, _) => Arrived?.Invoke(seal));
        }
    }

    protected override void Reset()
    {
        base.Reset();
        Arrived = null;
    }

    public sealed record Seal(int ItemID);
}
