namespace Brindlemoor.Battles;

/// <summary>All status conditions of the game.</summary>
public class StatusConditionsDataConfig : DesignAsset
{
    public StatConditionData[] _StatConditions = [];
    public ControlConditionData[] _ControlConditions = [];
    public RemovalConditionData[] _RemovalConditions = [];

    public StatusConditionData? GetConditionData(int conditionId) =>
        Array.Find(_StatConditions, condition => condition._Id == conditionId)
        ?? (StatusConditionData?)GetControlEffectData(conditionId)
        ?? GetCleanseEffectData(conditionId);

    public ControlConditionData? GetControlEffectData(int categoryId) => Array.Find(_ControlConditions, condition => condition._Id == categoryId);

    public RemovalConditionData? GetCleanseEffectData(int categoryId) => Array.Find(_RemovalConditions, condition => condition._Id == categoryId);
}

/// <summary>A condition that a fighter can be in.</summary>
public class StatusConditionData
{
    public int _Id;
    public int _Priority = 1;
    public Sprite? _Icon;
    public LocaleString _Name = new();
}

/// <summary>A condition that changes a stat.</summary>
public class StatConditionData : StatusConditionData
{
    public StatType _Stat;
}

/// <summary>A condition that limits what a fighter can do.</summary>
public class ControlConditionData : StatusConditionData
{
    public bool _DisablesAbility;
    public bool _AbilityImmunity;
    public bool _ForceTargeting;
}

/// <summary>A condition that ends other conditions.</summary>
public class RemovalConditionData : StatusConditionData
{
    /// <summary>IDs of the conditions that it ends.</summary>
    public int[] _RemovedCategoriesIds = [];
}
