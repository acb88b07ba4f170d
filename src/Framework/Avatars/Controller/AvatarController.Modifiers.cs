using System.Linq;
using System.Reflection;
using Veltrix.Pet;

namespace Veltrix.Avatars;

// Effects of clothes and saddle on the figure's movement. Each of their attributes changes one field of the movement data.
public partial class AvatarController
{
    /// <summary>Maps an attribute to the field that it changes; shared by all figures.</summary>
    private static readonly Dictionary<string, string> mModifierFieldMap = [];

    /// <summary>Copy of the flight settings with the effects of clothes and saddle, recreated whenever these change.</summary>
    private AvatarFlyingData? mFlyingData;

    private bool mRefreshFlightData;

    /// <summary>Lets an attribute of clothes change a field of the movement data.</summary>
    public static void AddModifier(string inModifier, string inFieldName) => mModifierFieldMap[inModifier] = inFieldName;

    public static bool ContainsModifier(string inModifierName) => mModifierFieldMap.ContainsKey(inModifierName);

    public static void GetModifierNames(List<string> outStatNames) => outStatNames.AddRange(mModifierFieldMap.Keys);

    /// <summary>Gets the current value of the field that an attribute changes, for the player's figure.</summary>
    public static bool GetStatValue(string inModifierName, out float outStatValue)
    {
        outStatValue = 0f;
        if (AvAvatar.pObject == null
            || !mModifierFieldMap.TryGetValue(inModifierName, out string? name)
            || !AvAvatar.pObject.TryGet(out AvatarController? figure))
        {
            return false;
        }
        outStatValue = figure.pCurrentStateData is { } record && FindFloatField(record, name)?.GetValue(record) is float value ? value : 0f;
        return true;
    }

    /// <summary>Adds an attribute's value to the sum for its field.</summary>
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

    /// <summary>Increases a field by a fraction of its value: 0.1 adds 10 percent.</summary>
    public static void ApplyStateDataModifier(string inModifierName, float inValue, AvatarStateData inObject) => ScaleField(inObject, inModifierName, inValue);

    public static void ApplyAvAvatarFlyingDataModifier(string inModifierName, float inValue, AvatarFlyingData inObject)
    {
        if (inModifierName == nameof(AvatarFlyingData._Speed))
        {
            inObject._Speed = new MinMax(inObject._Speed.Min * (1f + inValue), inObject._Speed.Max * (1f + inValue));
        }
        else
        {
            ScaleField(inObject, inModifierName, inValue);
        }
    }

    /// <summary>Applies the effects of what the player's figure wears.</summary>
    public void ApplyAvatarModifiers(AvatarStateData record)
    {
        foreach ((string name, float value) in GetWornModifiers())
        {
            ApplyStateDataModifier(name, value, record);
        }
    }

    public void ApplyAvatarModifiers(AvatarFlyingData data)
    {
        foreach ((string name, float value) in GetWornModifiers())
        {
            ApplyAvAvatarFlyingDataModifier(name, value, data);
        }
    }

    /// <summary>Applies the effects of the saddle of the player's pet.</summary>
    public void ApplyPetModifiers(AvatarFlyingData data)
    {
        var modifiers = new Dictionary<string, float>();
        int saddle = GetSaddleItemID();
        ItemData? saddleItem = saddle > 0 && CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.FindItem(saddle)?.Item : null;
        foreach (ItemAttribute attribute in saddleItem?.Attribute ?? [])
        {
            GetModifiers(modifiers, attribute.Key, attribute.Value);
        }
        foreach ((string name, float value) in modifiers)
        {
            ApplyAvAvatarFlyingDataModifier(name, value, data);
        }
    }

    /// <summary>Recalculates the effects of what the figure wears. They apply from the next change of the sub-state.</summary>
    public void RefreshAvatarModifiers()
    {
        InitializeModifiedStateData();
        Array.ForEach(mModifiedStateData!, ApplyAvatarModifiers);
        Array.ForEach(GetAll<AvatarStateOverride>(), change => change.Reapply(this));
        InvalidateFlightData();
    }

    /// <summary>Message handler: the figure's clothes have changed.</summary>
    public void OnUpdateAvatar()
    {
        if (pIsCurrentPlayer)
        {
            RefreshAvatarModifiers();
            if (FindPet(out SanctuaryPet? pet))
            {
                pet.OnModifersUpdated();
            }
        }
    }

    private static Dictionary<string, float> GetWornModifiers()
    {
        var modifiers = new Dictionary<string, float>();
        foreach (AvatarPartAttribute attribute in (AvatarData.pInstanceInfo.mInstance?.Part ?? [])
            .Where(static part => !part.IsDefault())
            .SelectMany(static part => part.Attributes ?? []))
        {
            GetModifiers(modifiers, attribute.Key ?? "", attribute.Value ?? "");
        }
        return modifiers;
    }

    private static void ScaleField(object record, string name, float relativeChange)
    {
        if (FindFloatField(record, name) is { } field)
        {
            float value = (float)field.GetValue(record)!;
            field.SetValue(record, value + (value * relativeChange));
        }
    }

    private static FieldInfo? FindFloatField(object record, string name) =>
        record.GetType().GetField(name) is { IsLiteral: false } field && field.FieldType == typeof(float) ? field : null;

    private void SetupModifiers()
    {
        foreach (ModifierAttributes entry in _ModifierAttributes.Where(static entry => entry._ItemAttribute.Length > 0 && entry._FieldToModify.Length > 0))
        {
            AddModifier(entry._ItemAttribute, entry._FieldToModify);
        }
    }

    /// <summary>Makes the next frame recalculate the effects of clothes and saddle on flights.</summary>
    private void InvalidateFlightData() => mRefreshFlightData = true;

    private void UpdateFlightData()
    {
        if (!mRefreshFlightData || _FlyingData is null || (pPlayerMounted && !(FindPet(out SanctuaryPet? pet) && pet.pIsMounted)))
        {
            return;
        }
        mRefreshFlightData = false;
        AvatarFlyingData flyingData = _FlyingData.Clone();
        ApplyAvatarModifiers(flyingData);
        if (pPlayerMounted)
        {
            ApplyPetModifiers(flyingData);
        }
        mFlyingData = flyingData;
    }
}
