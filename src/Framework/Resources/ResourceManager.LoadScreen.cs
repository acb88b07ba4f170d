namespace Veltrix.Resources;

public static partial class ResourceManager
{
    private static string pLoadScreenTemplate => Platform.IsLowMemoryDevice() ? "PfUiLoadScreenLow" : "PfUiLoadScreen";

    /// <summary>Loads the load screen in the background, so that its large picture doesn't delay a frame when it is shown.</summary>
    public static void PrepareLoadScreen() => Runtime.Current.Assets.LoadBuiltInInBackground<SceneObject>(pLoadScreenTemplate);

    /// <summary>Adds a scene from a bundle to the current one.</summary>
    public static void LoadLevelAdditive(string levelName, object? userData = null)
    {
        mLevelAdditiveToLoad = levelName;
        LoadAdditive("RS_DATA/" + levelName, OnAdditiveBundle, userData);
    }

    /// <summary>Loads a bundle for an added scene; it is released when the next load screen closes.</summary>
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
        Resource[] remaining = [.. mLastAdditiveResources];
        mLastAdditiveResources.Clear();
        Array.ForEach(remaining, ReleaseUnlisted);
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

    /// <summary>Closes the load screen; returns false if one of its components prevents that.</summary>
    public static bool DestroyLoadScreen()
    {
        NotifyListeners(LoadLevelCompleted, pLastLevel);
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

    /// <summary>Shows the load screen, or the one of the given template, until a scene is ready. If one is already open, it stays.</summary>
    public static SceneObject? ShowLoadScreen(string template = "")
    {
        if (mLevelProgress == null && LoadAssetFromResources(template.Length > 0 ? template : pLoadScreenTemplate, typeof(SceneObject)) is SceneObject prefab)
        {
            mLevelProgress = Instantiate(prefab);
            mLevelProgress.Name = "PfUILoadScreen";
            Runtime.Current.Scenes.KeepOnSceneChange(mLevelProgress);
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

/// <summary>Implemented by components of the load screen that can prevent it from closing.</summary>
public interface ILoadScreenGuard
{
    bool DestroyLoadScreen();
}
