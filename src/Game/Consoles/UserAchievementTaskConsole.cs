/*
 * Registers one console command for the player's achievements and one for those of the clan. Both
 * read an action and a number from the arguments and pass them to the achievement services or to
 * the reward display. An unknown action prints an error, while a known one with a missing or
 * unreadable number mostly does nothing. The one value kept between calls is the item of the last
 * reward pack.
 */
using System.Globalization;
using Brindlemoor.Screens;
using Veltrix.Achievement;
using Veltrix.Profile;

namespace Brindlemoor.Events;

/// <summary>Adds the console commands that set and reset achievements and show their rewards.</summary>
public class UserAchievementTaskConsole : Component
{
    private const string ERROR = "ERROR ";

    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new AchCheat());
        VlxConsole.AddCommand(new ClanAchCheat());
    }

    /// <summary>
    /// Fills the callback parameter of service calls whose outcome the commands do not report.
    /// </summary>
    private static void Ignore(string inType, ServiceEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
    }

    private sealed class AchCheat() : VlxConsole.Command("AchCheat")
    {
        /// <summary>
        /// Remembers the last pack, so "RedeemPack" without a number shows it again; it is 0 until
        /// a number has been given.
        /// </summary>
        private int mItemID;

        public override string Help() => "AchCheat";

        public override void Execute(List<string> args)
        {
            string? word = args.Count > 1 ? args[1] : null;
            // Parsed once for the cases that take one number. Reset reads the word itself, because
            // it accepts a list.
            bool isNumber = StringUtil.TryParse(word, out int number);
            switch (args is [] ? "" : args[0].ToUpperInvariant())
            {
                case "SET":
                    if (isNumber)
                    {
                        Set(number, args.Count == 3 ? args[2] : null);
                    }
                    break;
                case "SETACH":
                    if (isNumber)
                    {
                        AchievementService.SetUserAchievementAndGetReward(number, Ignore, null);
                    }
                    break;
                case "REDEEM":
                    if (isNumber)
                    {
                        Redeem(number);
                    }
                    break;
                case "REDEEMPACK":
                    mItemID = word is null ? mItemID : int.Parse(word, CultureInfo.InvariantCulture);
                    UiRewardDisplay.DisplayRewardDrop(display => display.AddPackRewards(mItemID), container: null, allowSell: false);
                    break;
                case "RESET":
                    if (word is not null)
                    {
                        // "12,15" gives the ids 12 and 15. The whole list is parsed before the
                        // service is called, so a piece that is no number throws and nothing is
                        // reset.
                        List<int> ids = [.. Array.ConvertAll(word.Split(','), static id => int.Parse(id, CultureInfo.InvariantCulture))];
                        AchievementService.ResetUserAchievementPointTotal(ids, Ignore, null);
                    }
                    break;
                default:
                    WriteLine(ERROR);
                    break;
            }
        }

        private void Set(int id, string? amount)
        {
            // Without an amount the task is set by its id alone; with one, a task carrying those
            // points is built for the user. An amount that is no number changes nothing.
            if (amount is null)
            {
                WriteLine("setting " + id);
                UserAchievementTask.Set(id, "", displayRewards: false, achievementInfoID: 0, callback: null, userdata: null);
            }
            else if (StringUtil.TryParse(amount, out int points))
            {
                WriteLine($"setting {id}Amount : {points}");
                UserAchievementTask.Set([new AchievementTask(id, "", 0, points, AchievementOwner.USER)]);
            }
        }

        private static void Redeem(int group)
        {
            // Both tests must pass: the group has a task, and its reward is available now.
            // Otherwise the command ends without opening the display.
            if (RedeemableAchievements.FindAchievementTask(group) is { } task && RedeemableAchievements.GetRedeemStatus(task) == RedeemStatus.Available)
            {
                UiRewardDisplay.DisplayRewardDrop(
                    display =>
                    {
                        // The reward is added first, because the next call redeems what the
                        // display holds.
                        display.AddRedeemableAchievmentReward(task);
                        display.RedeemAllRewards();
                    },
                    container: null,
                    allowSell: false);
            }
        }
    }

    private sealed class ClanAchCheat() : VlxConsole.Command("ClanAchCheat")
    {
        public override string Help() => "ClanAchCheat";

        public override void Execute(List<string> args)
        {
            // Set is the only action here; no arguments or another action print the error.
            if (args is not [var action, ..] || !action.Equals("Set", StringComparison.OrdinalIgnoreCase))
            {
                WriteLine(ERROR);
            }
            else if (args.Count > 1 && StringUtil.TryParse(args[1], out int id))
            {
                // One pattern covers a profile that is not loaded, a missing group id and an empty
                // one, so the call below gets a real clan id.
                if (UserProfile.pProfileData?.GetGroupID(0) is not { Length: > 0 } clan)
                {
                    WriteLine("ERROR: The player has no clan.");
                    return;
                }
                WriteLine("setting Clan Achievement " + id);
                // The GROUP owner and the clan id make this count for the clan instead of the
                // player. No callback is passed, so the line above is the only feedback.
                UserAchievementTask.Set(clan, id, AchievementOwner.GROUP, "", displayRewards: false, achievementInfoID: 0, callback: null, userdata: null);
            }
        }
    }
}
