namespace Brindlemoor.Battles.Rules;

/// <summary>Settings for fighters that the computer plays: one for basic attacks, and one for each kind of special.</summary>
public class AIConfig
{
    public AIRegularAttackTargetSettings _RegularAttackTargetSettings = new();
    public List<TargetSettingsMap> _AbilityTargetSettings = [];

    /// <summary>Returns the index of a random special that is ready, or -1 if none is.</summary>
    public int SelectAbility(Fighter fighter) =>
        fighter.Battle.Random.Pick(fighter.Specials.FindAll(fighter.IsSpecialAvailable)) is { } special ? fighter.Specials.IndexOf(special) : -1;

    public AIAbilityTargetSettings? GetAbilityTargetSettings(AbilityType abilityType, TargetType targetType) =>
        _AbilityTargetSettings.Find(map => map._AbilityType == abilityType && map._TargetType == targetType)?._Settings;
}

public class TargetSettingsMap
{
    public AbilityType _AbilityType;
    public TargetType _TargetType;
    public AIAbilityTargetSettings? _Settings;
}

public class AIRegularAttackTargetSettings
{
    public Fighter? GetBestTarget(Fighter acting) => Targeting.GetBasicTarget(acting);
}

/// <summary>Decides whether to use a special, and on whom.</summary>
public abstract class AIAbilityTargetSettings
{
    public abstract bool ShouldCastAbility(SpecialAbility special);

    public abstract Fighter? GetBestTarget(SpecialAbility special, AIDifficulty difficulty);
}
