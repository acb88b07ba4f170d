using System.Linq;
using System.Xml.Serialization;

namespace Veltrix.Accounts;

// Sending a group. An answer confirms only the values that its call carried, and a value is not sent while an older one of
// its key is under way, since calls may overtake each other. What failed goes out again after the next call that succeeds,
// or some seconds later.
public partial class PairData
{
    /// <summary>Told how each sending of this group ended.</summary>
    [XmlIgnore]
    public Action<bool>? OnSave;

    /// <summary>The keys whose values the server has not confirmed, with the number of their last change.</summary>
    private readonly Dictionary<string, int> mChanges = [];

    /// <summary>The keys under way, with the change that the call carries.</summary>
    private readonly Dictionary<string, int> mUnderWay = [];

    /// <summary>The keys to send after an answer.</summary>
    private readonly HashSet<string> mDue = [];

    private int mLastChange;
    private int mCalls;

    /// <summary>Since when there has been a call under way.</summary>
    private float mWaitingSince;

    /// <summary>Whether this is a group of the signed-in user, and not one that is left of somebody before.</summary>
    private bool pIsCurrent => pGroups.Contains(this);

    /// <summary>The pairs that the server has not confirmed.</summary>
    private IEnumerable<Pair> pUnsent => (pPairList ?? []).Where(pair => mChanges.ContainsKey(pair.PairKey));

    /// <summary>Sends the whole group.</summary>
    internal void SendAll(int dataID)
    {
        if (pPairList is not null)
        {
            PrepareArray();
            Send(dataID, pPairList);
        }
    }

    /// <summary>Sends this group under another number, whose group it becomes.</summary>
    public void SaveAs(int dataID)
    {
        if (!mPairData.TryGetValue(dataID, out PairDataInstance? loader))
        {
            loader = new PairDataInstance { _DataID = dataID };
            mPairData.Add(dataID, loader);
        }
        loader._Data = this;
        loader._DataReady = true;
        _IsDirty = true;
        pPairList?.ForEach(pair => MarkChanged(pair.PairKey));
        loader.Save();
    }

    /// <summary>Sets a value and sends it alone; an equal value is not sent.</summary>
    public void SetValueAndSave(string key, string value, DateTime inDateTime = default)
    {
        if (pPairList is not null && GetValue(key) != value)
        {
            SetValue(key, value, inDateTime);
            Send(_DataID, [FindByKey(key)!]);
        }
    }

    /// <summary>The answer to a sending.</summary>
    public void WsSetEventHandler(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (!serviceEvent.IsFinal())
        {
            return;
        }
        bool isSaved = serviceEvent == ServiceEvent.COMPLETE && result is true;
        if (!isSaved)
        {
            VlxDebug.LogError("-----WEB SERVICE CALL SetPairData FAILED!!!", 0);
        }
        if (userData is Sending sending)
        {
            mCalls--;
            Settle(sending, isSaved);
        }
        OnSave?.Invoke(isSaved);
        AnswerSaveWaiters();
    }

    /// <summary>Called before the change.</summary>
    private void MarkChanged(string key)
    {
        _IsDirty = true;
        NoteEarlier(key);
        mChanges[key] = ++mLastChange;
    }

    private void SendUnsent(int dataID)
    {
        if (mChanges.Count > 0)
        {
            Send(dataID, pUnsent);
        }
    }

    private void Send(int dataID, IEnumerable<Pair> pairs)
    {
        List<Pair> free = [];
        foreach (Pair pair in pairs)
        {
            if (!mUnderWay.TryGetValue(pair.PairKey, out int change))
            {
                free.Add(pair);
            }
            else if (change != mChanges.GetValueOrDefault(pair.PairKey))
            {
                mDue.Add(pair.PairKey);
            }
        }
        if (free.Count == 0 && mUnderWay.Count > 0)
        {
            return;
        }
        var sending = new Sending(dataID, []);
        foreach (Pair pair in free)
        {
            sending.Changes[pair.PairKey] = mUnderWay[pair.PairKey] = mChanges.GetValueOrDefault(pair.PairKey);
            mDue.Remove(pair.PairKey);
        }
        if (mCalls++ == 0)
        {
            mWaitingSince = Runtime.Current.Time.UnscaledNow;
        }
        UserService.SetKeyValuePair(dataID, new PairData { Pairs = [.. free] }, WsSetEventHandler, sending);
    }

    /// <summary>Notes what the server has now, and sends what waited for that.</summary>
    private void Settle(Sending sending, bool isSaved)
    {
        foreach ((string key, int change) in sending.Changes)
        {
            mUnderWay.Remove(key);
            if (isSaved && mChanges.GetValueOrDefault(key) == change && mChanges.Remove(key))
            {
                mEarlier.Remove(key);
            }
        }
        string[] next = [.. isSaved ? mDue : mDue.Where(sending.Changes.ContainsKey)];
        if (isSaved)
        {
            _IsDirty = mChanges.Count > 0;
        }
        else
        {
            mDue.UnionWith(sending.Changes.Keys.Where(mChanges.ContainsKey));
        }
        if (!isSaved || Runtime.Current.Store.Has(KEPT))
        {
            // What was kept must not come back when the server has something newer.
            KeepUnsent();
        }
        if (next.Length > 0 && pIsCurrent)
        {
            Send(sending.DataID, pPairList!.Where(pair => next.Contains(pair.PairKey)));
        }
    }

    /// <summary>One call: the number under which it sends, and the change of each key that it carries.</summary>
    private sealed record Sending(int DataID, Dictionary<string, int> Changes);
}
