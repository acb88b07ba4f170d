using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Room;

public partial class UserItemPositionListData
{
    /// <summary>Changes that were made while a request was under way; they are applied after the response.</summary>
    private readonly List<Action> mDeferredChanges = [];

    /// <summary>Callbacks of the Save calls that were made during that request.</summary>
    private readonly List<UserItemPositionEventHandler?> mSaveCallbacks = [];

    /// <summary>
    /// The last request, until there is a response. If the response was lost, the server may have processed the request, so the same
    /// one is repeated before anything newer is sent.
    /// </summary>
    private StoredCall? mPendingRequest;

    private UserItemPositionEventHandler? mEventDelegate;
    private bool mIsSaving;

    /// <summary>Loads the room; if that fails, the room counts as empty.</summary>
    public void Init(string userID, UserItemPositionEventHandler? callback)
    {
        mEventDelegate = callback;
        UserItemPositionService.Get(userID, roomID, OnLoaded, null);
    }

    /// <summary>
    /// Sends the changes; returns false if there are none. Otherwise the callback receives the result once, unless the room is loaded
    /// again or the user logs out before. Changes that could not be saved are sent the next time.
    /// </summary>
    public bool Save(UserItemPositionEventHandler? callback)
    {
        if (mPendingRequest is not null)
        {
            mSaveCallbacks.Add(callback);
            if (!mIsSaving)
            {
                mEventDelegate = null;
                Send(mPendingRequest, isRepeated: true);
            }
            return true;
        }
        if (mCreateObjectList.Count + mUpdateObjectList.Count + mRemoveObjectList.Count == 0)
        {
            return false;
        }
        mEventDelegate = callback;
        SortParentsFirst();
        int[] removed = [.. mRemoveObjectList
            .OrderByDescending(static placement => placement.ParentID ?? -1)
            .Select(static placement => placement.UserItemPositionID!.Value)];
        mPendingRequest = StoredCall.From(UserItemPositionService.NewChangeRequest(roomID, [.. mCreateObjectList], [.. mUpdateObjectList], removed));
        Send(mPendingRequest, isRepeated: false);
        return true;
    }

    private void Send(StoredCall call, bool isRepeated)
    {
        mIsSaving = true;
        UICursorManager.SetCursor("Loading", true);
        call.Send<UserItemPositionSetResponse>(WebService.mContentURL, isRepeated, () => mPendingRequest = null, OnSaved);
    }

    private void ApplyOrDefer(Action change)
    {
        if (mPendingRequest is not null)
        {
            mDeferredChanges.Add(change);
        }
        else
        {
            change();
        }
    }

    /// <summary>Sorts the new items, so that the server gets an item before those that stand on it.</summary>
    private void SortParentsFirst()
    {
        UserItemPositionSetRequest[] sorted = [.. mCreateObjectList.OrderBy(GetDepth)];
        mCreateObjectList.Clear();
        mCreateObjectList.AddRange(sorted);
        foreach (UserItemPositionSetRequest request in mCreateObjectList.Concat(mUpdateObjectList))
        {
            request.ParentIndex = request.pParent is null ? null : mCreateObjectList.IndexOf(request.pParent);
        }
    }

    private int GetDepth(UserItemPositionSetRequest request)
    {
        int depth = 0;
        for (UserItemPositionSetRequest? parent = request.pParent; parent is not null; parent = parent.pParent)
        {
            if (++depth > mCreateObjectList.Count)
            {
                VlxDebug.LogError($"ERROR: OBJECT {request.pObject!.Name} IS ITS OWN PARENT!!");
                request.pParent = null;
                return 0;
            }
        }
        return depth;
    }

    /// <summary>
    /// Restores the cursor if a request has ended, and returns whether its response is still needed. It isn't if the room has been
    /// loaded again or the user has logged out.
    /// </summary>
    private bool EndRequest(ServiceEvent inEvent)
    {
        if (!inEvent.IsFinal())
        {
            return false;
        }
        UICursorManager.SetCursor("Arrow", true);
        return UserItemPositionList.IsCurrent(this);
    }

