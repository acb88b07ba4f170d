using System.Text.Json;

namespace Veltrix.Accounts;

/// <summary>A named group of keys with their values, kept for the signed-in user.</summary>
public class PairData
{
    private static readonly Dictionary<string, PairData> Groups = [];

    private readonly string mName;

    private PairData(string name)
    {
        mName = name;
        string stored = Runtime.Current.Store.GetText(pStoreKey, "");
        Pairs = stored.Length > 0 ? JsonSerializer.Deserialize<List<Pair>>(stored) ?? [] : [];
    }

    public List<Pair> Pairs { get; }

    private string pStoreKey => $"Pairs_{mName}_{UserInfo.pInstance?.UserID}";

    /// <summary>The group of a name, read when it is first asked for.</summary>
    public static PairData Load(string name)
    {
        if (!Groups.TryGetValue(name, out PairData? group))
        {
            group = new PairData(name);
            Groups.Add(name, group);
        }
        return group;
    }

    /// <summary>Forgets the groups of the user who has signed out.</summary>
    public static void Reset() => Groups.Clear();

    public Pair? FindByKey(string key) => Pairs.Find(pair => pair.PairKey == key);

    public bool KeyExists(string key) => FindByKey(key) is not null;

    public string GetStringValue(string key, string defaultValue) => FindByKey(key)?.PairValue ?? defaultValue;

    public bool GetBoolValue(string key, bool defaultValue) => bool.TryParse(FindByKey(key)?.PairValue, out bool value) ? value : defaultValue;

    /// <summary>Sets a value that goes out with the next saving.</summary>
    public void SetValue(string key, string value)
    {
        if (FindByKey(key) is { } pair)
        {
            pair.PairValue = value;
        }
        else
        {
            Pairs.Add(new Pair { PairKey = key, PairValue = value });
        }
    }

    public void SetValueAndSave(string key, string value)
    {
        if (FindByKey(key)?.PairValue != value)
        {
            SetValue(key, value);
            Save();
        }
    }

    public void RemoveByKey(string key) => Pairs.RemoveAll(pair => pair.PairKey == key);

    public void Save() => Runtime.Current.Store.SetText(pStoreKey, JsonSerializer.Serialize(Pairs));
}

public class Pair
{
    public string PairKey { get; set; } = "";

    public string PairValue { get; set; } = "";
}
