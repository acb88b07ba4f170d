/*
 * Stores and checks where a user's things stand in one room, each placement tied to an inventory
 * entry and optionally to a parent placement that it stands on. Change works in one transaction:
 * it adds, then moves, then removes, and the first invalid entry ends it with the reason. Check
 * and IsInRoom decide whether an entry is valid, and GetParent then turns its parent reference
 * into a row ID. CreateTables must have run before an instance reads or changes anything.
 */
using Backend.State;
using Veltrix.Room;

namespace Backend.Progress;

/// <summary>The positions of the things in one room of a user. Each thing is an entry of the user's inventory, and disappears with it.</summary>
internal sealed class RoomPlan(StateStore state, Guid user, string room)
{
    /// <summary>
    /// Rows hold the user as this text, and queries compare against it, so a different Guid format
    /// would no longer match stored rows.
    /// </summary>
    private readonly string owner = user.ToString();

    public static void CreateTables(StateStore state)
    {
        Ledger.CreateTables(state);
        state.Upgrade(
            "rooms",
            $"""
            CREATE TABLE placement (
                id INTEGER PRIMARY KEY AUTOINCREMENT, user TEXT NOT NULL, room TEXT NOT NULL, entry INTEGER NOT NULL REFERENCES inventory ON DELETE CASCADE,
                x REAL, y REAL, z REAL, turnX REAL, turnY REAL, turnZ REAL, parent INTEGER REFERENCES placement ON DELETE SET NULL, changed INTEGER NOT NULL)
            """,
            $"CREATE INDEX placementOfUser ON placement (user, room)",
            $"CREATE INDEX placementOfEntry ON placement (entry)",
            $"CREATE INDEX placementOnParent ON placement (parent)");
    }

    /// <summary>
    /// The item and its uses come from the joined inventory row, the rest from the placement. The
    /// callback reads columns by position, so a change to the SELECT list must be repeated there.
    /// </summary>
    public List<UserItemPosition> Read() => state.Query(
        $"""
        SELECT placement.id, entry, item, uses, x, y, z, turnX, turnY, turnZ, parent, changed FROM placement JOIN inventory ON inventory.id = entry
        WHERE placement.user = {owner} AND room = {room} ORDER BY placement.id
        """,
        static row => new UserItemPosition
        {
            UserItemPositionID = row.GetInt32(0),
            UserInventoryCommonID = row.GetInt32(1),
            ItemID = row.GetInt32(2),
            Uses = row.GetInt32(3),
            PositionX = ReadNumber(row, 4),
            PositionY = ReadNumber(row, 5),
            PositionZ = ReadNumber(row, 6),
            RotationX = ReadNumber(row, 7),
            RotationY = ReadNumber(row, 8),
            RotationZ = ReadNumber(row, 9),
            ParentID = row.IsDBNull(10) ? null : row.GetInt32(10),
            InvLastModifiedDate = DateTimeOffset.FromUnixTimeSeconds(row.GetInt64(11)).DateTime,
        });

