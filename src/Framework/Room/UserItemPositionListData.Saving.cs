using System.Linq;
using Veltrix.Ui;

namespace Veltrix.Room;

public partial class UserItemPositionListData
{
    /// <summary>What was done while changes are on their way.</summary>
    private readonly List<Action> mLater = [];

    /// <summary>Who wants that saved, too.</summary>
    private readonly List<UserItemPositionEventHandler?> mWaiting = [];

    /// <summary>The last sending. If its answer was lost, it may have been carried out: the same call goes out again before anything newer.</summary>
    private KeptCall? mUnanswered;

    private UserItemPositionEventHandler? mEventDelegate;
    private bool mIsSaving;

    /// <summary>Reads the room; after a failure it counts as empty.</summary>
    public void Init(string userID, UserItemPositionEventHandler? callback)
    {
        mEventDelegate = callback;
        UserItemPositionService.Get(userID, roomID, OnRead, null);
    }

    /// <summary>Sends the changes. False when there are none; otherwise the callback hears once how it ended, unless the room is read anew or its user signs out meanwhile. What could not be saved waits for the next time.</summary>
    public bool Save(UserItemPositionEventHandler? callback)
    {
        if (mUnanswered is not null)
        {
            mWaiting.Add(callback);
            if (!mIsSaving)
            {
                mEventDelegate = null;
                Send(mUnanswered, isRepeated: true);
            }
            return true;
        }
        if (mCreateObjectList.Count + mUpdateObjectList.Count + mRemoveObjectList.Count == 0)
        {
            return false;
        }
        mEventDelegate = callback;
        PutParentsFirst();
        int[] removed = [.. mRemoveObjectList.OrderByDescending(static placement => placement.ParentID ?? -1).Select(static placement => placement.UserItemPositionID!.Value)];
        mUnanswered = KeptCall.Of(UserItemPositionService.NewChange(roomID, [.. mCreateObjectList], [.. mUpdateObjectList], removed));
        Send(mUnanswered, isRepeated: false);
        return true;
    }

    private void Send(KeptCall call, bool isRepeated)
    {
        mIsSaving = true;
        UICursorManager.SetCursor("Loading", true);
        call.Send<UserItemPositionSetResponse>(WebService.mContentURL, isRepeated, () => mUnanswered = null, OnSaved);
    }

    private void Change(Action change)
    {
        if (mUnanswered is not null)
        {
            mLater.Add(change);
        }
        else
        {
            change();
        }
    }

    /// <summary>The server must know a thing before it hears what stands on it.</summary>
    private void PutParentsFirst()
    {
        UserItemPositionSetRequest[] sorted = [.. mCreateObjectList.OrderBy(DepthOf)];
        mCreateObjectList.Clear();
        mCreateObjectList.AddRange(sorted);
        foreach (UserItemPositionSetRequest request in mCreateObjectList.Concat(mUpdateObjectList))
        {
            request.ParentIndex = request.pParent is null ? null : mCreateObjectList.IndexOf(request.pParent);
        }
    }

    private int DepthOf(UserItemPositionSetRequest request)
    {
        int depth = 0;
        for (UserItemPositionSetRequest? parent = request.pParent; parent is not null; parent = parent.pParent)
        {
            if (++depth > mCreateObjectList.Count)
            {
                VlxDebug.LogError($"ERROR: {request.pObject!.Name} STANDS ON ITSELF!!");
                request.pParent = null;
                return 0;
            }
        }
        return depth;
    }

    /// <summary>Whether a call has ended, and its answer is still wanted: not when the room has been read anew, or its user has signed out.</summary>
    private bool IsAnswered(ServiceEvent inEvent)
    {
        if (!inEvent.IsFinal())
        {
            return false;
        }
        UICursorManager.SetCursor("Arrow", true);
        return UserItemPositionList.IsCurrent(this);
    }

    private void OnRead(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (!IsAnswered(inEvent))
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
        if (!IsAnswered(inEvent))
        {
            return;
        }
        bool isSaved = inObject is UserItemPositionSetResponse { Success: true };
        if (isSaved)
        {
            TakeOver((UserItemPositionSetResponse)inObject!);
        }
        else
        {
            VlxDebug.LogError("Set User Item Position Failed! " + (inObject as UserItemPositionSetResponse)?.Result);
        }
        mIsSaving = false;
        UserItemPositionEventHandler? callback = mEventDelegate;
        UserItemPositionEventHandler?[] waiting = [.. mWaiting];
        mWaiting.Clear();
        if (inObject is not UserItemPositionSetResponse && mUnanswered is not null)
        {
            // What was done since waits until it is known how this has ended.
            callback?.Invoke(inType, ServiceEvent.ERROR, roomID);
            TellWaiting(inType, ServiceEvent.ERROR, roomID);
            return;
        }
        mUnanswered = null;
        Action[] later = [.. mLater];
        mLater.Clear();
        Array.ForEach(later, static action => action());
        if (waiting.Length > 0 && !Save(TellWaiting))
        {
            TellWaiting(inType, ServiceEvent.COMPLETE, roomID);
        }
        callback?.Invoke(inType, isSaved ? ServiceEvent.COMPLETE : ServiceEvent.ERROR, roomID);

        void TellWaiting(string type, ServiceEvent serviceEvent, string id) => Array.ForEach(waiting, next => next?.Invoke(type, serviceEvent, id));
    }

    /// <summary>What was sent is what the server holds now.</summary>
    private void TakeOver(UserItemPositionSetResponse answer)
    {
        mList ??= [];
        int[] ids = answer.CreatedUserItemPositionIDs ?? [];
        if (ids.Length == mCreateObjectList.Count)
        {
            for (int i = 0; i < ids.Length; i++)
            {
                mCreateObjectList[i].UserItemPositionID = ids[i];
                SettleParent(mCreateObjectList[i]);
                TellState(mCreateObjectList[i], answer.UserItemStates ?? []);
            }
            mList.AddRange(mCreateObjectList);
        }
        else
        {
            VlxDebug.LogError($"ERROR: {mCreateObjectList.Count} NEW OBJECTS GOT {ids.Length} IDS!!");
        }
        foreach (UserItemPositionSetRequest change in mUpdateObjectList)
        {
            SettleParent(change);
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

    private static void SettleParent(UserItemPositionSetRequest request)
    {
        request.ParentID = request.pParent?.UserItemPositionID ?? request.ParentID;
        request.ParentIndex = null;
        request.pParent = null;
    }

    private static void TellState(UserItemPosition placement, UserItemState[] states)
    {
        UserItemState? state = Array.Find(states, state => state.UserItemPositionID == placement.UserItemPositionID);
        if (state is not null && placement.pObject != null)
        {
            placement.pObject.Send("SetState", state, needsReceiver: true);
        }
    }
}
