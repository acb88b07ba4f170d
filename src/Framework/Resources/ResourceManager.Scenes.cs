namespace Veltrix.Resources;

/// <summary>Called with a scene's name when a scene change begins or has ended.</summary>
public delegate void ResourceLoadLevelStarted(string inLevel);

public static partial class ResourceManager
{
    private const string LOAD_PROGRESS_TASK = "LevelLoad";
    private const string LEVEL_TASK = "CommonLevel";
    private const string TRANSITION_SCENE = "Transition";

    private static string? mCurrentLevel;
    private static string mLevelAdditiveToLoad = "";

    /// <summary>A scene has not arrived, and the player can ask for it once more.</summary>
    private static bool mIsAskedAgain;

    private static Resource? mCurrentLevelResource;
    private static List<Resource> mLastAdditiveResources = [];
    private static SceneObject? mLevelProgress;
    private static int mSecondsInLevel;

    public static event ResourceLoadLevelStarted? LoadLevelStarted;

    public static event ResourceLoadLevelStarted? LoadLevelCompleted;

    public static string pCurrentLevel => mCurrentLevel ?? Runtime.Current.Scenes.Active.Name;

    public static string pLastLevel { get; private set; } = "";

    /// <summary>The scene of the change under way; empty when there is none.</summary>
    public static string pLevelToLoad { get; private set; } = "";

    public static bool pLevelLoading => pLevelToLoad.Length > 0;

    public static bool pLevelAdditiveLoading => mLevelAdditiveToLoad.Length > 0;

    public static bool pLevelLoadingScreen => mLevelProgress != null;

    public static bool pIsTransition { get; private set; }

    public static bool pForceDisableLevelReload { get; set; }

    /// <summary>Changes to another scene behind the load screen, by way of the transition scene.</summary>
    public static void LoadLevel(string inLevel)
    {
        if (pLevelLoading)
        {
            return;
        }
        Sounds.SoundChannel.KillAll();
        pLevelToLoad = inLevel;
        mSecondsInLevel = (int)Runtime.Current.Time.SinceSceneLoaded;
        ShowLoadScreen();
        AddLoadProgressTask(LOAD_PROGRESS_TASK);
        AddLoadProgressTask(LEVEL_TASK);
        Tell(LoadLevelStarted, inLevel);
        ReleaseResources(inPostponeAdditiveRelease: true);
        mCurrentLevel = pCurrentLevel;
        if (mCurrentLevel != inLevel)
        {
            pLastLevel = mCurrentLevel;
        }
        pIsTransition = true;
        Runtime.Current.Scenes.Load(TRANSITION_SCENE);
    }

    /// <summary>Ends the present scene when it is not known yet where the player goes. A built-in one takes its place until then, without a load screen.</summary>
    public static void LeaveLevel(string standIn)
    {
        Tell(LoadLevelStarted, standIn);
        Runtime.Current.Scenes.Load(standIn);
    }

    /// <summary>Called by the transition scene when it starts: lets go of the old scene's bundle, and of one that was preloaded in vain.</summary>
    public static void ProcessTransitionLevel()
    {
        VlxDebug.Assert(pLevelLoading, "Level to load is null when calling ProcessTransitionLevel!");
        Resource? left = mCurrentLevelResource;
        Resource? preloaded = mPreloadedLevelResource;
        mPreloadedLevelResource = null;
        mCurrentLevelResource = preloaded is { pHasFailed: false } && preloaded.pURL == SceneURL(pLevelToLoad) ? preloaded : null;
        LetGo(left);
        if (mCurrentLevelResource is null)
        {
            LetGo(preloaded);
        }
        Runtime.Current.Assets.KeepPicturesForNextScene();
        UnloadUnusedAssets(canGCCollect: true);
    }

    /// <summary>Called by the transition scene when its time is over: loads the new scene.</summary>
    public static void TransitionToLevel()
    {
        pIsTransition = false;
        ReleaseResources(inPostponeAdditiveRelease: true);
        if (ProductConfig.pNonBundledLevels.Contains(pLevelToLoad))
        {
            EnterLevel(pLevelToLoad);
        }
        else
        {
            LoadSceneBundle(SceneURL(pLevelToLoad));
        }
    }

