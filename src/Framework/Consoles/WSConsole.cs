/*
 * Registers a command that stores the choice under WebService.FORCE_HTTP and passes it to
 * WebService.SetURLs in the same step.
 */
namespace Veltrix.Consoles;

/// <summary>Adds the console command that switches web-service calls to unencrypted HTTP.</summary>
public class WSConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new WSCommand());

    private sealed class WSCommand() : VlxConsole.Command("WS")
    {
        public override string Help() => "Set WebService call urls";

        public override void Execute(List<string> args)
        {
            // The first word must be the setting's name, in any letter case; other words end the
            // command without output.
            if (!args[0].Equals(WebService.FORCE_HTTP, StringComparison.OrdinalIgnoreCase))
            {
                return;
            }
            if (args.Count < 2)
            {
                WriteLine("Argument missing");
                return;
            }
            // Only the number 1 turns the setting on; 0 or 2, for example, turns it off.
            bool isForced = StringUtil.Parse(args[1], 0) == 1;
            Runtime.Current.Store.SetInt(WebService.FORCE_HTTP, isForced ? 1 : 0);
            WebService.SetURLs(isForced);
            WriteLine("forceHTTP turned " + (isForced ? "ON" : "OFF"));
        }
    }
}
