namespace Veltrix.Accounts;

/// <summary>Loads the group with a certain id for all callers that request it.</summary>
public class PairDataInstance
{
    public int _DataID = -1;
    public PairData? _Data;

    /// <summary>Whether the last load has ended, successfully or not.</summary>
    public bool _DataReady;

    private PairDataEventHandler? mCallback;
    private object? mUserData;
    private bool mIsServiceCallInProgress;
    private bool mIsDiscarded;

    public bool pIsLoading => mIsServiceCallInProgress;

    public void Load(int dataID, PairDataEventHandler? callback, object? userData)
    {
        _DataReady = false;
        _DataID = dataID;
        mCallback += callback;
        mUserData = userData;
        if (_Data is not null)
        {
            OnDataLoaded();
        }
        else if (!mIsServiceCallInProgress)
        {
            mIsServiceCallInProgress = true;
            UserService.GetKeyValuePair(dataID, WsGetEventHandler, null);
        }
    }

    public void Save()
    {
        if (_Data is { _IsDirty: true })
        {
            _Data.SendAll(_DataID);
        }
    }

    public void OnDataLoaded()
    {
        _DataReady = true;
        mIsServiceCallInProgress = false;
        PairDataEventHandler? callbacks = mCallback;
        mCallback = null;
        callbacks?.Invoke(_Data, mUserData);
    }

    /// <summary>Called when the user logs out: drops the callbacks and ignores responses that arrive later.</summary>
    internal void Discard()
    {
        mCallback = null;
        mIsDiscarded = true;
    }

    private void WsGetEventHandler(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (!serviceEvent.IsFinal() || mIsDiscarded)
        {
            return;
        }
        if (serviceEvent == ServiceEvent.COMPLETE)
        {
            // A user who doesn't have this group yet starts with an empty one.
            _Data = result as PairData ?? new PairData();
            _Data.Init();
            _Data._DataID = _DataID;
            _Data.RestoreUnsent();
        }
        else
        {
            VlxDebug.LogError("-----WEB SERVICE CALL GetPairData FAILED!!!", 0);
            _Data = null;
        }
        OnDataLoaded();
    }
}
