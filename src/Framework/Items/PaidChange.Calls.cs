using System.Linq;

namespace Veltrix.Items;

// The calls are sent one after the other: first those that can be undone, last those that can't.
public partial class PaidChange
{
    private const int MAX_ATTEMPTS = 3;

    private int mAttempts;

    /// <summary>Whether the current call got no response and waits to be sent again.</summary>
    private bool mIsWaiting;

    /// <summary>The entry that already has the new attributes. They are not set again, because they may have changed since.</summary>
    private UserItemData? mChangedEntry;

    private IReadOnlyList<UsedUnits> mUsedUnits = [];

    /// <summary>The response to the purchase with gems, if it was made in this session.</summary>
    private CommonInventoryResponse? mPurchaseResponse;

    private static UserItemData? Find(int entry) => CommonInventoryData.pInstance.FindItemByUserInventoryID(entry);

    private void Start(UserItemData entry, Price price, bool isPossible)
    {
        if (this != mRunning)
        {
            return;
        }
        if (!isPossible)
        {
            End(success: false);
            return;
        }
        mStoredChange.Entry = entry.UserInventoryID;
        if (mStoredChange.Attributes.Count > 0)
        {
            PairData? pairs = entry.UserItemAttributes;
            mStoredChange.Before = mStoredChange.Attributes.Keys.ToDictionary(static key => key, key => pairs?.FindByKey(key)?.PairValue);
            Add(CommonInventoryService.NewAttributesRequest(mStoredChange.Entry, GetChangedAttributes(entry)));
        }
        if (price.Coins > 0)
        {
            Add(CurrencyService.NewChangeRequest(-price.Coins));
        }
        if (price.GemItem > 0)
        {
            Add(CommonInventoryService.NewPurchaseRequest(
                WebService.pUserToken, [price.GemItem], ItemPurchaseType.CashCurrency, CommonInventoryData.MAIN_CONTAINER, price.Store));
        }
        mUsedUnits = price.UsedUp;
        mStoredChange.Left = price.UsedUp.ToDictionary(static used => used.Entry.UserInventoryID, static used => used.Entry.Quantity - used.Quantity);
        List<CommonInventoryRequest> used =
            [.. price.UsedUp.Select(static used => new CommonInventoryRequest
            {
                ItemID = used.Entry.Item.ItemID,
                CommonInventoryID = used.Entry.UserInventoryID,
                Quantity = -used.Quantity,
            })];
        if (price.GemItem > 0)
        {
            // It is used up together with the other items. If that is refused, it stays in the inventory and pays for the next try.
            used.Add(new CommonInventoryRequest { ItemID = price.GemItem, Quantity = -1 });
        }
        if (used.Count > 0)
        {
            Add(CommonInventoryService.NewChangeRequest([.. used], CommonInventoryData.MAIN_CONTAINER));
        }
        SendNext();
    }

    private void Add(ServiceRequest request) => mStoredChange.Calls.Add(StoredCall.From(request));

    private void ContinueIfWaiting()
    {
        if (mIsWaiting)
        {
            mIsWaiting = false;
            SendNext();
        }
    }

    private void SendNext()
    {
        if (mStoredChange.Calls.Count == 0)
        {
            End(!mStoredChange.IsGivenUp);
            return;
        }
        mStoredChange.Write(mUser);
        mAttempts = 0;
        Send(mStoredChange.Calls[0]);
    }

    private void Send(StoredCall call)
    {
        mAttempts++;
        if (call.Method != CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE)
        {
            Send(call, callQueue: null);
            return;
        }
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        // The call replaces all attributes, and others may have changed since it was created.
        inventory.SendInOrder(mStoredChange.Entry, () =>
        {
            if (this == mRunning)
            {
                StoredCall currentCall = Find(mStoredChange.Entry) is { } entry
                    ? StoredCall.From(CommonInventoryService.NewAttributesRequest(mStoredChange.Entry, GetChangedAttributes(entry)))
                    : call;
                Send(currentCall, inventory);
            }
            else
            {
                inventory.SendNextInOrder(mStoredChange.Entry);
            }
        });
    }

