using Backend.Accounts;
using Backend.Content;
using Backend.Pets;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;
using Veltrix.Achievement;

namespace Backend.Progress;

/// <summary>Tells the ranks, what comes with them, and who has reached which.</summary>
internal sealed class RankModule : IServiceModule
{
    public void AddTo(ServiceRoutes routes)
    {
        ArrayOfUserRank ranks = ServerTable.Read<ArrayOfUserRank>(routes.Options, "Ranks");
        ArrayOfRankAttributeData attributes = ServerTable.Read<ArrayOfRankAttributeData>(routes.Options, "RankAttributes");
        AccountAccess.Prepare(routes.State);
        PetStore.Prepare(routes.State);
        Points.SetRanks(routes.State, ranks.UserRank);

        Add("GetAllRanks", _ => WebAnswer.Xml(ranks));
        Add("GetUserAchievements", static call => Answer(call.State, call.User!.Value));
        Add("GetAchievementsByUserID", static call => Answer(call.State, call.GetUser("userID")));
        Add("GetPetAchievementsByUserID", static call => WebAnswer.Xml(new ArrayOfUserAchievementInfo
        {
            UserAchievementInfo = [.. PetStore.Of(call.State, call.GetUser("userID")).SelectMany(pet => Points.Of(call.State, pet.EntityID!.Value)).Where(static total => total.PointTypeID == UserRankType.PetRank)],
        }));
        Add("GetRankByUserID", call => WebAnswer.Xml(RankOf(call.State, call.GetUser("userID"), ranks.UserRank)));
        Add("GetRankByUserIDs", call => WebAnswer.Xml(new ArrayOfUserRankData
        {
            UserRank = [.. call.GetRecord<Guid[]>("userIDs").Select(user => RankOf(call.State, user, ranks.UserRank))],
        }));
        routes.Add(new WebMethod(ServiceFamily.ItemStore, "GetRankAttributeData", _ => WebAnswer.Xml(attributes)) { Demands = Proof.Token });

        void Add(string name, Func<WebCall, WebAnswer> answer) => routes.Add(new WebMethod(ServiceFamily.Achievement, name, answer) { Demands = Proof.Token });
    }

    private static WebAnswer Answer(StateStore state, Guid user)
    {
        IReadOnlyList<UserAchievementInfo> totals = Points.Of(state, user);
        string name = AccountAccess.NameOf(state, user);
        foreach (UserAchievementInfo total in totals)
        {
            total.UserName = name;
        }
        return WebAnswer.Xml(new ArrayOfUserAchievementInfo { UserAchievementInfo = [.. totals] });
    }

    private static UserRankData RankOf(StateStore state, Guid user, IEnumerable<UserRank> ranks)
    {
        int points = Points.TotalOf(state, user, UserRankType.UserRank);
        UserRank[] levels = [.. ranks.Where(static rank => rank.PointTypeID == UserRankType.UserRank)];
        int current = Math.Max(0, Array.FindLastIndex(levels, rank => rank.Value <= points));
        return new UserRankData
        {
            UserID = user,
            Points = points,
            CurrentRank = levels.ElementAtOrDefault(current),
            NextRank = levels.ElementAtOrDefault(current + 1) ?? levels.LastOrDefault(),
        };
    }
}
