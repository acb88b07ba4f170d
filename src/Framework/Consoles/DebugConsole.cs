/*
 * Registers two console commands when the component starts. Debug either sets the log level or
 * runs a named subcommand for the overlay, the debug lines, the memory manager or a memory dump.
 * DebugMask switches single bits of VlxDebug._Mask. The commands keep no state of their own: they
 * change static fields or objects that they look up at each call, and do nothing if the overlay or
 * the memory manager doesn't exist.
 */
using System.Globalization;

namespace Veltrix.Consoles;

/// <summary>Adds console commands for the debug level, its masks and the memory manager.</summary>
public class DebugConsole : Component
{
    protected override void OnStarted()
    {
        VlxConsole.AddCommand(new SetDebug());
        VlxConsole.AddCommand(new DebugMask());
    }

    private static int ParseNumber(string text) => int.Parse(text, CultureInfo.InvariantCulture);

    private sealed class SetDebug() : VlxConsole.Command("Debug")
    {
        private static readonly List<string> Levels = ["0", "10", "50", "100"];

        public override string Help() => "Debug <level>";

        /// <summary>
        /// The levels are offered only while the single argument is still empty; null means no
        /// prompts.
        /// </summary>
        public override List<string>? GetPrompts(List<string> args) => args is [""] ? Levels : null;

        public override void Execute(List<string> args)
        {
            switch (args[0].ToUpperInvariant())
            {
                case "SHOW":
                    // Without a number the null makes ShowOverlay toggle; "Debug show 0" hides the
                    // overlay, and any other number shows it.
                    ShowOverlay(args.Count > 1 ? ParseNumber(args[1]) != 0 : null);
                    break;
                case "LINES":
                    DebugLines lines = Runtime.Current.DebugLines;
                    lines.IsShown = args.Count > 1 ? ParseNumber(args[1]) != 0 : !lines.IsShown;
                    break;
                case "MEMWARN":
                    UseMemoryManager(manager => manager.Send("OnReceivedMemoryWarning", "dbgMsg"));
                    break;
                case "LMT":
                    // The arguments are parsed inside the lambda, so they are read only if there
                    // is a memory manager.
                    UseMemoryManager(manager => manager._LowMemoryThreshold = ParseRange(args));
                    break;
                case "MMT":
                    UseMemoryManager(manager => manager._MediumMemoryThreshold = ParseRange(args));
                    break;
                case "HMT":
                    UseMemoryManager(manager => manager._HighMemoryThreshold = ParseRange(args));
                    break;
                case "MEMDUMP":
                    MemDump.WriteToFile(args.Count > 1 ? "_" + args[1] : "");
                    break;
                case "SHOWERROR" when args.Count > 1:
                    VlxDebug._IsOverridenToError = StringUtil.Parse(args[1], false);
                    WriteLine("Debug Logs overriden to error: " + VlxDebug._IsOverridenToError);
                    break;
                default:
                    // A single word that is no subcommand is taken as the level, so "Debug 50"
                    // sets it to 50. Unknown words with further arguments are ignored.
                    if (args.Count == 1)
                    {
                        VlxDebug._Level = ParseNumber(args[0]);
                        WriteLine("Debug Level = " + VlxDebug._Level);
                    }
                    break;
            }
        }

        /// <summary>
        /// Skips the subcommand at index 0: "Debug lmt 100 200" gives new MinMax(100, 200).
        /// </summary>
        private static MinMax ParseRange(List<string> args) => new(ParseNumber(args[1]), ParseNumber(args[2]));

        private static void UseMemoryManager(Action<MemoryManager> action)
        {
            if (MemoryManager.pInstance != null)
            {
                action(MemoryManager.pInstance);
            }
        }

        private static void ShowOverlay(bool? isShown)
        {
            SceneObject? owner = Finder.ByName("PfUIDebugInfo");
            if (owner != null && owner.TryGet(out UiDebugInfo? overlay))
            {
                overlay.pVisible = isShown ?? !overlay.pVisible;
            }
        }
    }

    private sealed class DebugMask() : VlxConsole.Command("DebugMask")
    {
        public override string Help() => "DebugMask <mask> <1|0>";

        public override void Execute(List<string> args)
        {
            // With fewer than two arguments the mask stays as it is and is only printed.
            if (args.Count >= 2)
            {
                uint mask = uint.Parse(args[0], CultureInfo.InvariantCulture);
                bool isOn = ParseNumber(args[1]) != 0;
                // Changes only the bits given: from mask 5, "DebugMask 2 1" gives 7, and
                // "DebugMask 4 0" gives 1.
                VlxDebug._Mask = isOn ? VlxDebug._Mask | mask : VlxDebug._Mask & ~mask;
                WriteLine($"DebugMask {mask} {(isOn ? "added" : "cleared")}");
            }
            WriteLine("DebugMask is " + VlxDebug._Mask);
        }
    }
}
