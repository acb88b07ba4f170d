namespace Play.Tests;

/// <summary>Types lines into the developers' console, as the start scene has it, and reads its answers.</summary>
internal sealed class TypingDeveloper
{
    private readonly UIConsole window;
    private int read;

    public TypingDeveloper(GameRun run)
    {
        EngineObject.Instantiate(run.Game.Assets.Load<SceneObject>("PfConsole")!);
        run.Hand.Wait(0.1f);
        VlxConsole.pUnlocked = true;
        window = VlxConsole.pInstance!._UIConsole!;
    }

    /// <summary>What was answered to the last line so far.</summary>
    public string Answer => string.Join('\n', window._ConsoleText!.pText.Split('\n').Skip(read));

    public string Enter(string line)
    {
        string before = window._ConsoleText!.pText;
        read = (before.Length == 0 ? 0 : before.Split('\n').Length) + 1;
        window.pCurrentCommand = line;
        window.ProcessCurrentCommand();
        return Answer;
    }
}
