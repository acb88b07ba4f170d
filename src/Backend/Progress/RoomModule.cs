/*
 * Reads and changes the placement of items in rooms, with RoomPlan doing the storage for one user
 * and room. Reading takes the user from the request, while changes go to the caller's own room.
 */
using Backend.Accounts;
using Backend.Services;
using Veltrix.Room;

namespace Backend.Progress;

/// <summary>Stores how users furnish their rooms.</summary>
internal sealed class RoomModule : IServiceModule
{
    private const int MaxNameLength = 100;

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.CreateTables(routes.State);
        RoomPlan.CreateTables(routes.State);

        routes.Add(new WebMethod(ServiceFamily.Content, "GetUserRoomItemPositions", AuthenticationKind.Token, call =>
        {
            List<UserItemPosition> placements = new RoomPlan(call.State, call.GetUser("userId"), call.Get("roomID")).Read();
            foreach (UserItemPosition placement in placements)
            {
                // The item's details are looked up in the catalogue on each read. A placement
                // without an ItemID is looked up as 0.
                placement.Item = routes.Catalogue.Find(placement.ItemID ?? 0);
            }
            return ServiceResponse.Xml(new UserItemPositionList { UserItemPosition = [.. placements] });
        }));
        routes.Add(new WebMethod(ServiceFamily.Content, "SetUserRoomItemPositions", static call =>
        {
            string room = call.Get("roomID");
            // The length is checked before the three lists are parsed or anything is stored; a
            // name of exactly 100 characters still passes.
            return room.Length <= MaxNameLength
                ? ServiceResponse.Xml(new RoomPlan(call.State, call.User!.Value, room).Change(
                    call.GetRecord<UserItemPositionSetRequest[]>("createXML"),
                    call.GetRecord<UserItemPositionSetRequest[]>("updateXML"),
                    call.GetRecord<int[]>("removeXML"),
                    call.Clock.GetUtcNow()))
                : throw new BadRequestException("the room's name is too long");
        }));
    }
}
