/*
 * Opens the console in a running game and passes commands straight to its window, with Output
 * showing what was added since the last Enter.
 */
namespace Play.Tests;

/// <summary>Types commands into the developers' console and reads its output.</summary>
internal sealed class TypingDeveloper
{
    private readonly UIConsole window;
    private int previousLineCount;

    public TypingDeveloper(GameRun run)
    {
        EngineObject.Instantiate(run.Game.Assets.LoadBuiltIn<SceneObject>("PfConsole")!);
        run.Hand.Wait(0.1f);
        VlxConsole.pUnlocked = true;
        window = VlxConsole.pInstance!._UIConsole!;
    }

    /// <summary>Output of the last command so far.</summary>
    public string Output => string.Join('\n', window._ConsoleText!.pText.Split('\n').Skip(previousLineCount));

    public string Enter(string line)
    {
        string before = window._ConsoleText!.pText;
        // Empty text still splits into one part, so it is counted as 0. The extra 1 skips the
        // first line that the command adds: after 3 lines, 4 are skipped.
        previousLineCount = (before.Length == 0 ? 0 : before.Split('\n').Length) + 1;
        window.pCurrentCommand = line;
        window.ProcessCurrentCommand();
        return Output;
    }
}
