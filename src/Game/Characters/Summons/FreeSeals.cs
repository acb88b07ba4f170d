namespace Brindlemoor.Characters;

/// <summary>Seals that the player has earned. One whose call got no answer comes later, and comes once.</summary>
public sealed class FreeSeals() : OutboxKind<FreeSeals.Seal, CommonInventoryResponse>("FreeSeals")
{
    /// <summary>A seal has come to the player's others.</summary>
    private static event Action<UserItemData>? Arrived;

    public static FreeSeals Kind { get; } = new();

    protected override string pFamilyURL => WebService.mContentURL;

    /// <summary>Fetches a seal. The callback gets its entry, or none when it does not come now.</summary>
    public static void Fetch(int itemID, Action<UserItemData?> then)
    {
        Arrived += Take;
        Kind.Add(new Seal(itemID)).Ask(answer =>
        {
            if (answer is not { Success: true })
            {
                Arrived -= Take;
                then(null);
            }
        });

        void Take(UserItemData seal)
        {
            if (seal.Item.ItemID == itemID)
            {
                Arrived -= Take;
                then(seal);
            }
        }
    }

    protected override ServiceRequest Write(Seal content) =>
        CommonInventoryService.NewChange([new CommonInventoryRequest { ItemID = content.ItemID, Quantity = 1 }], CommonInventoryData.MAIN_CONTAINER);

    protected override Turn GetTurn(Seal content) => CommonInventoryData.pIsReady ? Turn.NOW : Turn.LATER;

    protected override void OnAnswered(Seal content, CommonInventoryResponse answer, bool isRepeated)
    {
        if (isRepeated)
        {
            // What was read of the inventory since may have the seal in it.
            CommonInventoryData.pInstance.Recount(answer);
            return;
        }
        foreach (CommonInventoryResponseItem entry in answer.Success ? answer.CommonInventoryIDs : [])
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
