using System.Linq;
using System.Reflection;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// What clothes and a saddle change of how the figure moves: their attributes name numbers of its records.
public partial class AvatarController
{
    /// <summary>Which number an attribute changes; the same for all figures.</summary>
    private static readonly Dictionary<string, string> mModifierFieldMap = [];

    /// <summary>A copy of the authored record with what clothes and saddle change; made anew whenever these are looked at.</summary>
    private AvatarFlyingData? mFlyingData;

    private bool mRefreshFlightData;

    /// <summary>Lets an attribute of clothes change a number of how the figure moves.</summary>
    public static void AddModifier(string inModifier, string inFieldName) => mModifierFieldMap[inModifier] = inFieldName;

    public static bool ContainsModifier(string inModifierName) => mModifierFieldMap.ContainsKey(inModifierName);

    public static void GetModifierNames(List<string> outStatNames) => outStatNames.AddRange(mModifierFieldMap.Keys);

    /// <summary>What a number that clothes change is for the player's figure now.</summary>
    public static bool GetStatValue(string inModifierName, out float outStatValue)
    {
        outStatValue = 0f;
        if (AvAvatar.pObject == null || !mModifierFieldMap.TryGetValue(inModifierName, out string? name) || !AvAvatar.pObject.TryGet(out AvatarController? figure))
        {
            return false;
        }
        outStatValue = figure.pCurrentStateData is { } record && FieldOf(record, name)?.GetValue(record) is float value ? value : 0f;
        return true;
    }

    /// <summary>Adds what an attribute tells to the sum for its number.</summary>
    public static void GetModifiers(Dictionary<string, float> modifiersFound, string attributeKey, string attributeValue)
    {
        if (!mModifierFieldMap.TryGetValue(attributeKey, out string? name))
        {
            return;
        }
        if (StringUtil.TryParse(attributeValue, out float value))
        {
            modifiersFound[name] = modifiersFound.GetValueOrDefault(name) + value;
        }
        else
        {
            VlxDebug.LogError("Couldn't parse modifier value: " + attributeKey);
        }
    }

    /// <summary>Changes a number by a share of itself.</summary>
    public static void ApplyStateDataModifier(string inModifierName, float inValue, AvatarStateData inObject) => Change(inObject, inModifierName, inValue);

    public static void ApplyAvAvatarFlyingDataModifier(string inModifierName, float inValue, AvatarFlyingData inObject)
    {
        if (inModifierName == nameof(AvatarFlyingData._Speed))
        {
            inObject._Speed = new MinMax(inObject._Speed.Min * (1f + inValue), inObject._Speed.Max * (1f + inValue));
        }
        else
        {
            Change(inObject, inModifierName, inValue);
        }
    }

    /// <summary>Lets what the player's figure wears count for a record.</summary>
    public void ApplyAvatarModifiers(AvatarStateData record)
    {
        foreach ((string name, float value) in WornModifiers())
        {
            ApplyStateDataModifier(name, value, record);
        }
    }

    public void ApplyAvatarModifiers(AvatarFlyingData data)
    {
        foreach ((string name, float value) in WornModifiers())
        {
            ApplyAvAvatarFlyingDataModifier(name, value, data);
        }
    }

    /// <summary>Lets the saddle of the player's pet count for a flight.</summary>
    public void ApplyPetModifiers(AvatarFlyingData data)
    {
        var found = new Dictionary<string, float>();
        int saddle = FindSaddle();
        foreach (ItemAttribute attribute in saddle > 0 && CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.FindItem(saddle)?.Item.Attribute ?? [] : [])
        {
            GetModifiers(found, attribute.Key, attribute.Value);
        }
        foreach ((string name, float value) in found)
        {
            ApplyAvAvatarFlyingDataModifier(name, value, data);
        }
    }

    /// <summary>Looks anew at what the figure wears; it counts from the next change of the sub-state on.</summary>
    public void RefreshAvatarModifiers()
    {
        InitializeModifiedStateData();
        Array.ForEach(mModifiedStateData!, ApplyAvatarModifiers);
        Array.ForEach(GetAll<AvatarStateOverride>(), change => change.Renew(this));
        RefreshFlightData();
    }

    /// <summary>The message that the figure was dressed anew.</summary>
    public void OnUpdateAvatar()
    {
        if (pIsPlayers)
        {
            RefreshAvatarModifiers();
            if (FindPet(out SanctuaryPet? pet))
            {
                pet.OnModifersUpdated();
            }
        }
    }

    private static Dictionary<string, float> WornModifiers()
    {
        var found = new Dictionary<string, float>();
        foreach (AvatarPartAttribute attribute in (AvatarData.pInstanceInfo.mInstance?.Part ?? []).Where(static part => !part.IsDefault()).SelectMany(static part => part.Attributes ?? []))
        {
            GetModifiers(found, attribute.Key ?? "", attribute.Value ?? "");
        }
        return found;
    }

    private static void Change(object record, string name, float share)
    {
        if (FieldOf(record, name) is { } field)
        {
            float value = (float)field.GetValue(record)!;
            field.SetValue(record, value + (value * share));
        }
    }

    private static FieldInfo? FieldOf(object record, string name) => record.GetType().GetField(name) is { IsLiteral: false } field && field.FieldType == typeof(float) ? field : null;

    private void SetupModifiers()
    {
        foreach (ModifierAttributes entry in _ModifierAttributes.Where(static entry => entry._ItemAttribute.Length > 0 && entry._FieldToModify.Length > 0))
        {
            AddModifier(entry._ItemAttribute, entry._FieldToModify);
        }
    }

    /// <summary>Clothes and saddle change how the figure flies: they are looked at with the next step.</summary>
    private void RefreshFlightData() => mRefreshFlightData = true;

    private void UpdateFlightData()
    {
        if (!mRefreshFlightData || _FlyingData is null || (pPlayerMounted && !(FindPet(out SanctuaryPet? pet) && pet.pIsMounted)))
        {
            return;
        }
        mRefreshFlightData = false;
        AvatarFlyingData fresh = _FlyingData.Clone();
        ApplyAvatarModifiers(fresh);
        if (pPlayerMounted)
        {
            ApplyPetModifiers(fresh);
        }
        mFlyingData = fresh;
    }
}
