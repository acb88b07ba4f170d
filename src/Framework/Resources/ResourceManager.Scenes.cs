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

    /// <summary>Whether the player was offered a retry when a scene last failed to load. If it fails again, there is no second offer.</summary>
    private static bool mIsRetryOffered;

    private static Resource? mCurrentLevelResource;
    private static List<Resource> mLastAdditiveResources = [];
    private static SceneObject? mLevelProgress;
    private static int mSecondsInLevel;

    public static event ResourceLoadLevelStarted? LoadLevelStarted;

    public static event ResourceLoadLevelStarted? LoadLevelCompleted;

    public static string pCurrentLevel => mCurrentLevel ?? Runtime.Current.Scenes.Active.Name;

    public static string pLastLevel { get; private set; } = "";

    /// <summary>The scene that is being loaded; empty if there is none.</summary>
    public static string pLevelToLoad { get; private set; } = "";

    public static bool pLevelLoading => pLevelToLoad.Length > 0;

    public static bool pLevelAdditiveLoading => mLevelAdditiveToLoad.Length > 0;

    public static bool pLevelLoadingScreen => mLevelProgress != null;

    public static bool pIsTransition { get; private set; }

    public static bool pForceDisableLevelReload { get; set; }

    /// <summary>Changes to another scene by way of the transition scene, while the load screen is shown.</summary>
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
        NotifyListeners(LoadLevelStarted, inLevel);
        ReleaseResources(inPostponeAdditiveRelease: true);
        mCurrentLevel = pCurrentLevel;
        if (mCurrentLevel != inLevel)
        {
            pLastLevel = mCurrentLevel;
        }
        pIsTransition = true;
        Runtime.Current.Scenes.Load(TRANSITION_SCENE);
    }

    /// <summary>Leaves the current scene when the next one isn't known yet. A built-in scene is shown until then, without a load screen.</summary>
    public static void LeaveLevel(string standIn)
    {
        NotifyListeners(LoadLevelStarted, standIn);
        Runtime.Current.Scenes.Load(standIn);
    }

    /// <summary>Called by the transition scene when it starts. Releases the bundle of the old scene, and a preloaded one that isn't needed.</summary>
    public static void ProcessTransitionLevel()
    {
        VlxDebug.Assert(pLevelLoading, "Level to load is null when calling ProcessTransitionLevel!");
        Resource? oldResource = mCurrentLevelResource;
        Resource? preloaded = mPreloadedLevelResource;
        mPreloadedLevelResource = null;
        mCurrentLevelResource = preloaded is { pHasFailed: false } && preloaded.pURL == GetSceneURL(pLevelToLoad) ? preloaded : null;
        ReleaseUnlisted(oldResource);
        if (mCurrentLevelResource is null)
        {
            ReleaseUnlisted(preloaded);
        }
        Runtime.Current.Assets.KeepPicturesForNextScene();
        UnloadUnusedAssets(canGCCollect: true);
    }

    /// <summary>Called by the transition scene when it ends; loads the new scene.</summary>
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
            LoadSceneBundle(GetSceneURL(pLevelToLoad));
        }
    }

    /// <summary>Whether the manifests contain a scene.</summary>
    public static bool HasLevel(string level) => GetManifestContainingBundle(GetEngineBundleName(GetSceneURL(level))) != null;

    /// <summary>Frees the file data of the current scene; the objects created from it stay.</summary>
    public static void UnloadSceneData()
    {
        if (mCurrentLevelResource is not null && !mCurrentLevelResource.ReleaseBundleData())
        {
            VlxDebug.LogError("Could not unload scene data.");
        }
    }

    /// <summary>Calls each listener. An exception in one of them doesn't stop the change of scenes.</summary>
    private static void NotifyListeners(ResourceLoadLevelStarted? listeners, string level)
    {
        foreach (ResourceLoadLevelStarted listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(level);
            }
            catch (Exception exception)
            {
                EngineLog.Exception(exception);
            }
        }
    }

    private static string GetSceneURL(string level) => "RS_SCENE/" + level.ToLowerInvariant();

    private static void LoadSceneBundle(string url)
    {
        if (mCurrentLevelResource is { pHasFailed: true })
        {
            // Preloading has failed since the old scene was left.
            mCurrentLevelResource = null;
        }
        mCurrentLevelResource ??= RemoveListed(url);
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

    /// <summary>
    /// Releases a resource that isn't in the list. If it is still loading or in use, it is added to the list, and released with a
    /// later change of scenes.
    /// </summary>
    private static void ReleaseUnlisted(Resource? resource)
    {
        if (resource is not null && !resource.Release(forceRelease: true) && !mLoadedResources.Contains(resource))
        {
            mLoadedResources.Add(resource);
        }
    }

    /// <summary>Removes a scene's bundle from the list and returns it, if it is already loaded or being loaded, for example by the prefetch.</summary>
    private static Resource? RemoveListed(string url)
    {
        Resource? listed = Find(url);
        if (listed is not null)
        {
            listed.pDontDestroy = false;
            listed.pDownloadOnly = false;
            Unregister(listed);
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
                string failedLevel = pLevelToLoad;
                pLevelToLoad = "";
                mIsRetryOffered = !mIsRetryOffered;
                Ui.UIErrorHandler.ShowLevelLoadError(failedLevel, mIsRetryOffered);
                break;
        }
    }

    private static void EnterLevel(string level)
    {
        mIsRetryOffered = false;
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
