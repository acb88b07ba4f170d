/*
 * Answers questions about ranks from two tables read at the start and from the points stored for
 * users and pets. AddTo hands the ranks to Points before it registers the web methods, and the
 * handlers share the loaded tables for as long as the backend runs. CreatePointsResponse lists a
 * user's totals, whereas GetRank works out the current and next rank directly from the rank table.
 */
using Backend.Accounts;
using Backend.Content;
using Backend.Pets;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>The web methods that return the ranks, their benefits, and the ranks that users have reached.</summary>
internal sealed class RankModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        ArrayOfUserRank ranks = ServerTable.Read<ArrayOfUserRank>(routes.Options, "Ranks");
        ArrayOfRankAttributeData attributes = ServerTable.Read<ArrayOfRankAttributeData>(routes.Options, "RankAttributes");
        AccountAccess.CreateTables(routes.State);
        PetStore.CreateTables(routes.State);
        // Points gets the same rows that GetRank uses, so both work from one set of thresholds.
        Points.SetRanks(routes.State, ranks.UserRank);

        Add("GetAllRanks", _ => ServiceResponse.Xml(ranks));
        Add("GetUserAchievements", static call => CreatePointsResponse(call.State, call.User!.Value));
        Add("GetAchievementsByUserID", static call => CreatePointsResponse(call.State, call.GetUser("userID")));
        // A pet's points are stored under its own EntityID, not its owner's, so the totals are
        // collected pet by pet. Only those of type PetRank are returned.
        Add("GetPetAchievementsByUserID", static call => ServiceResponse.Xml(new ArrayOfUserAchievementInfo
        {
            UserAchievementInfo = [.. PetStore.GetPets(call.State, call.GetUser("userID"))
                .SelectMany(pet => Points.GetTotals(call.State, pet.EntityID!.Value))
                .Where(static total => total.PointTypeID == UserRankType.PetRank)],
        }));
        Add("GetRankByUserID", call => ServiceResponse.Xml(GetRank(call.State, call.GetUser("userID"), ranks.UserRank)));
        // Returns one entry for each requested ID in the same order, repeated IDs included.
        Add("GetRankByUserIDs", call => ServiceResponse.Xml(new ArrayOfUserRankData
        {
            UserRank = [.. call.GetRecord<Guid[]>("userIDs").Select(user => GetRank(call.State, user, ranks.UserRank))],
        }));
        // This method belongs to another service family than the rest, so it can't use the local
        // Add.
        routes.Add(new WebMethod(ServiceFamily.ItemStore, "GetRankAttributeData", AuthenticationKind.Token, _ => ServiceResponse.Xml(attributes)));

        void Add(string name, Func<WebCall, ServiceResponse> handler) =>
            routes.Add(new WebMethod(ServiceFamily.Achievement, name, AuthenticationKind.Token, handler));
    }

    /// <summary>
    /// The totals come without a name that can be relied on here, so the user's display name is put
    /// into each before sending.
    /// </summary>
    private static ServiceResponse CreatePointsResponse(StateStore state, Guid user)
    {
        IReadOnlyList<UserAchievementInfo> totals = Points.GetTotals(state, user);
        string name = AccountAccess.GetDisplayName(state, user);
        foreach (UserAchievementInfo total in totals)
        {
            total.UserName = name;
        }
        return ServiceResponse.Xml(new ArrayOfUserAchievementInfo { UserAchievementInfo = [.. totals] });
    }

    /// <summary>
    /// Finds the rank for a user's points. The UserRank rows must be in ascending order of Value,
    /// because the last one that the points reach is taken as current.
    /// </summary>
    private static UserRankData GetRank(StateStore state, Guid user, IEnumerable<UserRank> ranks)
    {
        int points = Points.GetTotal(state, user, UserRankType.UserRank);
        UserRank[] userRanks = [.. ranks.Where(static rank => rank.PointTypeID == UserRankType.UserRank)];
        // With thresholds 0, 100 and 250, 120 points give index 1 as current and index 2 as next.
        // At 250 points there is no next row, so the last rank is returned as both. Points below
        // the first threshold give -1, which is raised to 0. Without any rows both ranks are null.
        int current = Math.Max(0, Array.FindLastIndex(userRanks, rank => rank.Value <= points));
        return new UserRankData
        {
            UserID = user,
            Points = points,
            CurrentRank = userRanks.ElementAtOrDefault(current),
            NextRank = userRanks.ElementAtOrDefault(current + 1) ?? userRanks.LastOrDefault(),
        };
    }
}
