using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>The hub as it ships, entered without the way through title and download.</summary>
internal sealed class HubStage : IDisposable
{
    /// <param name="userFolder">Outlasts the stage, so that another one goes on with the same player.</param>
    /// <param name="later">How much later than now it is.</param>
    /// <param name="isDeveloper">The services give whatever the console asks for.</param>
    public HubStage(string? userFolder = null, TimeSpan later = default, bool isDeveloper = false)
    {
        Run = new GameRun(userFolder: userFolder, later: later, isDeveloper: isDeveloper);
        try
        {
            GameUtilities.pSubjects = Subjects.Table;
            Run.SignIn();
            ResourceManager.LoadLevel("Hub");
            Run.PlayUntil(() => StateManager.pInstance != null && StateManager.pInstance.pState == HubState.MAIN, "the hub");
        }
        catch
        {
            Run.Dispose();
            throw;
        }
    }

    public GameRun Run { get; }

    public static StateManager Hub => StateManager.pInstance!;

    public TScreen WaitFor<TScreen>() where TScreen : UI => Run.WaitFor<TScreen>();

    public void Dispose() => Run.Dispose();
}
