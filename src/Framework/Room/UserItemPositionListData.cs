/*
 * Collects the changes to a room in three lists (create, update and remove) until Save sends them,
 * while mList holds what the server has confirmed. Changes go through ApplyOrDefer, so the three
 * lists stay as they were sent while a request is unanswered. After a successful response the
 * changes are carried over into mList and the lists are emptied. Scene objects are the link
 * between the lists, matched by reference through pObject.
 */
namespace Veltrix.Room;

/// <summary>Receives the result of loading or saving a room; the type is the name of the request.</summary>
public delegate void UserItemPositionEventHandler(string type, ServiceEvent serviceEvent, string id);

/// <summary>
/// The items in one room: what the server has stored, and the changes since then. Items are identified by their scene objects.
/// Changes that are made while others are being sent wait for the response.
/// </summary>
public partial class UserItemPositionListData(string roomID)
{
    /// <summary>
    /// New items without a server ID. The server returns the IDs in this order, and ParentIndex is
    /// a position in this list, so the order must not change between sending and the response.
    /// </summary>
    private readonly List<UserItemPositionSetRequest> mCreateObjectList = [];
    /// <summary>
    /// Separate requests, not the stored items: those keep their old values until the server has
    /// confirmed the change.
    /// </summary>
    private readonly List<UserItemPositionSetRequest> mUpdateObjectList = [];
    /// <summary>
    /// Holds the same instances as mList, which is how they are found and deleted there after the
    /// response.
    /// </summary>
    private readonly List<UserItemPosition> mRemoveObjectList = [];

    private List<UserItemPosition>? mList;

    /// <summary>What the server has stored; null until it is loaded.</summary>
    public UserItemPosition[]? pList => mList?.ToArray();

    public int? GetUserItemPositionID(SceneObject? inObject) => Find(mList, inObject)?.UserItemPositionID;

    public SceneObject? GetSceneObjectReference(int? userItemPositionID) => Find(userItemPositionID)?.pObject;

    /// <summary>
    /// The transform is read now, not when a deferred change is applied, so later movements are not
    /// included.
    /// </summary>
    public void CreateObject(SceneObject inObject, UserItemData inUserItemData, SceneObject? parentObject) =>
        CreateObject(inObject, inUserItemData, inObject.Transform.Position, inObject.Transform.EulerAngles, parentObject);

    /// <summary>Adds an item to the room. If another one of the same kind was removed before, it counts as moved.</summary>
    public void CreateObject(SceneObject inObject, UserItemData inUserItemData, Vector3 position, Vector3 rotation, SceneObject? parentObject) =>
        ApplyOrDefer(() =>
        {
            var request = new UserItemPositionSetRequest();
            PopulateObjectData(request, inObject, inUserItemData, position, rotation, parentObject);
            // Matches by kind of item, not by inventory entry. Example: stored item 12 with
            // position ID 40 is removed, then a new object for item 12 is placed. The removal is
            // cancelled and ID 40 is updated, so the server has nothing to delete or create.
            UserItemPosition? removed = mRemoveObjectList.Find(placement => placement.Item?.ItemID == inUserItemData.Item.ItemID);
            if (removed is null)
            {
                mCreateObjectList.Add(request);
                return;
            }
            mRemoveObjectList.Remove(removed);
            // The stored item now belongs to the new object; otherwise later changes to that
            // object would not find it.
            removed.pObject = inObject;
            request.UserItemPositionID = removed.UserItemPositionID;
            mUpdateObjectList.Add(request);
        });

    public void UpdateObject(SceneObject? inObject, UserItemData? inUserItemData, SceneObject? parentObject)
    {
        if (inObject != null)
        {
            UpdateObject(inObject, inUserItemData, inObject.Transform.Position, inObject.Transform.EulerAngles, parentObject);
        }
    }

    /// <summary>Changes the position, rotation or parent of an item.</summary>
    /// <param name="inUserItemData">If null, the item keeps its inventory entry.</param>
    public void UpdateObject(SceneObject? inObject, UserItemData? inUserItemData, Vector3 position, Vector3 rotation, SceneObject? parentObject)
    {
        if (inObject != null)
        {
            // The request is looked up inside the deferred action on purpose. An item that is
            // being created has no ID yet; once the response is in, it is found in mList and gets
            // an update with its new ID instead of being created twice.
            ApplyOrDefer(() => PopulateObjectData(FindOrAddRequest(inObject, inUserItemData), inObject, inUserItemData, position, rotation, parentObject));
        }
    }

    /// <summary>Removes an item from the room. Its object may be destroyed directly after this call.</summary>
    public void RemoveObject(SceneObject? inObject)
    {
        if (inObject != null)
        {
            ApplyOrDefer(() => Remove(inObject, Find(mList, inObject), "DATA: " + inObject.Name));
        }
    }

