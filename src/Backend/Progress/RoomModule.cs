using Backend.Accounts;
using Backend.Services;
using Veltrix.Room;

namespace Backend.Progress;

/// <summary>Keeps how users furnish their rooms.</summary>
internal sealed class RoomModule : IServiceModule
{
    private const int LongestName = 100;

    public void AddTo(ServiceRoutes routes)
    {
        AccountAccess.Prepare(routes.State);
        RoomPlan.Prepare(routes.State);

        routes.Add(new WebMethod(ServiceFamily.Content, "GetUserRoomItemPositions", call =>
        {
            List<UserItemPosition> placements = new RoomPlan(call.State, call.GetUser("userId"), call.Get("roomID")).Read();
            foreach (UserItemPosition placement in placements)
            {
                placement.Item = routes.Catalogue.Find(placement.ItemID ?? 0);
            }
            return WebAnswer.Xml(new UserItemPositionList { UserItemPosition = [.. placements] });
        }) { Demands = Proof.Token });
        routes.Add(new WebMethod(ServiceFamily.Content, "SetUserRoomItemPositions", static call =>
        {
            string room = call.Get("roomID");
            return room.Length <= LongestName
                ? WebAnswer.Xml(new RoomPlan(call.State, call.User!.Value, room).Change(
                    call.GetRecord<UserItemPositionSetRequest[]>("createXML"), call.GetRecord<UserItemPositionSetRequest[]>("updateXML"), call.GetRecord<int[]>("removeXML"), call.Clock.GetUtcNow()))
                : throw new BadCallException("the room's name is too long");
        }));
    }
}