    /// <summary>Makes all changes, or none if one of them is invalid.</summary>
    public UserItemPositionSetResponse Change(UserItemPositionSetRequest[] added, UserItemPositionSetRequest[] moved, int[] removed, DateTimeOffset now)
    {
        // Holds the new row IDs in the order of the added list, so that ids[i] belongs to
        // added[i]. ParentIndex points into this list.
        var ids = new List<int>(added.Length);
        // The callback can only return whether it succeeded, so the reason for a failure leaves
        // through this captured variable.
        ItemPositionValidationResult result = ItemPositionValidationResult.Valid;
        bool isDone = state.InTransaction(() =>
        {
            foreach (UserItemPositionSetRequest placement in added)
            {
                // The database assigns the ID of a new row, so a request that already carries one
                // is refused.
                if (placement.UserItemPositionID is not null)
                {
                    result = ItemPositionValidationResult.PositionIDInNewItem;
                    return false;
                }
                // A new thing can only stand on one that comes before it in the list.
                if ((result = Check(placement, ids)) != ItemPositionValidationResult.Valid)
                {
                    return false;
                }
                // The ID is appended only after the insert, so the list holds just the earlier
                // things while this one is checked. With a table first and a lamp second, the lamp
                // may use ParentIndex 0, but 1 is out of range.
                ids.Add(state.QueryValue<int>(
                    $"""
                    INSERT INTO placement (user, room, entry, x, y, z, turnX, turnY, turnZ, parent, changed) VALUES (
                        {owner}, {room}, {placement.UserInventoryCommonID}, {placement.PositionX}, {placement.PositionY}, {placement.PositionZ},
                        {placement.RotationX}, {placement.RotationY}, {placement.RotationZ}, {GetParent(placement, ids)}, {now.ToUnixTimeSeconds()})
                    RETURNING id
                    """));
            }
            foreach (UserItemPositionSetRequest placement in moved)
            {
                // The thing must already be in this room of this user, and it cannot stand on
                // itself.
                if (!IsInRoom(placement.UserItemPositionID) || placement.ParentID == placement.UserItemPositionID)
                {
                    result = ItemPositionValidationResult.PositionIDInvalid;
                    return false;
                }
                // The list is complete by now, so a moved thing can stand on anything added in the
                // same call.
                if ((result = Check(placement, ids)) != ItemPositionValidationResult.Valid)
                {
                    return false;
                }
                // The ID alone is enough in the WHERE clause because IsInRoom has already matched
                // it with the user and room.
                state.Execute(
                    $"""
                    UPDATE placement SET
                        entry = {placement.UserInventoryCommonID}, x = {placement.PositionX}, y = {placement.PositionY}, z = {placement.PositionZ},
                        turnX = {placement.RotationX}, turnY = {placement.RotationY}, turnZ = {placement.RotationZ}, parent = {GetParent(placement, ids)},
                        changed = {now.ToUnixTimeSeconds()}
                    WHERE id = {placement.UserItemPositionID}
                    """);
            }
            // Removal comes last, so a request can first move things off a parent that it then
            // removes. Whatever still stands on a removed thing stays in the room with its parent
            // set to null, by the table's foreign key.
            foreach (int id in removed)
            {
                // It is no error if the thing is already gone.
                state.Execute($"DELETE FROM placement WHERE id = {id} AND user = {owner} AND room = {room}");
            }
            return true;
        });
        // After a failure the list may hold IDs of inserts that were undone, so an empty list is
        // returned instead.
        return new UserItemPositionSetResponse { Success = isDone, Result = result, CreatedUserItemPositionIDs = isDone ? [.. ids] : [] };
    }

    /// <summary>
    /// ParentIndex wins over ParentID if both are set. The index is not tested here, so Check must
    /// have accepted the placement first.
    /// </summary>
    private static int? GetParent(UserItemPositionSetRequest placement, List<int> ids) => placement.ParentIndex is { } index ? ids[index] : placement.ParentID;

    /// <summary>
    /// GetDouble throws on a database null, so a missing coordinate is tested for and passed on as
    /// null.
    /// </summary>
    private static double? ReadNumber(Microsoft.Data.Sqlite.SqliteDataReader row, int column) => row.IsDBNull(column) ? null : row.GetDouble(column);

    /// <summary>
    /// The first rule that fails decides the result: the index must lie within the things added so
    /// far, a ParentID used without an index must be in this room, and the inventory entry must
    /// belong to the user.
    /// </summary>
    private ItemPositionValidationResult Check(UserItemPositionSetRequest placement, List<int> ids) =>
        placement.ParentIndex is { } index && (index < 0 || index >= ids.Count) ? ItemPositionValidationResult.ParentIndexOutofRange
        : placement.ParentIndex is null && placement.ParentID is not null && !IsInRoom(placement.ParentID) ? ItemPositionValidationResult.ParentIDInvalid
        : state.QueryValue<long>($"SELECT count(*) FROM inventory WHERE id = {placement.UserInventoryCommonID} AND user = {owner}") == 0
            ? ItemPositionValidationResult.CommonInventoryIDInvalid
        : ItemPositionValidationResult.Valid;

    /// <summary>
    /// IDs are unique across the whole table, so the user and room must match too; otherwise an ID
    /// from another room would pass.
    /// </summary>
    private bool IsInRoom(int? placement) =>
        state.QueryValue<long>($"SELECT count(*) FROM placement WHERE id = {placement} AND user = {owner} AND room = {room}") > 0;
}