    private void OnLoaded(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!EndRequest(inEvent))
        {
            return;
        }
        if (inEvent == ServiceEvent.ERROR)
        {
            VlxDebug.LogError("Get User Item Position Failed!");
        }
        mList = [.. (inObject as UserItemPositionList)?.UserItemPosition ?? []];
        mEventDelegate?.Invoke(inType, inEvent, roomID);
    }

    private void OnSaved(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!EndRequest(inEvent))
        {
            return;
        }
        bool isSaved = inObject is UserItemPositionSetResponse { Success: true };
        if (isSaved)
        {
            ApplyResponse((UserItemPositionSetResponse)inObject!);
        }
        else
        {
            VlxDebug.LogError("Set User Item Position Failed! " + (inObject as UserItemPositionSetResponse)?.Result);
        }
        mIsSaving = false;
        UserItemPositionEventHandler? callback = mEventDelegate;
        UserItemPositionEventHandler?[] saveCallbacks = [.. mSaveCallbacks];
        mSaveCallbacks.Clear();
        if (inObject is not UserItemPositionSetResponse && mPendingRequest is not null)
        {
            // Newer changes wait until the result of this request is known.
            callback?.Invoke(inType, ServiceEvent.ERROR, roomID);
            NotifySaveCallbacks(inType, ServiceEvent.ERROR, roomID);
            return;
        }
        mPendingRequest = null;
        Action[] deferredChanges = [.. mDeferredChanges];
        mDeferredChanges.Clear();
        Array.ForEach(deferredChanges, static action => action());
        if (saveCallbacks.Length > 0 && !Save(NotifySaveCallbacks))
        {
            NotifySaveCallbacks(inType, ServiceEvent.COMPLETE, roomID);
        }
        callback?.Invoke(inType, isSaved ? ServiceEvent.COMPLETE : ServiceEvent.ERROR, roomID);

        void NotifySaveCallbacks(string type, ServiceEvent serviceEvent, string id) =>
            Array.ForEach(saveCallbacks, next => next?.Invoke(type, serviceEvent, id));
    }

    /// <summary>Adds the changes that were sent to the data that the server has stored.</summary>
    private void ApplyResponse(UserItemPositionSetResponse response)
    {
        mList ??= [];
        int[] ids = response.CreatedUserItemPositionIDs ?? [];
        if (ids.Length == mCreateObjectList.Count)
        {
            for (int i = 0; i < ids.Length; i++)
            {
                mCreateObjectList[i].UserItemPositionID = ids[i];
                ResolveParent(mCreateObjectList[i]);
                SendState(mCreateObjectList[i], response.UserItemStates ?? []);
            }
            mList.AddRange(mCreateObjectList);
        }
        else
        {
            VlxDebug.LogError($"ERROR: THE SERVER RETURNED {ids.Length} IDS FOR {mCreateObjectList.Count} NEW OBJECTS!!");
        }
        foreach (UserItemPositionSetRequest change in mUpdateObjectList)
        {
            ResolveParent(change);
            if (Find(change.UserItemPositionID) is { } saved)
            {
                (saved.PositionX, saved.PositionY, saved.PositionZ) = (change.PositionX, change.PositionY, change.PositionZ);
                (saved.RotationX, saved.RotationY, saved.RotationZ) = (change.RotationX, change.RotationY, change.RotationZ);
                (saved.ParentID, saved.UserInventoryCommonID) = (change.ParentID, change.UserInventoryCommonID);
            }
        }
        mList.RemoveAll(mRemoveObjectList.Contains);
        ClearRemoveObjectList();
        mCreateObjectList.Clear();
        mUpdateObjectList.Clear();
    }

    private static void ResolveParent(UserItemPositionSetRequest request)
    {
        request.ParentID = request.pParent?.UserItemPositionID ?? request.ParentID;
        request.ParentIndex = null;
        request.pParent = null;
    }

    private static void SendState(UserItemPosition placement, UserItemState[] states)
    {
        UserItemState? state = Array.Find(states, state => state.UserItemPositionID == placement.UserItemPositionID);
        if (state is not null && placement.pObject != null)
        {
            placement.pObject.Send("SetState", state, needsReceiver: true);
        }
    }
}
