using System.IO;
using Brindlemoor;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Runs the game in the hub, entered without the title and download screens.</summary>
internal sealed class HubStage : IDisposable
{
    private readonly DirectoryInfo? ownFolder;
    private readonly Func<GameRun> startGame;
    private TimeSpan later;

    /// <param name="userFolder">Kept after the stage is disposed, so that another stage can continue with the same player.</param>
    /// <param name="later">How much later than a usual run the game starts.</param>
    /// <param name="isDeveloper">Whether the server gives whatever the console requests.</param>
    /// <param name="hasLessons">Whether the player still has all tutorials ahead.</param>
    /// <param name="luck">The random numbers that decide the contents of chests.</param>
    /// <param name="canRestart">Whether the game's data is kept in a folder until the stage is disposed, as <see cref="Restart"/> needs it.</param>
    public HubStage(
        string? userFolder = null, TimeSpan later = default, bool isDeveloper = false, bool hasLessons = false, bool canRestart = false, Random? luck = null)
    {
        ownFolder = canRestart ? Directory.CreateTempSubdirectory("quillhaven-hub-") : null;
        this.later = later;
        startGame = () => new GameRun(
            userFolder: userFolder ?? ownFolder?.FullName, later: this.later, isDeveloper: isDeveloper, hasLessons: hasLessons, luck: luck);
        Run = Enter();
    }

    public GameRun Run { get; private set; }

    public static StateManager Hub => StateManager.pInstance!;

    /// <summary>The first level of the game, as the level selection passes it on.</summary>
    public static SelectedLevelInfo FirstLevel
    {
        get
        {
            LandData land = GameData.pInstance!._LandData[0];
            return new SelectedLevelInfo { _Land = land, _Difficulty = land._DifficultyLevels[0], _Level = land._DifficultyLevels[0]._Levels[0] };
        }
    }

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
        GameRun run = startGame();
        try
        {
            GameUtilities.pDataLifecycles = DataLifecycles.Table;
            run.LogIn();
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
