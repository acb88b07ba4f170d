using Backend.Accounts;
using Backend.Friends;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Progress;

/// <summary>Suggests players to fight beside. Whoever has just done so rests for a while.</summary>
internal sealed class MatchModule : IServiceModule
{
    private static readonly TimeSpan LongestRest = TimeSpan.FromDays(1);

    public void AddTo(ServiceRoutes routes)
    {
        routes.State.Upgrade(
            "matches",
            $"CREATE TABLE playedWith (user TEXT NOT NULL, partner TEXT NOT NULL, until INTEGER NOT NULL, PRIMARY KEY (user, partner)) WITHOUT ROWID");
        Friendships.Prepare(routes.State);
        Guid[] players = [.. PublicPlayers.Introduce(routes).Select(static player => player.userId)];

        routes.Add(new WebMethod(ServiceFamily.MatchSystem, "GetSuggestedFriendList", call => WebAnswer.Xml(new SuggestFriendListResponse
        {
            result = [.. Suggest(call, players, call.GetRecord<SuggestFriendListRequest>("request"))],
        })));
        routes.Add(new WebMethod(ServiceFamily.MatchSystem, "InitiateMatch", call =>
        {
            InitiateMatchRequest match = call.GetRecord<InitiateMatchRequest>("request");
            string user = call.User!.Value.ToString();
            if (!user.Equals(match.userId, StringComparison.OrdinalIgnoreCase))
            {
                throw new BadCallException("the match is not the caller's");
            }
            long until = call.Clock.GetUtcNow().AddMinutes(Math.Clamp(match.ExpiryMin, 0, LongestRest.TotalMinutes)).ToUnixTimeSeconds();
            foreach (Guid partner in players.Where(player => (match.PartnerList ?? []).Contains(player.ToString(), StringComparer.OrdinalIgnoreCase)))
            {
                call.State.Execute($"INSERT OR REPLACE INTO playedWith VALUES ({user}, {partner.ToString()}, {until})");
            }
            return WebAnswer.Xml(true);
        }));
    }

    private static IEnumerable<SuggestFriendListResult> Suggest(WebCall call, Guid[] players, SuggestFriendListRequest wanted)
    {
        StateStore state = call.State;
        DateTimeOffset now = call.Clock.GetUtcNow();
        // An end beyond the longest rest was reckoned with a clock that has been set back since.
        HashSet<string> resting = [.. state.Query(
            $"SELECT partner FROM playedWith WHERE user = {call.User!.Value.ToString()} AND until > {now.ToUnixTimeSeconds()} AND until <= {(now + LongestRest).ToUnixTimeSeconds()}",
            static row => row.GetString(0))];
        // Every day others come first, so that one meets them all.
        int first = players.Length > 0 ? (int)(now.ToUnixTimeSeconds() / (24 * 60 * 60) % players.Length) : 0;
        return players.Skip(first).Concat(players.Take(first))
            .Where(player => !resting.Contains(player.ToString()) && Friendships.Find(state, call.User!.Value, player) is null)
            .Select((player, place) => new SuggestFriendListResult
            {
                userId = player,
                userDisplayName = AccountAccess.NameOf(state, player),
                totalPoints = Points.TotalOf(state, player, wanted.pointtype),
                datePlayed = now.DateTime.AddHours(-1 - place),
            })
            .Where(player => player.totalPoints >= wanted.pointsRange.pointstart && player.totalPoints <= wanted.pointsRange.pointsend && player.datePlayed >= wanted.fromDate)
            .Select(player =>
            {
                player.pairs = PairStore.Read(state, player.userId, wanted.pairID).Pairs ?? [];
                return player;
            })
            // Who shares nothing has no creature that could help.
            .Where(static player => player.pairs.Length > 0)
            .Take(Math.Max(wanted.count, 0));
    }
}
