using System.Text.Json;

namespace Veltrix.Accounts;

/// <summary>A named group of keys with their values, kept for the signed-in user.</summary>
public class PairData
{
    private static readonly Dictionary<string, PairData> Groups = [];
    private static readonly JsonSerializerOptions Format = new() { RespectNullableAnnotations = true };

    private readonly string mName;

    private PairData(string name)
    {
        mName = name;
        Pairs = Read(Runtime.Current.Store.GetText(pStoreKey, ""));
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

    /// <summary>A group that can't be read is set aside under a key of its own, and the player begins with an empty one.</summary>
    private List<Pair> Read(string stored)
    {
        if (stored.Length == 0)
        {
            return [];
        }
        try
        {
            if (JsonSerializer.Deserialize<List<Pair?>>(stored, Format) is { } pairs && !pairs.Contains(null))
            {
                return pairs!;
            }
        }
        catch (JsonException)
        {
            // Told below, as every other damage.
        }
        Runtime.Current.Store.SetText(pStoreKey + "_Unreadable", stored);
        VlxDebug.LogError($"The group {mName} can't be read. It was set aside, and an empty one takes its place.");
        return [];
    }
}

public class Pair
{
    public string PairKey { get; set; } = "";

    public string PairValue { get; set; } = "";
}