    /// <summary>Whether the manifests list a scene.</summary>
    public static bool HasLevel(string level) => GetManifestContainingBundle(GetEngineBundleName(SceneURL(level))) != null;

    /// <summary>Frees the file of the present scene; what was made from it stays.</summary>
    public static void UnloadSceneData()
    {
        if (mCurrentLevelResource is not null && !mCurrentLevelResource.ReleaseBundleData())
        {
            VlxDebug.LogError("Could not unload scene data.");
        }
    }

    /// <summary>Tells each listener; a failure of one does not keep the game between two scenes.</summary>
    private static void Tell(ResourceLoadLevelStarted? listeners, string level)
    {
        foreach (ResourceLoadLevelStarted listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(level);
            }
            catch (Exception failure)
            {
                EngineLog.Exception(failure);
            }
        }
    }

    private static string SceneURL(string level) => "RS_SCENE/" + level.ToLowerInvariant();

    private static void LoadSceneBundle(string url)
    {
        if (mCurrentLevelResource is { pHasFailed: true })
        {
            // The load ahead has ended in vain since the old scene was left.
            mCurrentLevelResource = null;
        }
        mCurrentLevelResource ??= TakeOver(url);
        if (mCurrentLevelResource is { pIsLoading: false })
        {
            EnterLevel(pLevelToLoad);
        }
        else if (mCurrentLevelResource is not null)
        {
            mCurrentLevelResource.AddDelegate(OnSceneBundle, null);
        }
        else
        {
            UpdateLoadProgress(LOAD_PROGRESS_TASK, 0.01f);
            mCurrentLevelResource = new BundleResource(url);
            mCurrentLevelResource.AddDelegate(OnSceneBundle, null);
            mCurrentLevelResource.Load();
        }
    }

    /// <summary>Drops what no list holds. What can't go yet, since it is still on its way or in use, goes with a later change of scenes.</summary>
    private static void LetGo(Resource? resource)
    {
        if (resource is not null && !resource.Release(forceRelease: true) && !mLoadedResources.Contains(resource))
        {
            mLoadedResources.Add(resource);
        }
    }

    /// <summary>Takes a scene's bundle out of the list where it is loaded or loading already, prefetched for instance.</summary>
    private static Resource? TakeOver(string url)
    {
        Resource? listed = Find(url);
        if (listed is not null)
        {
            listed.pDontDestroy = false;
            listed.pDownloadOnly = false;
            Forget(listed);
        }
        return listed;
    }

    private static void OnSceneBundle(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        switch (inEvent)
        {
            case ResourceLoadEvent.PROGRESS:
                UpdateLoadProgress(LOAD_PROGRESS_TASK, inProgress);
                break;
            case ResourceLoadEvent.COMPLETE:
                EnterLevel(pLevelToLoad);
                break;
            case ResourceLoadEvent.ERROR:
                VlxDebug.LogError("***************** Error downloading ****************" + inURL, LOG_PRIORITY);
                string lost = pLevelToLoad;
                pLevelToLoad = "";
                mIsAskedAgain = !mIsAskedAgain;
                Ui.UIErrorHandler.TellLostLevel(lost, mIsAskedAgain);
                break;
        }
    }

    private static void EnterLevel(string level)
    {
        mIsAskedAgain = false;
        AnalyticAgent.LogEvent(AnalyticEvent.EXIT, $"{pCurrentLevel},{mSecondsInLevel}", "");
        UpdateLoadProgress(LOAD_PROGRESS_TASK, 1f);
        mCurrentLevel = level;
        AnalyticAgent.LogEvent(AnalyticEvent.ENTER, pCurrentLevel, "");
        Runtime.Current.Scenes.Load(level);
        pLevelToLoad = "";
        CoroutineRunner.RunCoroutine(UnloadDataLater());

        static IEnumerator UnloadDataLater()
        {
            yield return Wait.EndOfFrame;
            yield return Wait.EndOfFrame;
            UnloadSceneData();
        }
    }
}
