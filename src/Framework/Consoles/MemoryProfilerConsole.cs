/*
 * Registers a console command that creates a scene object with the in-game memory profiler.
 */
namespace Veltrix.Consoles;

/// <summary>Adds the console command that opens the memory profiler.</summary>
public class MemoryProfilerConsole : Component
{
    protected override void OnStarted() => VlxConsole.AddCommand(new MemProfiler());

    private sealed class MemProfiler() : VlxConsole.Command("MemoryProfiler")
    {
        public override string Help() => "MemoryProfiler";

        public override void Execute(List<string> inArgs)
        {
            // Repeating the command while a profiler exists does nothing, so this command doesn't
            // add a second one.
            if (Finder.OfType<MemoryProfilerInGame>() == null)
            {
                new SceneObject("Memory Profiler").Add<MemoryProfilerInGame>();
            }
        }
    }
}
