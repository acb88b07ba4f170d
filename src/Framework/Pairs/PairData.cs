using System.Globalization;
using System.Xml.Serialization;

namespace Veltrix.Accounts;

/// <summary>
/// A group of keys with their values: a part of the user's saved progress, or the attributes of an inventory entry. Call <see
/// cref="Init"/> after loading it and <see cref="PrepareArray"/> before sending it.
/// </summary>
[XmlRoot("Pairs")]
public partial class PairData
{
    /// <summary>Returned by <see cref="GetValue"/> if the key doesn't exist.</summary>
    public const string VALUE_NOT_DEFINED = "___VALUE_NOT_FOUND___";

    /// <summary>Returned by <see cref="GetValue"/> before <see cref="Init"/> was called.</summary>
    public const string LIST_NOT_VALID = "LIST_NOT_VALID";

    /// <summary>The pairs as they are sent and received; the methods use <see cref="pPairList"/>.</summary>
    [XmlElement("Pair")]
    public Pair[]? Pairs;

    [XmlIgnore]
    public int _DataID = -1;

    /// <summary>Whether there are changes that the server has not confirmed; true for every new group.</summary>
    [XmlIgnore]
    public bool _IsDirty = true;

    [XmlIgnore]
    public List<Pair>? pPairList { get; set; }

    public void Init() => pPairList = [.. Pairs ?? []];

    public void PrepareArray() => Pairs = pPairList?.ToArray();

    public Pair? FindByKey(string key) => pPairList?.Find(pair => pair.PairKey == key);

    public bool KeyExists(string key) => FindByKey(key) is not null;

    public string GetValue(string key) => pPairList is null ? LIST_NOT_VALID : FindByKey(key)?.PairValue ?? VALUE_NOT_DEFINED;

    public string GetStringValue(string key, string defaultVal) => FindByKey(key)?.PairValue ?? defaultVal;

    public int GetIntValue(string key, int defaultVal) =>
        int.TryParse(FindByKey(key)?.PairValue, CultureInfo.InvariantCulture, out int value) ? value : defaultVal;

    public float GetFloatValue(string key, float defaultVal) =>
        float.TryParse(FindByKey(key)?.PairValue, CultureInfo.InvariantCulture, out float value) ? value : defaultVal;

    public bool GetBoolValue(string key, bool defaultVal) => bool.TryParse(FindByKey(key)?.PairValue, out bool value) ? value : defaultVal;

    /// <summary>Sets a value, which the next save sends. An equal value changes nothing, not even the date.</summary>
    public void SetValue(string key, string value, DateTime inDateTime = default)
    {
        if (FindByKey(key) is not { } pair)
        {
            AddNewItem(key, value, inDateTime);
        }
        else if (pair.PairValue != value)
        {
            MarkChanged(key);
            pair.PairValue = value;
            if (inDateTime != default)
            {
                pair.UpdateDate = inDateTime;
            }
        }
    }

    /// <summary>Removes the first pair with this key on this device only; the server keeps its pair until it is deleted there.</summary>
    public bool RemoveByKey(string key)
    {
        if (FindByKey(key) is not { } pair)
        {
            return false;
        }
        _IsDirty = true;
        AddEarlierHash(key);
        mChanges.Remove(key);
        mKeysToSendNext.Remove(key);
        return pPairList!.Remove(pair);
    }

    private void AddNewItem(string key, string value, DateTime inDateTime)
    {
        if (pPairList is not null)
        {
            MarkChanged(key);
            pPairList.Add(new Pair { PairKey = key, PairValue = value, UpdateDate = inDateTime });
        }
    }
}

/// <summary>A key and its value; numbers, dates and JSON are stored as text too.</summary>
public class Pair
{
    public string PairKey { get; set; } = "";

    public string PairValue { get; set; } = "";

    /// <summary>The date given with the value; the earliest date if there never was one.</summary>
    public DateTime UpdateDate { get; set; }
}
