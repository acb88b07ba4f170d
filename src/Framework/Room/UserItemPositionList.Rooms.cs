/*
 * Keeps one UserItemPositionListData per room and forwards calls to it by room ID, so that callers
 * need no reference to the instance. Most calls go through GetInstance, which creates missing
 * rooms on demand, whereas GetList only looks. Init replaces the instance of a room, and IsCurrent
 * lets a replaced one notice that its responses are no longer wanted.
 */
namespace Veltrix.Room;

// The rooms whose data is loaded, by their IDs.
public partial class UserItemPositionList
{
    /// <summary>
    /// Static, so all users of a room ID share the same data and the same unsent changes.
    /// </summary>
    private static readonly Dictionary<string, UserItemPositionListData> mListData = [];

    /// <summary>
    /// Never returns null, but a room created here is not loaded: its list stays null until Init or
    /// a successful save has been answered.
    /// </summary>
    public static UserItemPositionListData GetInstance(string roomID)
    {
        if (!mListData.TryGetValue(roomID, out UserItemPositionListData? room))
        {
            room = new UserItemPositionListData(roomID);
            mListData.Add(roomID, room);
        }
        return room;
    }

    /// <summary>Clears the data of a room and loads it again.</summary>
    public static void Init(string userID, string roomID, UserItemPositionEventHandler? callback)
    {
        // Unsent changes go with the old instance. If it still waits for a response, IsCurrent is
        // false for it from now on, and its callbacks are not called.
        mListData.Remove(roomID);
        // GetInstance registers the new instance before the request is sent, so its response
        // counts as current.
        GetInstance(roomID).Init(userID, callback);
    }

    /// <summary>Clears the data of all rooms, including changes that have not been sent.</summary>
    public static void Reset() => mListData.Clear();

    /// <summary>Returns what the server has stored for a room; null if the room hasn't been loaded.</summary>
    public static UserItemPosition[]? GetList(string roomID) => mListData.GetValueOrDefault(roomID)?.pList;

    public static bool Save(string roomID, UserItemPositionEventHandler? callback) => GetInstance(roomID).Save(callback);

    /// <summary>
    /// Null as well for an item that is placed but not yet confirmed by the server.
    /// </summary>
    public static int? GetUserItemPositionID(string roomID, SceneObject? inObject) => GetInstance(roomID).GetUserItemPositionID(inObject);

    public static SceneObject? GetSceneObjectReference(string roomID, int? userItemPositionID) =>
        GetInstance(roomID).GetSceneObjectReference(userItemPositionID);

    /// <summary>
    /// Takes the position and rotation from the object's transform at the time of the call.
    /// </summary>
    public static void CreateObject(string roomID, SceneObject inObject, UserItemData inUserItemData, SceneObject? parentObject) =>
        GetInstance(roomID).CreateObject(inObject, inUserItemData, parentObject);

    public static void CreateObject(
        string roomID, SceneObject inObject, UserItemData inUserItemData, Vector3 position, Vector3 rotation, SceneObject? parentObject) =>
        GetInstance(roomID).CreateObject(inObject, inUserItemData, position, rotation, parentObject);

    public static void UpdateObject(string roomID, SceneObject? inObject, UserItemData? inUserItemData, SceneObject? parentObject) =>
        GetInstance(roomID).UpdateObject(inObject, inUserItemData, parentObject);

    public static void UpdateObject(
        string roomID, SceneObject? inObject, UserItemData? inUserItemData, Vector3 position, Vector3 rotation, SceneObject? parentObject) =>
        GetInstance(roomID).UpdateObject(inObject, inUserItemData, position, rotation, parentObject);

    public static void RemoveObject(string roomID, SceneObject? inObject) => GetInstance(roomID).RemoveObject(inObject);

    public static void RemoveObject(string roomID, UserItemPosition? userItemPosition) => GetInstance(roomID).RemoveObject(userItemPosition);

    /// <summary>
    /// Looks for this very instance, not for its room ID, which a newer instance may have taken
    /// over.
    /// </summary>
    internal static bool IsCurrent(UserItemPositionListData room) => mListData.ContainsValue(room);
}
