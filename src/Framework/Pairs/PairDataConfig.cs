namespace Veltrix.Accounts;

/// <summary>The ids that the server uses for the game's groups, by their names.</summary>
public class PairDataConfig : DesignAsset
{
    public PairDataID[] _PairDataIDs = [];

    private static PairDataConfig? mInstance;

    public static PairDataConfig pInstance
    {
        get
        {
            if (mInstance == null)
            {
                mInstance = ResourceManager.LoadAssetFromResources(nameof(PairDataConfig), typeof(PairDataConfig)) as PairDataConfig;
                if (mInstance == null)
                {
                    mInstance = new PairDataConfig();
                }
            }
            return mInstance;
        }
    }

    public static void Save(string key)
    {
        if (pInstance.GetID(key) is { } id)
        {
            PairData.Save(id);
        }
    }

    public static void DeleteData(string key)
    {
        if (pInstance.GetID(key) is { } id)
        {
            PairData.DeleteData(id);
        }
    }

    public int? GetID(string key)
    {
        if (Array.Find(_PairDataIDs, group => Array.IndexOf(group._Keys, key) >= 0) is { } found)
        {
            return found._ID;
        }
        VlxDebug.LogError("PairDataConfig doesn't contain Game name:  " + key);
        return null;
    }

    /// <summary>Loads a group by its name. If the table doesn't have the name, the callback receives null.</summary>
    public void Load(string key, PairDataEventHandler? callback, object? userData = null, bool forceLoad = false)
    {
        if (GetID(key) is { } id)
        {
            PairData.Load(id, callback, userData, forceLoad);
        }
        else
        {
            callback?.Invoke(null, userData);
        }
    }
}

public class PairDataID
{
    public int _ID;

    /// <summary>The names that the game uses for it.</summary>
    public string[] _Keys = [];
}
