namespace Brindlemoor.Battles.Rules;

/// <summary>A bonus piece on the board. It takes effect once, when a tile scores on its cell.</summary>
public sealed class BoardModifier(GridPosition position, ScoringModifierData data)
{
    private List<Fighter>? targets;

    public GridPosition Position { get; } = position;

    public ScoringModifierData Data { get; private set; } = data;

    /// <summary>The factor for the word's bonus; 1 if the modifier doesn't change it.</summary>
    public float WordFactor => Data._Type == ModifierType.WORD_MULTIPLIER && Data._BaseAmount != 0f ? Data._BaseAmount : 1f;

    /// <summary>The fighters that the modifier affects, chosen before its animation. Modifiers without an animation have no targets.</summary>
    public IReadOnlyList<Fighter> Targets => targets ?? [];

    public void ChooseTargets(Battle battle)
    {
        targets = Data._TargetType switch
        {
            TargetType.FRIENDLY => PickOne(Targeting.GetLiving(battle.Party)),
            TargetType.ENEMY => PickOne(Targeting.GetLiving(battle.Enemies)),
            TargetType.FRIENDLY_AOE => Targeting.GetLiving(battle.Party),
            TargetType.ENEMY_AOE => Targeting.GetLiving(battle.Enemies),
            _ => [],
        };

        List<Fighter> PickOne(List<Fighter> living) => battle.Random.Pick(living) is { } drawn ? [drawn] : [];
    }

    /// <summary>Applies the modifier. Chooses its targets first if its animation has not done that.</summary>
    public void Activate(Battle battle)
    {
        if (targets is null && Data._ShowTriggerAnimation)
        {
            ChooseTargets(battle);
        }
        Apply(battle);
    }

    private void Apply(Battle battle)
    {
        switch (Data._Type)
        {
            case ModifierType.WORD_MULTIPLIER:
                battle.WordFactor *= WordFactor;
                break;
            case ModifierType.RANDOM:
                List<ScoringModifierData> others = [.. battle.Settings.Modifiers];
                others.RemoveAll(static other => other._Type is ModifierType.RANDOM or ModifierType.MARKED);
                if (Data._TargetType is TargetType.FRIENDLY or TargetType.FRIENDLY_AOE)
                {
                    // These types would have no effect on allies.
                    others.RemoveAll(static other => other._Type is ModifierType.FREEZE_ENEMY or ModifierType.CURSED);
                }
                if (battle.Random.Pick(others) is { } drawn)
                {
                    Data = drawn;
                    Apply(battle);
                }
                break;
            case ModifierType.BOMB_ATTACK:
                battle.UpdateMission(TaskSubType.DAMAGE_WITH_BOMB_MODIFIER, Targets.Count);
                Attach();
                break;
            case ModifierType.HEALTH_POTION when Data._TargetType != TargetType.FRIENDLY_AOE:
            case ModifierType.MARKED when Data._TargetType != TargetType.ENEMY:
            case ModifierType.LOOT_CHEST:
                break;
            default:
                Attach();
                break;
        }
        battle.UpdateMission(TaskSubType.ABILITY_BOARD_MODIFIER);
    }

    private void Attach()
    {
        bool isForLivingOnly = Data._Type is ModifierType.DOUBLE_DAMAGE or ModifierType.MAGIC_MISSILE or ModifierType.CURSED
            or ModifierType.DOUBLE_ATTACK or ModifierType.INVULNERABILITY;
        foreach (Fighter target in Targets)
        {
            if (!isForLivingOnly || !target.IsDead)
            {
                FighterModifier.Attach(target, Data);
            }
        }
    }
}
