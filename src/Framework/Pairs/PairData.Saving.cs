using System.Linq;
using System.Xml.Serialization;

namespace Veltrix.Accounts;

// Sends a group to the server. A response only confirms the values in its own call, and a value is not sent while an older one with
// the same key is on its way, because calls may overtake each other. Failed values are sent again after the next successful call, or
// some seconds later.
public partial class PairData
{
    /// <summary>Called with the result of each save of this group.</summary>
    [XmlIgnore]
    public Action<bool>? OnSave;

    /// <summary>The keys whose values the server has not confirmed, with the number of their last change.</summary>
    private readonly Dictionary<string, int> mChanges = [];

    /// <summary>The keys that are being sent, with the number of the change in that call.</summary>
    private readonly Dictionary<string, int> mSentChanges = [];

    /// <summary>The keys to send after the next response.</summary>
    private readonly HashSet<string> mKeysToSendNext = [];

    private int mLastChangeNumber;
    private int mRunningCallCount;

    /// <summary>Time since which at least one call has been running.</summary>
    private float mWaitingSince;

    /// <summary>Whether this is a group of the logged-in user, and not of a previous one.</summary>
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

    /// <summary>Saves this group under another id, where it replaces the existing group.</summary>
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

    /// <summary>Sets a value and sends only this one; an equal value is not sent.</summary>
    public void SetValueAndSave(string key, string value, DateTime inDateTime = default)
    {
        if (pPairList is not null && GetValue(key) != value)
        {
            SetValue(key, value, inDateTime);
            Send(_DataID, [FindByKey(key)!]);
        }
    }

    /// <summary>Handles the response to a save.</summary>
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
        if (userData is PendingSave pendingSave)
        {
            mRunningCallCount--;
            FinishSending(pendingSave, isSaved);
        }
        OnSave?.Invoke(isSaved);
        InvokeSaveCallbacks();
    }

    /// <summary>Marks a key as changed. Has to be called before its value changes, because it records the old one.</summary>
    private void MarkChanged(string key)
    {
        _IsDirty = true;
        AddEarlierHash(key);
        mChanges[key] = ++mLastChangeNumber;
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
        List<Pair> pairsToSend = [];
        foreach (Pair pair in pairs)
        {
            if (!mSentChanges.TryGetValue(pair.PairKey, out int change))
            {
                pairsToSend.Add(pair);
            }
            else if (change != mChanges.GetValueOrDefault(pair.PairKey))
            {
                mKeysToSendNext.Add(pair.PairKey);
            }
        }
        // All these pairs are being sent already. An empty group is still sent, because only a response marks it as saved.
        if (pairsToSend.Count == 0 && mSentChanges.Count > 0)
        {
            return;
        }
        var pendingSave = new PendingSave(dataID, []);
        foreach (Pair pair in pairsToSend)
        {
            pendingSave.Changes[pair.PairKey] = mSentChanges[pair.PairKey] = mChanges.GetValueOrDefault(pair.PairKey);
            mKeysToSendNext.Remove(pair.PairKey);
        }
        if (mRunningCallCount++ == 0)
        {
            mWaitingSince = Runtime.Current.Time.UnscaledNow;
        }
        UserService.SetKeyValuePair(dataID, new PairData { Pairs = [.. pairsToSend] }, WsSetEventHandler, pendingSave);
    }

    /// <summary>Records which values the server has confirmed, and sends those that waited for this call.</summary>
    private void FinishSending(PendingSave pendingSave, bool isSaved)
    {
        foreach ((string key, int change) in pendingSave.Changes)
        {
            mSentChanges.Remove(key);
            if (isSaved && mChanges.GetValueOrDefault(key) == change && mChanges.Remove(key))
            {
                mEarlierHashes.Remove(key);
            }
        }
        string[] nextKeys = [.. isSaved ? mKeysToSendNext : mKeysToSendNext.Where(pendingSave.Changes.ContainsKey)];
        if (isSaved)
        {
            _IsDirty = mChanges.Count > 0;
        }
        else
        {
            mKeysToSendNext.UnionWith(pendingSave.Changes.Keys.Where(mChanges.ContainsKey));
        }
        if (!isSaved || Runtime.Current.Store.Has(UNSENT_PAIRS_KEY))
        {
            // Updates the stored values, so that an old one never replaces a newer one on the server.
            StoreUnsent();
        }
        if (nextKeys.Length > 0 && pIsCurrent)
        {
            Send(pendingSave.DataID, pPairList!.Where(pair => nextKeys.Contains(pair.PairKey)));
        }
    }

    /// <summary>A running call: the id of the group, and the number of the change of each key that it sends.</summary>
    private sealed record PendingSave(int DataID, Dictionary<string, int> Changes);
}
