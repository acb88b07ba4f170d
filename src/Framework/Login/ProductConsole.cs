/*
 * Registers two independent console commands when the component starts. BuildServerType only
 * stores a name and clears the bundle cache, so the running game keeps its environment, whereas
 * GDPR changes a flag of the LoginManager at once and stores nothing.
 */
namespace Veltrix.Product;

/// <summary>Provides the console commands that choose the server environment for the next start and test the user agreement.</summary>
public class ProductConsole : Component
{
    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new BuildServerType());
        VlxConsole.AddCommand(new GDPRConsole());
    }

    private sealed class BuildServerType() : VlxConsole.Command("BuildServerType")
    {
        private const string KEY = "BuildServerType";

        /// <summary>
        /// Lower case is required here, because Execute converts the input before it compares: "QA"
        /// is found as "qa".
        /// </summary>
        private static readonly List<string> Options = ["dev", "qa", "staging", "live"];

        public override string Help() => "Build <qa|dev|staging|live>";

        /// <summary>
        /// Offers the names only while the single argument is still empty; after the first letter
        /// there are no prompts.
        /// </summary>
        public override List<string>? GetPrompts(List<string> args) => args is [""] ? Options : null;

        public override void Execute(List<string> args)
        {
            // No argument, or more than one, removes the stored choice.
            if (args.Count != 1)
            {
                Runtime.Current.Store.Remove(KEY);
                WriteLine("Build type set to app Default.");
                return;
            }
            string name = args[0].ToLowerInvariant();
            if (!Options.Contains(name))
            {
                WriteLine("Usage: BuildType Qa/Dev/Staging/Live");
                return;
            }
            Runtime.Current.Store.SetText(KEY, name);
            // The cached files belong to the other environment. Nothing outside the game's own cache is deleted.
            EngineLog.Info("Cache cleared : " + Runtime.Current.BundleCache.Clear());
            WriteLine($"Build type set to {name}. Quit & launch the app again");
        }
    }

    private sealed class GDPRConsole() : VlxConsole.Command("GDPR")
    {
        public override string Help() => "GDPR <0|1>";

        public override void Execute(List<string> args)
        {
            switch (args)
            {
                case []:
                    break;
                // Only the first argument counts. Before a LoginManager exists, even "0" and "1"
                // end in the error below.
                case ["0" or "1", ..] when LoginManager.pInstance != null:
                    LoginManager.pInstance.pTestUserPolicy = args[0] == "1";
                    WriteLine("GDPR is " + (LoginManager.pInstance.pTestUserPolicy ? "Enabled" : "Disabled"));
                    break;
                default:
                    WriteLine("Error GDPR command");
                    break;
            }
        }
    }
}
