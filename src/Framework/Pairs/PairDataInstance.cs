namespace Veltrix.Accounts;

/// <summary>Loads the group of one number, for all who ask for it.</summary>
public class PairDataInstance
{
    public int _DataID = -1;
    public PairData? _Data;

    /// <summary>The last load has ended, well or not.</summary>
    public bool _DataReady;

    private PairDataEventHandler? mCallback;
    private object? mUserData;
    private bool mIsServiceCallInProgress;
    private bool mIsForgotten;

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
        PairDataEventHandler? waiting = mCallback;
        mCallback = null;
        waiting?.Invoke(_Data, mUserData);
    }

    /// <summary>The user has signed out: nobody waits any more, and a late answer is not the next user's.</summary>
    internal void Forget()
    {
        mCallback = null;
        mIsForgotten = true;
    }

    private void WsGetEventHandler(string serviceType, ServiceEvent serviceEvent, float progress, object? result, object? userData)
    {
        if (!serviceEvent.IsFinal() || mIsForgotten)
        {
            return;
        }
        if (serviceEvent == ServiceEvent.COMPLETE)
        {
            // A user without a group yet begins with an empty one.
            _Data = result as PairData ?? new PairData();
            _Data.Init();
            _Data._DataID = _DataID;
            _Data.TakeKept();
        }
        else
        {
            VlxDebug.LogError("-----WEB SERVICE CALL GetPairData FAILED!!!", 0);
            _Data = null;
        }
        OnDataLoaded();
    }
}
