using System.IO;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The hub as it ships, entered without the way through title and download.</summary>
internal sealed class HubStage : IDisposable
{
    private readonly DirectoryInfo? ownFolder;
    private readonly Func<GameRun> start;
    private TimeSpan later;

    /// <param name="userFolder">Outlasts the stage, so that another one goes on with the same player.</param>
    /// <param name="later">How much later than now it is.</param>
    /// <param name="isDeveloper">The services give whatever the console asks for.</param>
    /// <param name="hasLessons">The player still has all lessons to come.</param>
    /// <param name="luck">Decides what is in chests.</param>
    /// <param name="canRestart">The game keeps a folder as long as the stage stands.</param>
    public HubStage(string? userFolder = null, TimeSpan later = default, bool isDeveloper = false, bool hasLessons = false, bool canRestart = false, Random? luck = null)
    {
        ownFolder = canRestart ? Directory.CreateTempSubdirectory("quillhaven-hub-") : null;
        this.later = later;
        start = () => new GameRun(userFolder: userFolder ?? ownFolder?.FullName, later: this.later, isDeveloper: isDeveloper, hasLessons: hasLessons, luck: luck);
        Run = Enter();
    }

    public GameRun Run { get; private set; }

    public static StateManager Hub => StateManager.pInstance!;

    public TScreen WaitFor<TScreen>() where TScreen : UI => Run.WaitFor<TScreen>();

    /// <summary>Closes the game and opens it again, at once or some time later.</summary>
    public void Restart(TimeSpan wait = default)
    {
        Run.Dispose();
        later += wait;
        Run = Enter();
    }

    public void Dispose()
    {
        Run.Dispose();
        ownFolder?.Delete(recursive: true);
    }

    private GameRun Enter()
    {
        GameRun run = start();
        try
        {
            GameUtilities.pSubjects = Subjects.Table;
            run.SignIn();
            ResourceManager.LoadLevel("Hub");
            run.PlayUntil(() => StateManager.pInstance != null && StateManager.pInstance.pState is HubState.MAIN or HubState.CREATION, "the hub");
            return run;
        }
        catch
        {
            run.Dispose();
            throw;
        }
    }
}
