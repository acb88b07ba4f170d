using System.Linq;

namespace Veltrix.Room;

/// <summary>
/// Fills a room with the objects that the player has placed there. On the first visit, the room's default objects are added to the
/// inventory, placed together with the default objects that they contain, and saved.
/// </summary>
public partial class RoomManager : VlxBehaviour
{
    public string _Id = "";
    public List<DefaultObjectData> _DefaultObjectsData = [];
    public bool _AutoLoadObjects = true;

    private readonly List<SceneObject> mObjects = [];
    private bool mIsInitialized;

    /// <summary>Raised when all objects have been placed, except those that failed to load.</summary>
    public event Action? OnAllObjectsCreated;

    public event Action? OnAllObjectsDeleted;

    /// <summary>Raised when the room's default objects could not be added to the inventory, and are therefore missing.</summary>
    public event Action? OnInventorySaveFailed;

    /// <summary>Whether loading the room failed, so that nothing was placed; <see cref="Init"/> tries again.</summary>
    public bool pHasFailed { get; private set; }

    /// <summary>Loads the room, once.</summary>
    public void Init()
    {
        if (!mIsInitialized)
        {
            mIsInitialized = true;
            pHasFailed = false;
            UserItemPositionList.Init(UserInfo.pInstance?.UserID ?? "", _Id, OnUserItemPositionEventHandler);
        }
    }

    /// <summary>Places an item and saves the room.</summary>
    /// <param name="addToInventory">Whether to add the item to the player's inventory first; otherwise it must already be there.</param>
    /// <param name="parentObject">The object on which it stands, or the room for a texture. The position is relative to it.</param>
    public void AddObject(int itemID, Vector3 position, Vector3 rotation, bool addToInventory, SceneObject? parentObject = null)
    {
        List<DefaultObjectData> objects = [new() { _ItemID = itemID, pPosition = position, pRotation = rotation, pParentObject = parentObject }];
        if (addToInventory)
        {
            AddDefaultObjects(objects);
        }
        else
        {
            LoadDefaultObjects(objects);
        }
    }

    /// <summary>Removes an object from the room, with everything that stands on it. The server is informed when the room is saved the next time.</summary>
    public void RemoveRoomObject(SceneObject? roomObject, bool destroy)
    {
        if (roomObject == null)
        {
            return;
        }
        foreach (SceneObject removed in roomObject.GetAllBelow<RoomObject>(includeInactive: true)
            .Select(static below => below.Owner)
            .Append(roomObject)
            .Distinct())
        {
            UserItemPositionList.RemoveObject(_Id, removed);
            mObjects.Remove(removed);
        }
        if (destroy)
        {
            Destroy(roomObject);
        }
    }

    /// <summary>Returns the saved objects that stand on another object.</summary>
    public List<SceneObject> GetObjectsWithParent(SceneObject parentObject) =>
        UserItemPositionList.GetUserItemPositionID(_Id, parentObject) is not { } parent ? []
        : [.. pSavedPlacements.Where(placement => placement.ParentID == parent && placement.pObject != null).Select(static placement => placement.pObject!)];

    protected override void OnStarted()
    {
        if (_AutoLoadObjects)
        {
            Init();
        }
    }

    protected override void OnDestroyed() => mObjects.ForEach(static placed => Destroy(placed));

    protected virtual void OnUserItemPositionEventHandler(string type, ServiceEvent serviceEvent, string id)
    {
        if (this == null)
        {
            return;
        }
        if (type == UserItemPositionService.SET_USER_ROOM_ITEM_POSITIONS)
        {
            // Objects that could not be saved stay in the room, and are sent with the next changes.
            OnObjectsCreationDone();
            if (serviceEvent == ServiceEvent.COMPLETE)
            {
                CommonInventoryData.ReInit();
            }
        }
        else if (serviceEvent == ServiceEvent.ERROR)
        {
            pHasFailed = true;
            mIsInitialized = false;
        }
        else if (pSavedPlacements.Length > 0)
        {
            LoadSavedObjects();
        }
        else if (_DefaultObjectsData.Count == 0)
        {
            VlxDebug.LogError("Default objects cannot be created because _DefaultObjectsData is empty");
        }
        else
        {
            AddDefaultObjects(_DefaultObjectsData);
        }
    }

    protected virtual void OnObjectsCreationDone()
    {
        if (OnAllObjectsCreated is not null)
        {
            VlxDebug.Log("All items Created");
            OnAllObjectsCreated();
        }
    }

    protected virtual void DeleteAllPreviousObjects()
    {
        mObjects.ForEach(static placed => Destroy(placed));
        mObjects.Clear();
        OnAllObjectsDeleted?.Invoke();
    }

    private UserItemPosition[] pSavedPlacements => UserItemPositionList.GetList(_Id) ?? [];
}
