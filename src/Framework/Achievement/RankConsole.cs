/*
 * Registers three console commands at start that show or change the point records UserRankData
 * holds in memory. Each command parses its arguments, with fallbacks for missing or unreadable
 * ones, checks UserRankData.pIsReady, and then works on the record of one point type, through
 * AddPoints or by writing its RankID. Describe reads the record afterwards for the replies of
 * Player and Quorl, so they print the total after the change.
 */
using Veltrix.Achievement;

namespace Veltrix.Accounts;

/// <summary>Adds console commands that change the user's ranks and points locally; the server's values stay the same.</summary>
public class RankConsole : Component
{
    private const string NOT_READY = "ERROR: UserRankData object isn't ready.";

    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new Rank());
        VlxConsole.AddCommand(new Player());
        VlxConsole.AddCommand(new Quorl());
    }

    private static string Describe(int type)
    {
        // A type without a record reads as 0 points at rank 1, the same start that AddPoints gives
        // a new record.
        UserAchievementInfo? record = UserRankData.GetUserAchievementInfoByType(type);
        return $"{record?.AchievementPointTotal ?? 0} Rank = {record?.RankID ?? 1}";
    }

    private sealed class Rank() : VlxConsole.Command("Rank")
    {
        public override string Help() => "Rank <rank id> <point type> - sets rank. Does not affect server value";

        public override void Execute(List<string> args)
        {
            // A missing id gives -1 and an unreadable one gives 0, so the single check below
            // rejects both.
            int id = args.Count > 0 ? StringUtil.Parse(args[0], 0) : -1;
            int type = args.Count > 1 ? StringUtil.Parse(args[1], UserRankType.UserRank) : UserRankType.UserRank;
            if (id <= 0)
            {
                WriteLine("ERROR: Invalid rank ID.");
                return;
            }
            if (!UserRankData.pIsReady)
            {
                WriteLine(NOT_READY);
                return;
            }
            // Adding 0 points creates the missing record. AddPoints refuses UserRankType.PetRank,
            // so for that type the record stays null and the command ends without a reply.
            if (UserRankData.GetUserAchievementInfoByType(type) is null)
            {
                UserRankData.AddPoints(type, 0);
            }
            if (UserRankData.GetUserAchievementInfoByType(type) is { } record)
            {
                /// <summary>
                /// The point total stays as it is. A later AddPoints raises the rank again if the
                /// total reaches a higher one, but does not lower it.
                /// </summary>
                record.RankID = id;
                WriteLine($"Rank = {id} for type {type}");
            }
        }
    }

    private sealed class Player() : VlxConsole.Command("Player")
    {
        public override string Help() => "Player <xp (<type>) | addxp <points> (<type>)> ";

        public override void Execute(List<string> args)
        {
            // "addxp 50 3" gives 50 points, while "xp 3" gives 0, which from here on means that
            // the total is only shown.
            int points = args is ["addxp", var word, ..] ? StringUtil.Parse(word, 0) : 0;
            if (args is not ["xp", ..] && points < 1)
            {
                return;
            }
            if (!UserRankData.pIsReady)
            {
                WriteLine(NOT_READY);
                return;
            }
            // The type comes after the number for addxp but right after xp: index 2 in "addxp 50
            // 3", index 1 in "xp 3".
            int typeIndex = points > 0 ? 2 : 1;
            int type = args.Count > typeIndex ? StringUtil.Parse(args[typeIndex], UserRankType.UserRank) : UserRankType.UserRank;
            if (points > 0)
            {
                UserRankData.AddPoints(type, points);
            }
            WriteLine("XP = " + Describe(type));
        }
    }

    private sealed class Quorl() : VlxConsole.Command("Quorl")
    {
        private const int POINT_TYPE = 12;

        public override string Help() => "Quorl points <number>  - sets Quorl points. Does not affect server value";

        public override void Execute(List<string> args)
        {
            if (args is not ["points", ..])
            {
                WriteLine(args is [] ? "ERROR: Invalid command." : "ERROR: Wrong argument.");
                return;
            }
            if (args.Count == 1)
            {
                WriteLine("ERROR: Points value missing.");
            }
            int points = args.Count > 1 ? StringUtil.Parse(args[1], 0) : 0;
            if (points < 1)
            {
                WriteLine("ERROR: Points value should be more than 0.");
            }
            else if (!UserRankData.pIsReady)
            {
                WriteLine(NOT_READY);
            }
            else
            {
                // The number is added to the present total: with 40 points held, "points 10" leads
                // to 50.
                UserRankData.AddPoints(POINT_TYPE, points);
                WriteLine("Quorl Points = " + Describe(POINT_TYPE));
            }
        }
    }
}
