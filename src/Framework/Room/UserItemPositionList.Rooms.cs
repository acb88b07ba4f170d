namespace Veltrix.Room;

// The rooms that are furnished now, by their ids.
public partial class UserItemPositionList
{
    private static readonly Dictionary<string, UserItemPositionListData> mListData = [];

    public static UserItemPositionListData GetInstance(string roomID)
    {
        if (!mListData.TryGetValue(roomID, out UserItemPositionListData? room))
        {
            room = new UserItemPositionListData(roomID);
            mListData.Add(roomID, room);
        }
        return room;
    }

    /// <summary>Forgets what is known of a room and reads it anew.</summary>
    public static void Init(string userID, string roomID, UserItemPositionEventHandler? callback)
    {
        mListData.Remove(roomID);
        GetInstance(roomID).Init(userID, callback);
    }

    /// <summary>Forgets all rooms, with the changes that were not sent.</summary>
    public static void Reset() => mListData.Clear();

    /// <summary>What the server holds of a room; none when it has not been read.</summary>
    public static UserItemPosition[]? GetList(string roomID) => mListData.GetValueOrDefault(roomID)?.pList;

    public static bool Save(string roomID, UserItemPositionEventHandler? callback) => GetInstance(roomID).Save(callback);

    public static int? GetUserItemPositionID(string roomID, SceneObject? inObject) => GetInstance(roomID).GetUserItemPositionID(inObject);

    public static SceneObject? GetSceneObjectReference(string roomID, int? userItemPositionID) => GetInstance(roomID).GetSceneObjectReference(userItemPositionID);

    public static void CreateObject(string roomID, SceneObject inObject, UserItemData inUserItemData, SceneObject? parentObject) =>
        GetInstance(roomID).CreateObject(inObject, inUserItemData, parentObject);

    public static void CreateObject(string roomID, SceneObject inObject, UserItemData inUserItemData, Vector3 position, Vector3 rotation, SceneObject? parentObject) =>
        GetInstance(roomID).CreateObject(inObject, inUserItemData, position, rotation, parentObject);

    public static void UpdateObject(string roomID, SceneObject? inObject, UserItemData? inUserItemData, SceneObject? parentObject) =>
        GetInstance(roomID).UpdateObject(inObject, inUserItemData, parentObject);

    public static void UpdateObject(string roomID, SceneObject? inObject, UserItemData? inUserItemData, Vector3 position, Vector3 rotation, SceneObject? parentObject) =>
        GetInstance(roomID).UpdateObject(inObject, inUserItemData, position, rotation, parentObject);

    public static void RemoveObject(string roomID, SceneObject? inObject) => GetInstance(roomID).RemoveObject(inObject);

    public static void RemoveObject(string roomID, UserItemPosition? userItemPosition) => GetInstance(roomID).RemoveObject(userItemPosition);

    internal static bool IsCurrent(UserItemPositionListData room) => mListData.ContainsValue(room);
}
