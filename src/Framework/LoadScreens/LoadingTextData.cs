namespace Veltrix.LoadScreens;

/// <summary>The hints that players read while they wait, by what they wait for.</summary>
public class LoadingTextData : DesignAsset
{
    public List<TextDataByLoadType> _TextDataByLoadType = [];

    private static LoadingTextData? mInstance;

    /// <summary>The built-in hints; none at all where the content has none.</summary>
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

    /// <summary>Finds the hints for a scene, or the first ones without a scene name, and the seconds between two; what is not found stays as it is.</summary>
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
                // A list of their own: whoever asks will shuffle it.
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
