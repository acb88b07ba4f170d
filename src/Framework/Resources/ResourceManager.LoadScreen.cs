namespace Veltrix.Resources;

public static partial class ResourceManager
{
    private static string pLoadScreenTemplate => Platform.IsLowMemoryDevice() ? "PfUiLoadScreenLow" : "PfUiLoadScreen";

    /// <summary>Reads the load screen beside the frames, so that its large picture holds up none when it is shown.</summary>
    public static void PrepareLoadScreen() => Runtime.Current.Assets.LoadLater<SceneObject>(pLoadScreenTemplate);

    /// <summary>Adds a scene out of a bundle to the present one.</summary>
    public static void LoadLevelAdditive(string levelName, object? userData = null)
    {
        mLevelAdditiveToLoad = levelName;
        LoadAdditive("RS_DATA/" + levelName, OnAdditiveBundle, userData);
    }

    /// <summary>Loads a bundle that goes with an added scene and is let go when the next load screen closes.</summary>
    public static object? LoadAdditive(string inURL, ResourceEventHandler? inCallback, object? inUserData)
    {
        string url = FormatBundleURL(inURL);
        Resource? kept = mLastAdditiveResources.Find(resource => resource.pURL == url);
        if (kept is not null)
        {
            mLastAdditiveResources.Remove(kept);
            mLoadedResources.Add(kept);
        }
        object? loaded = Load(url, inCallback, inUserData: inUserData);
        if (Find(url) is { } listed)
        {
            listed.pAdditive = true;
        }
        return loaded;
    }

    public static void ReleaseAdditiveResources()
    {
        Resource[] left = [.. mLastAdditiveResources];
        mLastAdditiveResources.Clear();
        Array.ForEach(left, LetGo);
    }

    public static void AddLoadProgressTask(string inTask)
    {
        if (mLevelProgress != null)
        {
            mLevelProgress.SendBelow("AddTask", inTask);
        }
    }

    public static void UpdateLoadProgress(string inTask, float inProgress)
    {
        if (mLevelProgress != null)
        {
            mLevelProgress.SendBelow("UpdateTask", new KeyValuePair<string, float>(inTask, inProgress));
        }
    }

    /// <summary>Closes the load screen, unless a component on it is not ready for that.</summary>
    public static bool DestroyLoadScreen()
    {
        Tell(LoadLevelCompleted, pLastLevel);
        UnloadUnusedAssets(canGCCollect: true);
        if (mLevelProgress == null)
        {
            return true;
        }
        foreach (ILoadScreenGuard guard in mLevelProgress.GetAll<ILoadScreenGuard>())
        {
            if (!guard.DestroyLoadScreen())
            {
                return false;
            }
        }
        ReleaseAdditiveResources();
        Destroy(mLevelProgress);
        mLevelProgress = null;
        return true;
    }

    /// <summary>Shows the load screen, or for once another one, until a scene is ready. A change of scenes goes on with what is there.</summary>
    public static SceneObject? ShowLoadScreen(string template = "")
    {
        if (mLevelProgress == null && LoadAssetFromResources(template.Length > 0 ? template : pLoadScreenTemplate, typeof(SceneObject)) is SceneObject original)
        {
            mLevelProgress = Instantiate(original);
            mLevelProgress.Name = "PfUILoadScreen";
            Runtime.Current.Scenes.Keep(mLevelProgress);
        }
        return mLevelProgress;
    }

    private static void OnAdditiveBundle(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        if (inEvent == ResourceLoadEvent.COMPLETE)
        {
            Runtime.Current.Scenes.Load(mLevelAdditiveToLoad, additive: true);
        }
        else if (inEvent == ResourceLoadEvent.ERROR)
        {
            VlxDebug.LogError($"Loading Additive level {mLevelAdditiveToLoad} failed", LOG_PRIORITY);
        }
        if (inEvent.IsFinal())
        {
            mLevelAdditiveToLoad = "";
        }
    }
}

/// <summary>Lets a component of the load screen decide whether it may close.</summary>
public interface ILoadScreenGuard
{
    bool DestroyLoadScreen();
}