    /// <param name="callQueue">
    /// The inventory in which other calls for the entry's attributes wait for this one; null if the call doesn't change attributes.
    /// </param>
    private void Send(StoredCall call, CommonInventoryData? callQueue)
    {
        ServiceRequest request = call.ToRequest(WebService.mContentURL);
        // A failing server may recover, and may already have done what it can't confirm now. Only a clear refusal ends the change.
        request.pIsRepeated = true;
        float startTime = Runtime.Current.Time.RealSecondsSinceStart;
        request._EventDelegate = OnResponse;
        switch (call.Method)
        {
            case CurrencyService.SET_GAME_CURRENCY:
                Money.SendStored(request, mStoredChange.IsGivenUp ? mStoredChange.Coins : -mStoredChange.Coins, OnResponse);
                break;
            case CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE:
                ServiceCall<bool?>.Create(request).DoSet();
                break;
            default:
                ServiceCall<CommonInventoryResponse>.Create(request).DoSet();
                break;
        }

        void OnResponse(string type, ServiceEvent serviceEvent, float progress, object? result, object? userData)
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            callQueue?.SendNextInOrder(mStoredChange.Entry);
            if (this != mRunning)
            {
                return;
            }
            if (serviceEvent == ServiceEvent.COMPLETE && result is int or true or CommonInventoryResponse { Success: true })
            {
                mStoredChange.Calls.RemoveAt(0);
                Apply(call.Method, result as CommonInventoryResponse);
                SendNext();
            }
            else if (request.pIsRefused || result is false or CommonInventoryResponse)
            {
                OnRefused(call);
            }
            else if (mAttempts < MAX_ATTEMPTS && Runtime.Current.Time.RealSecondsSinceStart - startTime < ServiceRequest.NO_RETRY_AFTER_SECONDS)
            {
                Send(call);
            }
            else
            {
                Pause();
            }
        }
    }

    /// <summary>Pauses the change and lets the player go on. <see cref="Begin"/> and <see cref="Resume"/> continue it.</summary>
    private void Pause()
    {
        mIsWaiting = mIsDelayed = true;
        InvokeCallbacks(success: false);
    }

    /// <summary>Applies a completed call to the wallet and inventory. After a restart they may include it already.</summary>
    private void Apply(string method, CommonInventoryResponse? response)
    {
        if (response?.UserGameCurrency is { } wallet)
        {
            Money.SetMoney(wallet);
        }
        if (method == CommonInventoryService.PURCHASE_ITEMS)
        {
            mPurchaseResponse = response;
        }
        else if (method == CommonInventoryService.SET_COMMON_INVENTORY)
        {
            RemoveUsedUnits();
        }
        else if (method == CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE && Find(mStoredChange.Entry) is { } entry)
        {
            GetChangedAttributes(entry);
        }
    }

    private void RemoveUsedUnits()
    {
        if (CommonInventoryData.pInstance.FindItem(mStoredChange.GemItem) is { } bought)
        {
            // The loaded inventory has it only if it was bought in an earlier session.
            CommonInventoryData.pInstance.RemoveItem(bought, 1);
        }
        foreach ((int id, int remaining) in mStoredChange.Left)
        {
            if (Find(id) is { } entry)
            {
                // In this session the entry may have got more units since, so the used ones are subtracted. A newly loaded entry may
                // lack them already, so it only drops to the remaining units.
                int usedCount = mUsedUnits.FirstOrDefault(used => used.Entry == entry)?.Quantity ?? entry.Quantity - remaining;
                if (usedCount > 0)
                {
                    CommonInventoryData.pInstance.RemoveItem(entry, usedCount);
                }
            }
        }
    }

    private PairData GetChangedAttributes(UserItemData entry) => entry == mChangedEntry ? entry.UserItemAttributes! : SetAttributes(entry);

    /// <summary>Sets the new values, or the previous ones if the change was given up.</summary>
    private PairData SetAttributes(UserItemData entry)
    {
        mChangedEntry = entry;
        PairData pairs = entry.UserItemAttributes ??= new PairData();
        if (pairs.pPairList is null)
        {
            pairs.Init();
        }
        foreach ((string key, string value) in mStoredChange.Attributes)
        {
            if (!mStoredChange.IsGivenUp)
            {
                pairs.SetValue(key, value);
            }
            else if (mStoredChange.Before[key] is { } before)
            {
                pairs.SetValue(key, before);
            }
            else
            {
                pairs.RemoveByKey(key);
            }
        }
        pairs.PrepareArray();
        return pairs;
    }

    private void OnRefused(StoredCall refused)
    {
        VlxDebug.LogError($"The server has refused {refused.Method} for the inventory entry {mStoredChange.Entry}.");
        if (mStoredChange.IsGivenUp)
        {
            mStoredChange.Calls.RemoveAt(0);
            SendNext();
            return;
        }
        bool isPaid = mStoredChange.Coins > 0 && !mStoredChange.Calls.Exists(static call => call.Method == CurrencyService.SET_GAME_CURRENCY);
        mStoredChange.Calls.Clear();
        mStoredChange.IsGivenUp = true;
        if (Find(mStoredChange.Entry) is { } entry && mStoredChange.Attributes.Count > 0)
        {
            // Other calls for the entry may have saved the new values meanwhile.
            Add(CommonInventoryService.NewAttributesRequest(mStoredChange.Entry, SetAttributes(entry)));
        }
        if (isPaid)
        {
            Add(CurrencyService.NewChangeRequest(mStoredChange.Coins));
        }
        SendNext();
    }

    private void End(bool success)
    {
        mRunning = null;
        if (success && mStoredChange.Note.Length > 0)
        {
            if (OnMade is null)
            {
                // Between two scenes there is no handler. The next scene reads the stored change and raises the event.
                mStoredChange.Write(mUser);
                InvokeCallbacks(success);
                return;
            }
            // The stored change is removed afterwards, so that a kill in between can't lose the event.
            OnMade(mStoredChange.Note);
        }
        StoredChange.Remove(mUser);
        if (!mStoredChange.IsGivenUp)
        {
            InvokeCallbacks(success);
            return;
        }
        // After a refusal the local inventory may differ from the server's.
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        inventory.Reload();
        if (mPurchaseResponse?.CommonInventoryIDs is [var bought, ..])
        {
            inventory.AddGrantedItem(bought.ItemID, bought.CommonInventoryID, 1, (_, _) => InvokeCallbacks(success));
        }
        else
        {
            InvokeCallbacks(success);
        }
    }

    private void InvokeCallbacks(bool success)
    {
        Action<bool>? callback = mCallback;
        mCallback = null;
        callback?.Invoke(success);
        if (mIsDelayed && this != mRunning)
        {
            OnDelayedEnd?.Invoke(success);
        }
    }
}
