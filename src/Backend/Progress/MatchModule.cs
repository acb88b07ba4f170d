/*
 * Offers invented players as allies and remembers with whom a user has played. AddTo creates their
 * accounts and keeps their IDs for both web methods. InitiateMatch writes a cooldown for each
 * chosen partner to playedWith, and Suggest reads it to leave those partners out of
 * GetSuggestedFriendList. Both sides store and compare IDs in the text form of Guid.ToString,
 * which the exact lookups depend on.
 */
using Backend.Accounts;
using Backend.Friends;
using Backend.Services;
using Backend.State;
using Veltrix.Accounts;

namespace Backend.Progress;

/// <summary>Suggests invented players whose creatures can be allies in a battle. After a victory, the ally's owner is not suggested for a while.</summary>
internal sealed class MatchModule : IServiceModule
{
    /// <summary>
    /// Limits new cooldowns and also tells Suggest which stored ones are plausible. Both uses need
    /// the same value, or valid cooldowns would be ignored.
    /// </summary>
    private static readonly TimeSpan MaxCooldown = TimeSpan.FromDays(1);

    public void AddTo(ServiceRoutes routes)
    {
        routes.State.Upgrade(
            "matches",
            $"CREATE TABLE playedWith (user TEXT NOT NULL, partner TEXT NOT NULL, until INTEGER NOT NULL, PRIMARY KEY (user, partner)) WITHOUT ROWID");
        Friendships.CreateTables(routes.State);
        Guid[] players = [.. InventedPlayers.CreateAccounts(routes).Select(static player => player.userId)];

        routes.Add(new WebMethod(ServiceFamily.MatchSystem, "GetSuggestedFriendList", call => ServiceResponse.Xml(new SuggestFriendListResponse
        {
            result = [.. Suggest(call, players, call.GetRecord<SuggestFriendListRequest>("request"))],
        })));
        routes.Add(new WebMethod(ServiceFamily.MatchSystem, "InitiateMatch", call =>
        {
            InitiateMatchRequest match = call.GetRecord<InitiateMatchRequest>("request");
            string user = call.User!.Value.ToString();
            // The case is ignored because the game may write the ID in capitals. The rows below
            // use the caller's own ID in its normal form, so that Suggest finds them.
            if (!user.Equals(match.userId, StringComparison.OrdinalIgnoreCase))
            {
                throw new BadRequestException("the match does not belong to the caller");
            }
            // The requested minutes are forced into 0 to 1440: 2000 becomes one day, and -5
            // becomes 0, which ends the cooldown at once because Suggest only counts times later
            // than now.
            long until = call.Clock.GetUtcNow().AddMinutes(Math.Clamp(match.ExpiryMin, 0, MaxCooldown.TotalMinutes)).ToUnixTimeSeconds();
            // Going through the known players, not the request's list, drops unknown IDs and
            // repeated ones. A missing list counts as empty.
            foreach (Guid partner in players.Where(player => (match.PartnerList ?? []).Contains(player.ToString(), StringComparer.OrdinalIgnoreCase)))
            {
                // A repeated match with the same partner overwrites the old end time, even if the
                // new one is earlier.
                call.State.Execute($"INSERT OR REPLACE INTO playedWith VALUES ({user}, {partner.ToString()}, {until})");
            }
            return ServiceResponse.Xml(true);
        }));
    }

    /// <summary>
    /// Builds the suggestions lazily, so the database lookups for each player happen only while the
    /// caller fills the response, and stop once enough players are found.
    /// </summary>
    private static IEnumerable<SuggestFriendListResult> Suggest(WebCall call, Guid[] players, SuggestFriendListRequest request)
    {
        StateStore state = call.State;
        DateTimeOffset now = call.Clock.GetUtcNow();
        // A cooldown that ends later than any new one could was stored before the clock was set back, so it is ignored.
        HashSet<string> onCooldown = [.. state.Query(
            $"""
            SELECT partner FROM playedWith
            WHERE user = {call.User!.Value.ToString()} AND until > {now.ToUnixTimeSeconds()} AND until <= {(now + MaxCooldown).ToUnixTimeSeconds()}
            """,
            static row => row.GetString(0))];
        // The list starts at another player each day, so that the user meets them all.
        int first = players.Length > 0 ? (int)(now.ToUnixTimeSeconds() / (24 * 60 * 60) % players.Length) : 0;
        // With 5 players on day 20003, first is 3 and the order is 3, 4, 0, 1, 2. The index is
        // assigned after friends and players on cooldown are gone, so the invented dates start one
        // hour ago and go back an hour for each remaining player. The points and date filters come
        // later and can leave gaps in these hours. The count is applied last, so players dropped
        // by a filter don't use up places.
        return players.Skip(first).Concat(players.Take(first))
            .Where(player => !onCooldown.Contains(player.ToString()) && Friendships.Find(state, call.User!.Value, player) is null)
            .Select((player, index) => new SuggestFriendListResult
            {
                userId = player,
                userDisplayName = AccountAccess.GetDisplayName(state, player),
                totalPoints = Points.GetTotal(state, player, request.pointtype),
                datePlayed = now.DateTime.AddHours(-1 - index),
            })
            .Where(player => player.totalPoints >= request.pointsRange.pointstart
                && player.totalPoints <= request.pointsRange.pointsend
                && player.datePlayed >= request.fromDate)
            .Select(player =>
            {
                // The pairs are read only for players that passed the filters above. Null becomes
                // an empty array, because the next filter reads its length.
                player.pairs = PairStore.Read(state, player.userId, request.pairID).Pairs ?? [];
                return player;
            })
            // A player without shared pairs has no creature that could help.
            .Where(static player => player.pairs.Length > 0)
            .Take(Math.Max(request.count, 0));
    }
}
