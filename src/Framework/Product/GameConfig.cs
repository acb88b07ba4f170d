namespace Veltrix.Product;

/// <summary>The built-in table of keys that name files, scenes and screens.</summary>
public class GameConfig : DesignAsset
{
    public List<GameConfigKeys> _KeyData = [];
    public List<KeyValuesMap> _KeyValues = [];

    private static GameConfig? mInstance;
    private static Dictionary<string, string> mKeys = [];
    private static Dictionary<string, List<string>> mValues = [];

    public static GameConfig? pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = Runtime.Current.Assets.Load<GameConfig>("GameConfig");
                if (mInstance != null && mKeys.Count == 0)
                {
                    mInstance.FillCaches();
                }
            }
            return mInstance;
        }
    }

    /// <summary>Where every player begins, and where a log-out leads; empty where there is no such scene.</summary>
    public static string pLoginScene => GetKeyData("LoginScene") ?? "";

    public static string? GetKeyData(string key) => Find(mKeys, key);

    public static List<string>? GetKeyValues(string key)
    {
        List<string>? values = Find(mValues, key);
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
                mKeys[row._Key] = value;
            }
        }
        foreach (KeyValuesMap row in _KeyValues)
        {
            mValues[row._Key] = row._Values;
        }
    }
}

/// <summary>A key with its value for the web and for hand-held devices.</summary>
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
