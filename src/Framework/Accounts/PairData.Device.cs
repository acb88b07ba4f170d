using System.Text.Json;

namespace Veltrix.Accounts;

/// <summary>The groups of the user's progress, kept on this device.</summary>
public partial class PairData
{
    private static readonly Dictionary<string, PairData> Groups = [];
    private static readonly JsonSerializerOptions Format = new() { RespectNullableAnnotations = true };

    private string mName = "";

    private string pStoreKey => $"Pairs_{mName}_{UserInfo.pInstance?.UserID}";

    /// <summary>The group of a name, read when it is first asked for.</summary>
    public static PairData Load(string name)
    {
        if (!Groups.TryGetValue(name, out PairData? group))
        {
            group = new PairData { mName = name };
            group.pPairList = group.Read(Runtime.Current.Store.GetText(group.pStoreKey, ""));
            Groups.Add(name, group);
        }
        return group;
    }

    /// <summary>Forgets the groups of the user who has signed out.</summary>
    public static void Reset() => Groups.Clear();

    public void SetValueAndSave(string key, string value)
    {
        if (GetValue(key) != value)
        {
            SetValue(key, value);
            Save();
        }
    }

    public void Save()
    {
        Runtime.Current.Store.SetText(pStoreKey, JsonSerializer.Serialize(pPairList));
        _IsDirty = false;
    }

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
