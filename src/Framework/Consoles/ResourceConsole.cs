/*
 * Registers a console command that passes a scene name to ResourceManager, with prompts from the
 * SceneList text asset.
 */
namespace Veltrix.Resources;

/// <summary>Adds the console command that loads a scene.</summary>
public class ResourceConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new LevelLoad());

    private sealed class LevelLoad : VlxConsole.Command
    {
        private readonly List<string> mLevels = [];

        public LevelLoad() : base("Load")
        {
            // Read once, when the command is created. If the asset is missing, there are just no
            // names to prompt.
            if (ResourceManager.LoadAssetFromResources("SceneList", typeof(TextAsset)) is TextAsset list)
            {
                mLevels.AddRange(list.Text.Split(["\r\n", "\n"], StringSplitOptions.RemoveEmptyEntries));
            }
        }

        public override string Help() => "Load <levelname>";

        public override List<string>? GetPrompts(List<string> args) => GetSingleWordPrompts(mLevels, args);

        public override void Execute(List<string> args)
        {
            if (args.Count > 0)
            {
                // The name isn't compared with mLevels, so scenes outside the list can be
                // requested too.
                ResourceManager.LoadLevel(args[0]);
            }
            else
            {
                WriteLine("The level to load is not specified");
            }
        }
    }
}
