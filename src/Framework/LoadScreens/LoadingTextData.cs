namespace Veltrix.LoadScreens;

/// <summary>Hints for the player to read while waiting, grouped by what is being loaded.</summary>
public class LoadingTextData : DesignAsset
{
    public List<TextDataByLoadType> _TextDataByLoadType = [];

    private static LoadingTextData? mInstance;

    /// <summary>The built-in hints; empty if the content has none.</summary>
    public static LoadingTextData pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = ResourceManager.LoadAssetFromResources(nameof(LoadingTextData), typeof(LoadingTextData)) as LoadingTextData;
            }
            if (mInstance == null)
            {
                mInstance = new LoadingTextData();
            }
            return mInstance;
        }
    }

    /// <summary>
    /// Finds the hints for a scene, or the first ones if no scene is named, and the seconds between two hints. What is not found
    /// stays unchanged.
    /// </summary>
    public void GetLoadTextData(LoadingTextType loadType, string sceneName, ref List<LocaleString> texts, ref float delay)
    {
        foreach (TextDataByLoadType byType in _TextDataByLoadType)
        {
            if (byType._Type != loadType)
            {
                continue;
            }
            delay = byType._DelayBwLoadTextsInSecs;
            if (byType._DataBySceneName.Find(data => sceneName.Length == 0 || data._SceneName == sceneName) is { } found)
            {
                // A copy, because the caller shuffles it.
                texts = [.. found._Data];
                return;
            }
        }
    }
}

/// <summary>What the player waits for.</summary>
public enum LoadingTextType
{
    SCENE_LOAD,
    PREFETCH,
    SPLASH_SCREEN,
}

public class TextDataByLoadType
{
    public LoadingTextType _Type;
    public List<TextData> _DataBySceneName = [];
    public float _DelayBwLoadTextsInSecs;
}

public class TextData
{
    public string _SceneName = "";
    public List<LocaleString> _Data = [];
}
