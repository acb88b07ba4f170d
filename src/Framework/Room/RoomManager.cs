using System.Linq;

namespace Veltrix.Room;

/// <summary>
/// Furnishes a room with what the player has put there. Who comes for the first time gets the room's own things: they are
/// added to the inventory, placed together with what they bring along, and saved.
/// </summary>
public partial class RoomManager : VlxBehaviour
{
    public string _Id = "";
    public List<DefaultObjectData> _DefaultObjectsData = [];
    public bool _AutoLoadObjects = true;

    private readonly List<SceneObject> mObjects = [];
    private bool mIsInitialized;

    /// <summary>All that was to be placed stands in the room, as far as it could be had.</summary>
    public event Action? OnAllObjectsCreated;

    public event Action? OnAllObjectsDeleted;

    /// <summary>The room's own things could not be added to the inventory, so they are missing.</summary>
    public event Action? OnInventorySaveFailed;

    /// <summary>The room could not be read, and nothing was placed; <see cref="Init"/> tries again.</summary>
    public bool pHasFailed { get; private set; }

    /// <summary>Reads the room, once.</summary>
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
    /// <param name="addToInventory">Gives it to the player first; otherwise it must be there.</param>
    /// <param name="parentObject">What it stands on, or the room that it papers; the position lies within it.</param>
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

    /// <summary>Takes a thing out of the room, with all that stands on it. The server hears of it with the next saving.</summary>
    public void RemoveRoomObject(SceneObject? roomObject, bool destroy)
    {
        if (roomObject == null)
        {
            return;
        }
        foreach (SceneObject removed in roomObject.GetAllBelow<RoomObject>(includeInactive: true).Select(static below => below.Owner).Append(roomObject).Distinct())
        {
            UserItemPositionList.RemoveObject(_Id, removed);
            mObjects.Remove(removed);
        }
        if (destroy)
        {
            Destroy(roomObject);
        }
    }

    /// <summary>What stands on a thing, as far as it is saved.</summary>
    public List<SceneObject> GetObjectsWithParent(SceneObject parentObject) =>
        UserItemPositionList.GetUserItemPositionID(_Id, parentObject) is not { } parent ? []
        : [.. Saved.Where(placement => placement.ParentID == parent && placement.pObject != null).Select(static placement => placement.pObject!)];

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
            // What could not be saved stands in the room nevertheless, and is sent with the next changes.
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
        else if (Saved.Length > 0)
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

    private UserItemPosition[] Saved => UserItemPositionList.GetList(_Id) ?? [];
}
