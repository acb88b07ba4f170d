using System.Linq;

namespace Veltrix.Items;

// The calls go out one after the other: first what can be taken back, last what can't.
public partial class PaidChange
{
    private const int ATTEMPTS = 3;

    private int mAttempts;

    /// <summary>No answer came; another occasion sends the call again.</summary>
    private bool mIsWaiting;

    /// <summary>Has the new attributes already. What it got since then is newer still.</summary>
    private UserItemData? mChangedEntry;

    private IReadOnlyList<UsedUnits> mUsedUp = [];

    /// <summary>What gems have bought in this game.</summary>
    private CommonInventoryResponse? mBought;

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
        mNote.Entry = entry.UserInventoryID;
        if (mNote.Attributes.Count > 0)
        {
            PairData? pairs = entry.UserItemAttributes;
            mNote.Before = mNote.Attributes.Keys.ToDictionary(static key => key, key => pairs?.FindByKey(key)?.PairValue);
            Add(CommonInventoryService.NewAttributes(mNote.Entry, GetChangedAttributes(entry)));
        }
        if (price.Coins > 0)
        {
            Add(CurrencyService.NewChange(-price.Coins));
        }
        if (price.GemItem > 0)
        {
            Add(CommonInventoryService.NewPurchase(WebService.pUserToken, [price.GemItem], ItemPurchaseType.CashCurrency, CommonInventoryData.MAIN_CONTAINER, price.Store));
        }
        mUsedUp = price.UsedUp;
        mNote.Left = price.UsedUp.ToDictionary(static used => used.Entry.UserInventoryID, static used => used.Entry.Quantity - used.Quantity);
        List<CommonInventoryRequest> used =
            [.. price.UsedUp.Select(static used => new CommonInventoryRequest { ItemID = used.Entry.Item.ItemID, CommonInventoryID = used.Entry.UserInventoryID, Quantity = -used.Quantity })];
        if (price.GemItem > 0)
        {
            // It goes together with the rest. Where that is refused, it stays and pays for the next try.
            used.Add(new CommonInventoryRequest { ItemID = price.GemItem, Quantity = -1 });
        }
        if (used.Count > 0)
        {
            Add(CommonInventoryService.NewChange([.. used], CommonInventoryData.MAIN_CONTAINER));
        }
        SendNext();
    }

    private void Add(ServiceRequest request) => mNote.Calls.Add(KeptCall.Of(request));

    private void GoOn()
    {
        if (mIsWaiting)
        {
            mIsWaiting = false;
            SendNext();
        }
    }

    private void SendNext()
    {
        if (mNote.Calls.Count == 0)
        {
            End(!mNote.IsGivenUp);
            return;
        }
        mNote.Write(mUser);
        mAttempts = 0;
        Send(mNote.Calls[0]);
    }

    private void Send(KeptCall call)
    {
        mAttempts++;
        if (call.Method != CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE)
        {
            Send(call, turn: null);
            return;
        }
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        // The call replaces all attributes, and others may have changed since it was made.
        inventory.TakeTurn(mNote.Entry, () =>
        {
            if (this == mRunning)
            {
                Send(Find(mNote.Entry) is { } entry ? KeptCall.Of(CommonInventoryService.NewAttributes(mNote.Entry, GetChangedAttributes(entry))) : call, inventory);
            }
            else
            {
                inventory.EndTurn(mNote.Entry);
            }
        });
    }

    /// <param name="turn">Where others wait until this call is answered.</param>
    private void Send(KeptCall call, CommonInventoryData? turn)
    {
        ServiceRequest request = call.ToRequest(WebService.mContentURL);
        // A server in trouble may recover, and may have done already what it can't answer now. Only a clear refusal is one.
        request.pIsRepeated = true;
        float begun = Runtime.Current.Time.SinceStart;
        request._EventDelegate = OnAnswer;
        switch (call.Method)
        {
            case CurrencyService.SET_GAME_CURRENCY:
                Money.SendKept(request, mNote.IsGivenUp ? mNote.Coins : -mNote.Coins, OnAnswer);
                break;
            case CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE:
                ServiceCall<bool?>.Create(request).DoSet();
                break;
            default:
                ServiceCall<CommonInventoryResponse>.Create(request).DoSet();
                break;
        }

        void OnAnswer(string type, ServiceEvent serviceEvent, float progress, object? result, object? userData)
        {
            if (!serviceEvent.IsFinal())
            {
                return;
            }
            turn?.EndTurn(mNote.Entry);
            if (this != mRunning)
            {
                return;
            }
            if (serviceEvent == ServiceEvent.COMPLETE && result is int or true or CommonInventoryResponse { Success: true })
            {
                mNote.Calls.RemoveAt(0);
                Apply(call.Method, result as CommonInventoryResponse);
                SendNext();
            }
            else if (request.pIsRefused || result is false or CommonInventoryResponse)
            {
                OnRefused(call);
            }
            else if (mAttempts < ATTEMPTS && Runtime.Current.Time.SinceStart - begun < ServiceRequest.LONGEST_TRY)
            {
                Send(call);
            }
            else
            {
                Rest();
            }
        }
    }

    /// <summary>Lets the player go on, and tries again later.</summary>
    private void Rest()
    {
        mIsWaiting = mIsLate = true;
        Tell(success: false);
    }

    /// <summary>Counts here what the services have done. After a restart it may be counted already.</summary>
    private void Apply(string method, CommonInventoryResponse? answer)
    {
        if (answer?.UserGameCurrency is { } wallet)
        {
            Money.SetMoney(wallet);
        }
        if (method == CommonInventoryService.PURCHASE_ITEMS)
        {
            mBought = answer;
        }
        else if (method == CommonInventoryService.SET_COMMON_INVENTORY)
        {
            TakeUsed();
        }
        else if (method == CommonInventoryService.SET_COMMON_INVENTORY_ATTRIBUTE && Find(mNote.Entry) is { } entry)
        {
            GetChangedAttributes(entry);
        }
    }

    private void TakeUsed()
    {
        if (CommonInventoryData.pInstance.FindItem(mNote.GemItem) is { } bought)
        {
            // An earlier game had paid for it.
            CommonInventoryData.pInstance.RemoveItem(bought, 1);
        }
        foreach ((int id, int left) in mNote.Left)
        {
            if (Find(id) is { } held)
            {
                // There may be more by now. Only an entry that was loaded anew may have been counted already.
                int taken = mUsedUp.FirstOrDefault(used => used.Entry == held)?.Quantity ?? held.Quantity - left;
                if (taken > 0)
                {
                    CommonInventoryData.pInstance.RemoveItem(held, taken);
                }
            }
        }
    }

    private PairData GetChangedAttributes(UserItemData entry) => entry == mChangedEntry ? entry.UserItemAttributes! : SetAttributes(entry);

    /// <summary>Writes the new values, or those from before when the change is given up.</summary>
    private PairData SetAttributes(UserItemData entry)
    {
        mChangedEntry = entry;
        PairData pairs = entry.UserItemAttributes ??= new PairData();
        if (pairs.pPairList is null)
        {
            pairs.Init();
        }
        foreach ((string key, string value) in mNote.Attributes)
        {
            if (!mNote.IsGivenUp)
            {
                pairs.SetValue(key, value);
            }
            else if (mNote.Before[key] is { } before)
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

    private void OnRefused(KeptCall refused)
    {
        VlxDebug.LogError($"{refused.Method} was refused for entry {mNote.Entry}.");
        if (mNote.IsGivenUp)
        {
            mNote.Calls.RemoveAt(0);
            SendNext();
            return;
        }
        bool isPaid = mNote.Coins > 0 && !mNote.Calls.Exists(static call => call.Method == CurrencyService.SET_GAME_CURRENCY);
        mNote.Calls.Clear();
        mNote.IsGivenUp = true;
        if (Find(mNote.Entry) is { } entry && mNote.Attributes.Count > 0)
        {
            // Whatever else was saved of the entry meanwhile has brought the new values along.
            Add(CommonInventoryService.NewAttributes(mNote.Entry, SetAttributes(entry)));
        }
        if (isPaid)
        {
            Add(CurrencyService.NewChange(mNote.Coins));
        }
        SendNext();
    }

    private void End(bool success)
    {
        mRunning = null;
        Note.Remove(mUser);
        if (!mNote.IsGivenUp)
        {
            Tell(success);
            return;
        }
        // Who is refused may have something that the services don't know of.
        CommonInventoryData inventory = CommonInventoryData.pInstance;
        inventory.ReadAgain();
        if (mBought?.CommonInventoryIDs is [var bought, ..])
        {
            inventory.AddGrantedItem(bought.ItemID, bought.CommonInventoryID, 1, (_, _) => Tell(success));
        }
        else
        {
            Tell(success);
        }
    }

    private void Tell(bool success)
    {
        Action<bool>? callback = mCallback;
        mCallback = null;
        if (success)
        {
            mOnMade?.Invoke();
        }
        callback?.Invoke(success);
        if (mIsLate && this != mRunning)
        {
            OnEndedLate?.Invoke(success);
        }
    }
}
