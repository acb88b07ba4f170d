/*
 * Registers a console command that changes the coins through Money, asks for the change to be sent
 * without the usual delay, and prints the expected total.
 */
using System.Globalization;

namespace Veltrix.Currency;

/// <summary>Provides the console command that adds coins.</summary>
public class MoneyConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new AddMoney());

    private sealed class AddMoney() : VlxConsole.Command("MoneyAdd")
    {
        public override string Help() => "Add Money <amount> - adds amount to the current total";

        public override void Execute(List<string> args)
        {
            // Without an argument the amount is -1, so the command spends one coin.
            int amount = args.Count == 0 ? -1 : StringUtil.Parse(args[0], 0);
            // AddMoney ignores calls until the amounts are available, so a total printed then
            // would be wrong.
            if (!Money.pIsReady)
            {
                WriteLine("ERROR: Money object isn't ready.");
                return;
            }
            Money.AddMoney(amount, bForceUpdate: true);
            // The total doesn't include a change that is being sent.
            WriteLine("New Money Total is " + (amount + Money.pGameCurrency).ToString(CultureInfo.InvariantCulture));
        }
    }
}
