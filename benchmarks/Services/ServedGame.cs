using Backend;
using Brindlemoor;
using Veltrix.Product;
using Veltrix.Resources;
using Veltrix.Web;

namespace Benchmarks.Services;

/// <summary>A game without a window, with its own backend. Its configuration and the lists of files are already loaded.</summary>
internal sealed class ServedGame : IDisposable
{
    private readonly GameProcess process;
    private readonly string userFolder = Directory.CreateTempSubdirectory("quillhaven-bench-").FullName;

    public ServedGame()
    {
        Backend = BackendHost.Start(new BackendOptions { ContentFolder = AllContent.Folder, UserFolder = userFolder, ContentTypes = AllContent.GameTypes });
        var options = new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, UserFolder = userFolder, Seed = 1 };
        process = GameProcess.Begin(options, AllContent.GameTypes);
        Backend.SetLaunchSettings();
        ProductConfig.Init();
        StepUntil(() => ProductConfig.pIsReady);
        WWWAsync.InitializeAssetVersionLists();
        bool hasManifests = false;
        ResourceManager.LoadManifests(_ => hasManifests = true);
        StepUntil(() => WWWAsync.pIsVersionDownloadComplete && hasManifests);
    }

    public BackendHost Backend { get; }

    /// <summary>Creates the game's managers and the others that a benchmark needs, and loads the design data.</summary>
    public void LoadManagers(params string[] others)
    {
        foreach (string manager in (string[])["PfDataManager", "PfManagers", .. others])
        {
            EngineObject.Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>(manager)!);
        }
        GameData.Init();
        StepUntil(static () => GameData.pIsReady);
    }

    public void Frame() => process.Game.Step(1f / 60f);

    /// <summary>Steps frames until the condition is true, waiting for requests in between.</summary>
    public void StepUntil(Func<bool> condition)
    {
        for (int frames = 0; !condition(); frames++)
        {
            if (frames > 10_000)
            {
                throw new TimeoutException("The backend did not answer. " + string.Join("\n", process.Log.Select(entry => entry.Text).TakeLast(5)));
            }
            process.Game.PendingWork.WaitUntilIdle(TimeSpan.FromSeconds(10));
            Frame();
        }
    }

    public void Dispose()
    {
        process.Dispose();
        Backend.Dispose();
        Directory.Delete(userFolder, recursive: true);
    }
}