    public void RemoveObject(UserItemPosition? userItemPosition)
    {
        if (userItemPosition is not null)
        {
            // Searches by ID, so the argument need not be the stored instance itself.
            ApplyOrDefer(() => Remove(userItemPosition.pObject, Find(userItemPosition.UserItemPositionID), "ID: " + userItemPosition.UserItemPositionID));
        }
    }

    public void ClearRemoveObjectList() => mRemoveObjectList.Clear();

    // Compares references, because an object may already be destroyed when its removal is processed.
    private static T? Find<T>(List<T>? list, SceneObject? inObject) where T : UserItemPosition =>
        ReferenceEquals(inObject, null) ? null : list?.Find(placement => ReferenceEquals(placement.pObject, inObject));

    /// <summary>
    /// Without the null check, a null ID would match a stored item that has no ID.
    /// </summary>
    private UserItemPosition? Find(int? userItemPositionID) =>
        userItemPositionID is null ? null : mList?.Find(placement => placement.UserItemPositionID == userItemPositionID);

    /// <summary>
    /// Returns the one request that collects an object's changes, so repeated moves send only the
    /// last values. An object that is in none of the lists counts as new.
    /// </summary>
    private UserItemPositionSetRequest FindOrAddRequest(SceneObject inObject, UserItemData? inUserItemData)
    {
        if ((Find(mUpdateObjectList, inObject) ?? Find(mCreateObjectList, inObject)) is { } existingRequest)
        {
            return existingRequest;
        }
        var request = new UserItemPositionSetRequest();
        if (Find(mList, inObject) is not { } saved)
        {
            mCreateObjectList.Add(request);
            return request;
        }
        // Only logged: the request is still made, and PopulateObjectData then gives it the ID of
        // the new entry.
        if (inUserItemData is not null && inUserItemData.UserInventoryID != saved.UserInventoryCommonID)
        {
            EngineLog.Error("Error!! inUserItemData must be the same ItemID as before to go in UpdateObjectList!");
        }
        request.UserItemPositionID = saved.UserItemPositionID;
        // Kept for calls without inventory data, where PopulateObjectData leaves this ID as it is.
        request.UserInventoryCommonID = saved.UserInventoryCommonID;
        mUpdateObjectList.Add(request);
        return request;
    }

    private void PopulateObjectData(
        UserItemPositionSetRequest request, SceneObject inObject, UserItemData? inUserItemData, Vector3 position, Vector3 rotation, SceneObject? parentObject)
    {
        request.pObject = inObject;
        request.UserInventoryCommonID = inUserItemData?.UserInventoryID ?? request.UserInventoryCommonID;
        // Only logged; the request stays in its list and is sent without the ID.
        if (request.UserInventoryCommonID is null)
        {
            VlxDebug.LogError("ERROR!! UserInventoryCommonID required!");
        }
        (request.PositionX, request.PositionY, request.PositionZ) = (Round(position.X), Round(position.Y), Round(position.Z));
        (request.RotationX, request.RotationY, request.RotationZ) = (Round(rotation.X), Round(rotation.Y), Round(rotation.Z));
        // A stored parent is given by its ID. One that is itself new has none, so its request is
        // remembered, and Save turns that into an index. Both stay null if there is no parent or
        // it is unknown.
        request.ParentID = GetUserItemPositionID(parentObject);
        request.pParent = request.ParentID is null ? Find(mCreateObjectList, parentObject) : null;

        // Three decimals; exact halves go to the even digit: 1.23456 becomes 1.235, and 0.0625
        // becomes 0.062.
        static double Round(float value) => Math.Round((double)value, 3);
    }

    private void Remove(SceneObject? inObject, UserItemPosition? saved, string name)
    {
        // The server doesn't know this item yet, so dropping its request is enough and no removal
        // is sent.
        if (Find(mCreateObjectList, inObject) is { } unsent)
        {
            mCreateObjectList.Remove(unsent);
            // Items that stood on it lose their parent. If they kept it, Save would look for a
            // request that is no longer in the list and send -1 as the index.
            mCreateObjectList.FindAll(request => request.pParent == unsent).ForEach(static request => request.pParent = null);
            mUpdateObjectList.FindAll(request => request.pParent == unsent).ForEach(static request => request.pParent = null);
            return;
        }
        if (saved is null)
        {
            VlxDebug.LogError("ERROR: NULL REFERENCE RETURNED FOR USER ITEM POSITION " + name);
            return;
        }
        // A move that hasn't been sent is pointless once the item goes.
        mUpdateObjectList.RemoveAll(request => request.UserItemPositionID == saved.UserItemPositionID);
        // The item stays in mList until the server confirms the removal, so a second call still
        // finds it and must not add it again.
        if (mRemoveObjectList.Contains(saved))
        {
            VlxDebug.LogError("ERROR: OBJECT REMOVED MULTIPLE TIMES FOR USER ITEM POSITION ID: " + saved.UserItemPositionID);
        }
        else
        {
            mRemoveObjectList.Add(saved);
        }
    }
}
