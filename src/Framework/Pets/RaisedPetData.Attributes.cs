/*
 * Looks up, sets and removes the attributes, states and skills of a pet, and turns its food
 * effects into text and back. The three collections are arrays that may be null, so the lookups
 * treat null as empty and the setters build a longer array when a key is new. An attribute change
 * is noted by name for a later save, a skill change can save at once, and a state change does
 * neither. When a pet is loaded, ResolveLoadedData reads its properties through FindAttrData and
 * passes the stored food text to SplitFoodEffect.
 */
using System.Globalization;
using System.Linq;

namespace Veltrix.Pet;

// Values of a pet that are stored under a key.
public partial class RaisedPetData
{
    private const string NAME_CUSTOMIZED = "NameCustomized";
    private const string LAST_CUSTOMIZED_STAGE = "_LastCustomizedStage";
    /// <summary>
    /// ResolveLoadedData splits the stored text at the same characters, so changing either one
    /// makes text that is already stored unreadable.
    /// </summary>
    private const char FOOD_SEPARATOR = '|', FOOD_KEY_SEPARATOR = '=';

    /// <summary>Names of the attributes that have changed since they were last saved.</summary>
    private readonly List<string> mChangedAttributeNames = [];

    public RaisedPetAttribute? FindAttrData(string key) => Array.Find(Attributes ?? [], attribute => attribute.Key == key);

    /// <summary>
    /// Changes the entry in place if the key exists, so references to it stay valid; a new key
    /// replaces the array instead.
    /// </summary>
    public RaisedPetAttribute SetAttrData(string key, string? value, DataType dataType)
    {
        RaisedPetAttribute? attribute = FindAttrData(key);
        if (attribute is null)
        {
            attribute = new RaisedPetAttribute { Key = key };
            Attributes = [.. Attributes ?? [], attribute];
            mChangedAttributeNames.Add(key);
        }
        else if (attribute.Value != value)
        {
            // The comparison has to come before the assignment below, or no change would be
            // noticed. Setting a key to A, then B, then C adds its name three times, so readers of
            // the list must expect duplicates.
            mChangedAttributeNames.Add(key);
        }
        attribute.Type = dataType;
        attribute.Value = value;
        return attribute;
    }

    /// <summary>Removes an attribute locally; it stays on the server.</summary>
    public bool RemoveAttrData(string key)
    {
        RaisedPetAttribute? found = FindAttrData(key);
        // A match proves that the array is not null, which is why the null check can be suppressed
        // here.
        Attributes = found is null ? Attributes : Array.FindAll(Attributes!, attribute => attribute != found);
        return found is not null;
    }

    public RaisedPetState? FindStateData(string key) => Array.Find(States ?? [], state => state.Key == key);

    public RaisedPetState SetStateData(string key, float value)
    {
        RaisedPetState? state = FindStateData(key);
        if (state is null)
        {
            state = new RaisedPetState { Key = key };
            States = [.. States ?? [], state];
        }
        state.Value = value;
        return state;
    }

    public RaisedPetSkill? GetSkillData(string key) => Array.Find(Skills ?? [], skill => skill.Key == key);

    /// <summary>Returns 0 for a missing skill or an invalid level.</summary>
    public float GetSkillLevel(string key) => GetSkillData(key)?.Value is { } level && float.IsFinite(level) ? level : 0f;

    public void UpdateSkillData(string key, float value, bool save)
    {
        VlxDebug.Log($"Skill [{key}] updated to {value.ToString(CultureInfo.InvariantCulture)}");
        RaisedPetSkill? skill = GetSkillData(key);
        if (skill is null)
        {
            skill = new RaisedPetSkill { Key = key };
            Skills = [.. Skills ?? [], skill];
        }
        skill.Value = value;
        // The date is renewed even if the value stays the same.
        skill.UpdateDate = ServerTime.pCurrentTime;
        if (save)
        {
            SaveData();
        }
    }

    public void RemoveSkillData(string key, bool save)
    {
        // Without skills there is nothing to save, so this returns early. With other skills
        // present, an unknown key still leads to a save if one is requested.
        if (Skills is not { Length: > 0 } skills)
        {
            return;
        }
        VlxDebug.Log($"Skill [{key}] is removing");
        Skills = Array.FindAll(skills, skill => skill.Key != key);
        if (save)
        {
            SaveData();
        }
    }

    /// <summary>Whether the player has customised the pet's looks, or at least its name.</summary>
    public bool IsPetCustomized() =>
        FindAttrData(LAST_CUSTOMIZED_STAGE)?.Value is { Length: > 0 } || StringUtil.Parse(FindAttrData(NAME_CUSTOMIZED)?.Value, false);

    /// <summary>
    /// Entries 3 and 7 with the separators | and = become "3=date|7=date"; an empty dictionary
    /// gives an empty text.
    /// </summary>
    public static string GetFoodEffectAsString(Dictionary<int, DateTime> effects, char separator, char keySeparator) =>
        string.Join(separator, effects.Select(effect => string.Create(CultureInfo.InvariantCulture, $"{effect.Key}{keySeparator}{FormatDate(effect.Value)}")));

    public string GetFoodEffectString() => GetFoodEffectAsString(pFoodEffect, FOOD_SEPARATOR, FOOD_KEY_SEPARATOR);

    /// <summary>Reads the food effects from a text; invalid parts are skipped.</summary>
    public void SplitFoodEffect(string text, char separator, char keySeparator)
    {
        foreach (string piece in text.Split(separator))
        {
            if (piece.Split(keySeparator) is [var food, var end, ..] && StringUtil.TryParse(food, out int id) && StringUtil.TryParse(end, out DateTime date))
            {
                // Entries are merged into those already there, and the last one wins if an ID
                // occurs twice.
                pFoodEffect[id] = date;
            }
        }
    }

    /// <summary>
    /// The fixed culture keeps the text independent of the device's settings. Fractions of a second
    /// are lost.
    /// </summary>
    private static string FormatDate(DateTime date) => date.ToString(Utilities.pEnglish);
}
