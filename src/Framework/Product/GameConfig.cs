namespace Veltrix.Product;

/// <summary>The built-in table that maps keys to the names of files, scenes and screens.</summary>
public class GameConfig : DesignAsset
{
    public List<GameConfigKeys> _KeyData = [];
    public List<KeyValuesMap> _KeyValues = [];

    private static GameConfig? mInstance;
    private static Dictionary<string, string> mSingleValues = [];
    private static Dictionary<string, List<string>> mValueLists = [];

    public static GameConfig? pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = Runtime.Current.Assets.LoadBuiltIn<GameConfig>("GameConfig");
                if (mInstance != null && mSingleValues.Count == 0)
                {
                    mInstance.FillCaches();
                }
            }
            return mInstance;
        }
    }

    /// <summary>The scene in which every player starts, and which is loaded after logging out; empty if there is none.</summary>
    public static string pLoginScene => GetKeyData("LoginScene") ?? "";

    public static string? GetKeyData(string key) => Find(mSingleValues, key);

    public static List<string>? GetKeyValues(string key)
    {
        List<string>? values = Find(mValueLists, key);
        if (values is { Count: 0 })
        {
            VlxDebug.LogError("GameConfig: Could not find the values for " + key);
        }
        return values;
    }

    private static T? Find<T>(Dictionary<string, T> cache, string key) where T : class
    {
        if (pInstance == null || cache.Count == 0)
        {
            VlxDebug.LogError("GameConfig: No keys defined. Please populate the necessary data.");
            return null;
        }
        if (!cache.TryGetValue(key, out T? value))
        {
            VlxDebug.LogError("GameConfig: Could not find key " + key);
        }
        return value;
    }

    private void FillCaches()
    {
        foreach (GameConfigKeys row in _KeyData)
        {
            string value = Platform.IsMobile && row._Mobile.Length > 0 ? row._Mobile : row._Web;
            if (value.Length > 0)
            {
                mSingleValues[row._Key] = value;
            }
        }
        foreach (KeyValuesMap row in _KeyValues)
        {
            mValueLists[row._Key] = row._Values;
        }
    }
}

/// <summary>A key with its values for the web and for mobile devices.</summary>
public class GameConfigKeys
{
    public string _Key = "";
    public string _Web = "";
    public string _Mobile = "";
}

/// <summary>A key with a list of values.</summary>
public class KeyValuesMap
{
    public string _Key = "";
    public List<string> _Values = [];
}
