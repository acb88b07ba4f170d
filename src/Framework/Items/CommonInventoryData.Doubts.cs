using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Items;

// A purchase, an opening or a sale that ended without an answer may have been carried out all the same. What the server holds is
// read again then, so that the player sees it and doesn't pay twice. Entries stay the same objects: screens may hold them.
public partial class CommonInventoryData
{
    private const float SECONDS_BETWEEN_READINGS = 3f;

    /// <summary>So often a reading waits for savings; one that the services never answer must not keep the player in doubt.</summary>
    private const int MOST_ROUNDS = 20;

    /// <summary>So long after a reading, and after the message, whoever buys the same may be trying again. Later it is another purchase.</summary>
    private const float SECONDS_TO_TRY_AGAIN = 15f;

    /// <summary>The same in a shop, which tells what came of the first one.</summary>
    private const float SECONDS_TO_TRY_AGAIN_IN_SHOP = 300f;

    private bool mIsInDoubt;
    private int mCallsBegun;
    private int mCallsEnded;

    /// <summary>It isn't known whether the last purchase, opening or sale was carried out.</summary>
    public bool pIsInDoubt => mIsInDoubt;

    /// <summary>Nothing is on its way here or to the server that would count twice, or be lost, by a reading.</summary>
    private bool pIsSettled => mCallsBegun == mCallsEnded && mExpected.Count == 0 && !PaidChange.pIsRunning;

    /// <summary>Reads what the server holds, as often as it takes; <see cref="pIsInDoubt"/> until then.</summary>
    public void ReadAgain()
    {
        // The wallet stays in all scenes until the player signs out.
        if (!mIsInDoubt && this == mInstance && Money.pInstance != null)
        {
            mIsInDoubt = true;
            Money.pInstance.StartRoutine(ReadWhenConnected());
        }
    }

    private IEnumerator ReadWhenConnected()
    {
        for (int round = 1; mIsInDoubt && this == mInstance; round++)
        {
            yield return Wait.UnscaledSeconds(SECONDS_BETWEEN_READINGS);
            bool isTold = false;
            SendKept(() => isTold = true);
            yield return Wait.Until(() => isTold);
            yield return Wait.Until(() => pIsSettled || this != mInstance);
            int begun = mCallsBegun;
            bool isOver = false;
            CommonInventoryService.GetCommonInventoryData(
                mContainerId,
                (_, serviceEvent, _, result, _) =>
                {
                    isOver |= serviceEvent.IsFinal();
                    if (result is not CommonInventoryData held)
                    {
                        return;
                    }
                    if (mUpdateList.Count > 0 || (round <= MOST_ROUNDS && mUnanswered.Count + ReadKept().Count > 0))
                    {
                        // The server answers again, and hears first what has changed here.
                        Save();
                    }
                    else if (begun == mCallsBegun && pIsSettled)
                    {
                        TakeOver(Open(held, mContainerId));
                        mIsInDoubt = false;
                        // What came of it is known: whoever opens the same again means another one.
                        mUnansweredPurchases.RemoveAll(static purchase => purchase.Opened.Length > 0);
                        mUnansweredPurchases.ForEach(static purchase => purchase.IsRead = true);
                    }
                },
                null);
            yield return Wait.Until(() => isOver);
        }
        Money.UpdateMoneyFromServer();
        mUnansweredPurchases.ForEach(purchase => Money.pInstance!.StartRoutine(Forget(purchase)));
    }

    /// <summary>Ends the time in which the same purchase is a new try, but never while the player reads that there was no answer, or is asked about that try.</summary>
    private IEnumerator Forget(UnansweredPurchase purchase)
    {
        yield return Wait.Until(static () => UI._GlobalExclusiveUI is not UIGenericDB);
        yield return Wait.UnscaledSeconds(purchase.IsToldLater ? SECONDS_TO_TRY_AGAIN_IN_SHOP : SECONDS_TO_TRY_AGAIN);
        yield return Wait.Until(static () => UI._GlobalExclusiveUI is not UIGenericDB);
        // One that was sent again and lost again is a copy, with a time of its own.
        mUnansweredPurchases.RemoveAll(other => ReferenceEquals(other, purchase));
    }

    private void TakeOver(CommonInventoryData loaded)
    {
        var known = new Dictionary<int, UserItemData>();
        foreach (UserItemData entry in mInventory.Values.SelectMany(static list => list))
        {
            known[entry.UserInventoryID] = entry;
            // What the server has no longer is gone for those who hold it, too.
            entry.Quantity = 0;
        }
        Item = Array.ConvertAll(loaded.Item, entry =>
        {
            if (!known.TryGetValue(entry.UserInventoryID, out UserItemData? same))
            {
                return entry;
            }
            (same.Quantity, same.Uses) = (entry.Quantity, entry.Uses);
            return same;
        });
        mInventory = [];
        Array.ForEach(Item, File);
    }
}
