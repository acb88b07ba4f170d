using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles.Simulation;

/// <summary>The result of a simulated battle.</summary>
/// <param name="Health">The share of the party's health that was left.</param>
internal readonly record struct BattleResult(bool IsWon, int Turns, float Health, float Minutes);

/// <summary>Plays a level from the first wave to the end with the game's own rules, but without a scene.</summary>
internal sealed class SimulatedBattle
{
    /// <summary>The four heroes that every player starts with, the leader last. They have the level of the ally that the level lends.</summary>
    private static readonly int[] PartyIndices = [4, 3, 2, 1];

    /// <summary>Turns after which a battle counts as lost, since no player likes to play longer.</summary>
    private const int MaxTurns = 30;

    private readonly BattleContent content;
    private readonly LevelData level;
    private readonly Speller speller;
    private readonly int? enemyLevels;
    private readonly SeededRandom random;
    private readonly Battle battle;
    private readonly SimulatedBoard board;
    private float seconds = 5f;
    private int turns;

    /// <param name="training">Levels that the party has gained beyond the expected ones.</param>
    /// <param name="enemyLevels">Total levels of each enemy, over all star levels; null uses the enemies as the level defines them.</param>
    /// <param name="runes">Runes of every party member except the ally.</param>
    public SimulatedBattle(
        BattleContent content, LevelData level, Speller speller, int seed, int training = 0, int? enemyLevels = null, RuneSet runes = default)
    {
        (this.content, this.level, this.speller, this.enemyLevels) = (content, level, speller, enemyLevels);
        random = new SeededRandom(seed);
        BattleRulesConfig rules = content.Rules;
        battle = new Battle(
            new BattleSettings
            {
                StrongElementFactor = rules._PositiveCounterModifier,
                WeakElementFactor = rules._NegativeCounterModifier,
                Ai = rules._AIConfig,
                Modifiers = rules._ScoringModifierData,
                CreateEffects = EffectsOf,
            },
            random);
        (int partyLevel, StarLevel partyStar) = content.SplitLevels(content.PartyLevels(level) + training);
        foreach (int index in (int[])[.. level._PlayableStoryCharacters._CharacterIds.Take(1), .. PartyIndices])
        {
            CharacterData data = CharacterData.GetDataForCharacterIndex(index, partyLevel, partyStar, (int)partyStar)!;
            if (battle.Party.Count > 0)
            {
                runes.Strengthen(data.pStats);
            }
            battle.Party.Add(new Fighter(battle, data, Team.PLAYER, battle.Party.Count));
        }
        board = new SimulatedBoard(content, level, speller, random);
    }

    public BattleResult Play()
    {
        bool isWon = level._Waves.All(PlayWave);
        float remainingHealth =
            battle.Party.Sum(static member => member.Stats._Health.pCurrentValue) / battle.Party.Sum(static member => member.Stats._Health.pTotalValue);
        return new BattleResult(isWon, turns, remainingHealth, seconds / 60f);
    }

    /// <summary>Returns the status effects of an ability from the tables; empty slots are skipped.</summary>
    private List<StatusEffect> EffectsOf(Fighter caster, AbilityData ability)
    {
        AbilityImportData row = content.Tables.GetAbilityImportData(ability.pID)!;
        return [.. new[] { row._StatusEffect1, row._StatusEffect2, row._StatusEffect3 }
            .Where(static effect => effect.Length == 2)
            .Select(effect => content.Tables.GetStatusEffect(effect[0], effect[1], caster)!)];
    }

    /// <summary>Plays a wave; returns whether the party won it.</summary>
    private bool PlayWave(WaveInfo wave)
    {
        battle.Enemies.Clear();
        foreach (WaveCharacterInfo enemy in wave._Characters)
        {
            (int enemyLevel, StarLevel star) = enemyLevels is { } levels ? content.SplitEnemyLevels(levels) : (enemy._Level, enemy._StarLevel);
            CharacterData data = CharacterData.GetDataForCharacterIndex(enemy._Id, enemyLevel, star, enemy._AbilityLevel)!;
            battle.Enemies.Add(new Fighter(battle, data, Team.ENEMY, enemy._SlotId, enemy._InitialSpecialAbilityCoolDown) { Difficulty = enemy._AIDifficulty });
        }
        if (wave._ClearBoard)
        {
            board.Clear();
        }
        battle.Guard.StartWave(wave._FirstEnemyAttack);
        if (wave._FirstEnemyAttack)
        {
            Walk(battle.PlayEnemyTurn());
        }
        while (battle.HasLivingEnemies && battle.HasLivingParty && turns < MaxTurns)
        {
            PlayTurn();
        }
        battle.Guard.TryCompleteWave();
        battle.Regenerate();
        seconds += 3f;
        return battle.HasLivingParty && !battle.HasLivingEnemies;
    }

    private void PlayTurn()
    {
        turns++;
        seconds += speller.ThinkingSeconds;
        PlayedTurn turn;
        if (speller == Speller.Auto)
        {
            turn = new PlayedTurn(HasWords: true, content.World._AutoAttackWordMultiplier, [], content.World._AutoAttackAIDifficulty);
        }
        else
        {
            UseSpecials();
            if (!battle.HasLivingEnemies)
            {
                return;
            }
            battle.ChosenTarget = speller.AimsAtWeakest ? Weakest(battle.Enemies) : null;
            turn = board.Play();
        }
        battle.Guard.TryUsePlayerTurn();
        Walk(battle.PlayTurn(turn));
    }

    /// <summary>Uses only the first special of each fighter, as players do.</summary>
    private void UseSpecials()
    {
        foreach (Fighter member in battle.Party)
        {
            SpecialAbility special = member.Specials[0];
            if (member.IsDead || !battle.HasLivingEnemies || !member.IsSpecialAvailable(special) || !random.Happens(speller.SpecialChance))
            {
                continue;
            }
            Fighter? target = Weakest(special.GetValidTargets());
            if (target is null || (special.pData.pType == AbilityType.HEAL && HealthShare(target) > 0.7f))
            {
                continue;
            }
            member.UseSpecial(target, 0);
            seconds += 5f;
        }
    }

    private static Fighter? Weakest(List<Fighter> fighters) => fighters.Where(static fighter => !fighter.IsDead).MinBy(HealthShare);

    private static float HealthShare(Fighter fighter) => fighter.Stats._Health.pCurrentValue / fighter.Stats._Health.pTotalValue;

    private void Walk(IEnumerable<BattleStep> steps)
    {
        foreach (BattleStep step in steps)
        {
            seconds += Duration(step);
            if (step is MomentStep { Moment: TurnMoment.TURN_ENDS })
            {
                battle.StartPlayerTurn();
            }
        }
    }

    /// <summary>Approximate seconds that the scene takes to show a step.</summary>
    private static float Duration(BattleStep step) => step switch
    {
        MomentStep { Moment: TurnMoment.MODIFIERS_SETTLE or TurnMoment.PARTY_GATHERS } => 2f,
        MomentStep { Moment: TurnMoment.ENEMIES_BEGIN or TurnMoment.TURN_ENDS } => 1.5f,
        SpecialStep => 3.5f,
        StrikeStep => 0.9f,
        ModifierStep => 0.4f,
        _ => 0f,
    };
}
