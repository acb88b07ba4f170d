using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Items;

// A purchase, an opening or a sale without a response may have been carried out all the same. The inventory is then reloaded from
// the server, so that the player sees the result and doesn't pay twice; CommonInventoryData.Purchases.cs lists all steps. After a
// refusal it is reloaded too, because the server seems to have other units. Entries stay the same objects, because screens may refer
// to them.
public partial class CommonInventoryData
{
    private const float SECONDS_BETWEEN_RELOADS = 3f;

    /// <summary>How many reloads wait for unsaved changes. After that the server's inventory is used anyway, in case a change is never answered.</summary>
    private const int MAX_DELAYED_RELOADS = 20;

    /// <summary>Seconds after the reload in which buying the same item again counts as a retry of the unanswered purchase, not as a new one.</summary>
    private const float RETRY_WINDOW_SECONDS = 15f;

    /// <summary>The same for callers that repeat the purchase themselves, perhaps only after the player has closed other screens.</summary>
    private const float LONG_RETRY_WINDOW_SECONDS = 300f;

    private bool mIsReloadPending;
    private int mCallsBegun;
    private int mCallsEnded;

    /// <summary>Entries to which a reload has added units. The response that grants these units may arrive later.</summary>
    private readonly HashSet<int> mReloadedEntries = [];

    /// <summary>Increases whenever units are removed.</summary>
    private int mRemovedCount;

    /// <summary>Whether the inventory is about to be reloaded, for example because the last purchase, opening or sale had no response.</summary>
    public bool pIsReloadPending => mIsReloadPending;

    /// <summary>Whether no call is running that a reload would lose or count twice.</summary>
    private bool pCanReload => mCallsBegun == mCallsEnded && mPendingEntries.Count == 0 && !PaidChange.pIsRunning;

    /// <summary>Whether a message or question is open, which may be about an unanswered purchase.</summary>
    private static bool pIsDialogOpen => UI._GlobalExclusiveUI != null && UI._GlobalExclusiveUI.pIsDialog;

    /// <summary>Reloads the inventory from the server until that succeeds; <see cref="pIsReloadPending"/> is true until then.</summary>
    public void Reload()
    {
        // The wallet runs the routine, because it exists in all scenes until the player logs out.
        if (!mIsReloadPending && this == mInstance && Money.pInstance != null)
        {
            mIsReloadPending = true;
            Money.pInstance.StartRoutine(ReloadWhenConnected());
        }
    }

    private IEnumerator ReloadWhenConnected()
    {
        for (int attempt = 1; mIsReloadPending && this == mInstance; attempt++)
        {
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_RELOADS);
            bool hasSentStoredCalls = false;
            SendStored(() => hasSentStoredCalls = true);
            yield return Wait.Until(() => hasSentStoredCalls);
            yield return Wait.Until(() => pCanReload || this != mInstance);
            // If this changes before the response arrives, the response may be out of date.
            (int, int, int) version = (mCallsBegun, mAddedCount, mRemovedCount);
            bool isFinished = false;
            CommonInventoryService.GetCommonInventoryData(
                mContainerId,
                (_, serviceEvent, _, result, _) =>
                {
                    isFinished |= serviceEvent.IsFinal();
                    if (result is not CommonInventoryData loaded)
                    {
                        return;
                    }
                    if (mUpdateList.Count > 0 || (attempt <= MAX_DELAYED_RELOADS && mUnansweredSaves.Count + LoadStoredCalls().Count > 0))
                    {
                        // The server responds again, so the local changes are sent first.
                        Save();
                    }
                    else if (version == (mCallsBegun, mAddedCount, mRemovedCount) && pCanReload)
                    {
                        UpdateFrom(CreateInventory(loaded, mContainerId));
                        mIsReloadPending = false;
                        // The player can see now whether the items were opened, so opening the same ones again is a new action.
                        mUnansweredPurchases.RemoveAll(static purchase => purchase.Opened.Length > 0);
                        mUnansweredPurchases.ForEach(static purchase => purchase.IsInventoryReloaded = true);
                    }
                },
                null);
            yield return Wait.Until(() => isFinished);
        }
        Money.UpdateMoneyFromServer();
        mUnansweredPurchases.ForEach(purchase => Money.pInstance!.StartRoutine(RemoveWhenExpired(purchase)));
    }

    /// <summary>Forgets an unanswered purchase when its time for retries is over, but not while a message or question is open that may be about it.</summary>
    private IEnumerator RemoveWhenExpired(UnansweredPurchase purchase)
    {
        yield return Wait.Until(static () => !pIsDialogOpen);
        yield return Wait.UnscaledSeconds(purchase.HasLongRetryWindow ? LONG_RETRY_WINDOW_SECONDS : RETRY_WINDOW_SECONDS);
        yield return Wait.Until(static () => !pIsDialogOpen);
        // Compared by reference, because a purchase that was sent again is an equal copy with its own time.
        mUnansweredPurchases.RemoveAll(candidate => ReferenceEquals(candidate, purchase));
    }

    private void UpdateFrom(CommonInventoryData loaded)
    {
        mReloadedEntries.UnionWith(loaded.Item
            .Where(entry => entry.Quantity > (FindItemByUserInventoryID(entry.UserInventoryID)?.Quantity ?? 0))
            .Select(static entry => entry.UserInventoryID));
        var entriesById = new Dictionary<int, UserItemData>();
        foreach (UserItemData entry in mInventory.Values.SelectMany(static list => list))
        {
            entriesById[entry.UserInventoryID] = entry;
            // An entry that the server no longer has keeps this 0, also for screens that still refer to it.
            entry.Quantity = 0;
        }
        Item = Array.ConvertAll(loaded.Item, entry =>
        {
            if (!entriesById.TryGetValue(entry.UserInventoryID, out UserItemData? existing))
            {
                return entry;
            }
            (existing.Quantity, existing.Uses) = (entry.Quantity, entry.Uses);
            return existing;
        });
        mInventory = [];
        Array.ForEach(Item, AddToCategories);
    }
}
