/*
 * Registers a console command that rewrites the stored streak so that a chosen day of the login
 * bonus can be claimed. The command first needs the server time and the bonus, then loads the
 * gameplay data, stores an invented last claim in it and passes it to OnGamePlayDataReady.
 */
namespace Brindlemoor.Events;

/// <summary>Adds the console command that makes a day of the login bonus ready to claim.</summary>
public class DailyBonusConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new DailyBonusCheat());

    private sealed class DailyBonusCheat() : VlxConsole.Command("DailyBonus")
    {
        public override string Help() => "DailyBonus <day>";

        public override void Execute(List<string> args)
        {
            if (args.Count == 0)
            {
                WriteLine("Wrong input!!");
            }
            else if (!ServerTime.pIsReady || DailyBonusAndPromo.pInstance is not { } bonus)
            {
                WriteLine("Server Time did not start yet!!!");
            }
            else
            {
                int day = StringUtil.Parse(args[0], 0);
                // With 28 days, input 5 gives 4, and input 0 stands for the last day and gives 27.
                // Input 29 gives 28, a finished calendar, which is therefore dated two days back
                // instead of one.
                int lastClaimedDay = Math.Max(1, day == 0 ? bonus.MaxDayCount : day) - 1;
                WriteLine("Daily Bonus cheat is processing..!");
                PairData.Load(bonus.pGameplayPairDataID, (pairs, userData) =>
                {
                    if (pairs is not null)
                    {
                        // The requested day can be claimed if the one before it was claimed yesterday.
                        bonus.StoreStreak(pairs, DailyBonusAndPromo.pToday.AddDays(lastClaimedDay < bonus.MaxDayCount ? -1 : -2), lastClaimedDay);
                        WriteLine("Daily Bonus cheat is now done!!");
                        bonus.OnGamePlayDataReady(pairs, userData);
                    }
                });
            }
        }
    }
}
