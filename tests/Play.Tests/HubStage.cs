using System.IO;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Runs the game in the hub, entered without the title and download screens.</summary>
internal sealed class HubStage : IDisposable
{
    private readonly DirectoryInfo? ownFolder;
    private readonly Func<GameRun> start;
    private TimeSpan later;

    /// <param name="userFolder">Kept after the stage is disposed, so that another stage can continue with the same player.</param>
    /// <param name="later">How much later than a usual run the game starts.</param>
    /// <param name="isDeveloper">Whether the server gives whatever the console requests.</param>
    /// <param name="hasLessons">Whether the player still has all tutorials ahead.</param>
    /// <param name="luck">Decides the contents of chests.</param>
    /// <param name="canRestart">Whether the game's data is kept in a folder until the stage is disposed, as <see cref="Restart"/> needs it.</param>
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

    /// <summary>Closes the game and starts it again, at once or some time later.</summary>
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
            run.WaitUntil(() => StateManager.pInstance != null && StateManager.pInstance.pState is HubState.MAIN or HubState.CREATION);
            return run;
        }
        catch
        {
            run.Dispose();
            throw;
        }
    }
}
