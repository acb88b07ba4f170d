namespace Veltrix.Consoles;

/// <summary>Adds the console command that sets the login token for the next start.</summary>
public class TokenConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new Token());

    private sealed class Token() : VlxConsole.Command("Token")
    {
        public override string Help() => "Token <token>";

        public override void Execute(List<string> args)
        {
            Runtime.Current.Store.SetText("TOKEN", args[0]);
            WriteLine("Token set.  Will be used next time and removed.");
        }
    }
}
