using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles.Simulation;

/// <summary>How a battle went.</summary>
/// <param name="Health">The share of the party's health that was left.</param>
internal readonly record struct BattleResult(bool IsWon, int Turns, float Health, float Minutes);

/// <summary>Plays a level from the first wave to the end by the game's own rules, without a scene.</summary>
internal sealed class SimulatedBattle
{
    /// <summary>The four friends with whom everyone begins, at the level of the allies that the level lends; the leader stands last.</summary>
    private static readonly int[] PartyIndices = [4, 3, 2, 1];

    /// <summary>Nobody likes to play longer; who hasn't won by then has lost.</summary>
    private const int MostTurns = 30;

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
    /// <param name="enemyLevels">What the enemies have gained in all, star levels included; otherwise as the level says.</param>
    /// <param name="runes">What each of the party carries, but for the ally.</param>
    public SimulatedBattle(BattleContent content, LevelData level, Speller speller, int seed, int training = 0, int? enemyLevels = null, RuneSet runes = default)
    {
        (this.content, this.level, this.speller, this.enemyLevels) = (content, level, speller, enemyLevels);
        random = new SeededRandom(seed);
        BattleRulesConfig rules = content.Rules;
        battle = new Battle(
            new BattleSettings
            {
                PositiveCounter = rules._PositiveCounterModifier,
                NegativeCounter = rules._NegativeCounterModifier,
                Ai = rules._AIConfig,
                Modifiers = rules._ScoringModifierData,
                EffectsOf = EffectsOf,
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
        float left = battle.Party.Sum(static member => member.Stats._Health.pCurrentValue) / battle.Party.Sum(static member => member.Stats._Health.pTotalValue);
        return new BattleResult(isWon, turns, left, seconds / 60f);
    }

    /// <summary>The effects of an ability as the tables tell them, without the tables' remarks on abilities that have fewer than three.</summary>
    private List<StatusEffect> EffectsOf(Fighter caster, AbilityData ability)
    {
        AbilityImportData row = content.Tables.GetAbilityImportData(ability.pID)!;
        return [.. new[] { row._StatusEffect1, row._StatusEffect2, row._StatusEffect3 }
            .Where(static effect => effect.Length == 2)
            .Select(effect => content.Tables.GetStatusEffect(effect[0], effect[1], caster)!)];
    }

    /// <summary>False when the party falls.</summary>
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
        battle.Guard.OpenWave(wave._FirstEnemyAttack);
        if (wave._FirstEnemyAttack)
        {
            Walk(battle.PlayEnemyTurn());
        }
        while (battle.HasLivingEnemies && battle.HasLivingParty && turns < MostTurns)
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
        battle.Guard.TryResolve();
        Walk(battle.PlayTurn(turn));
    }

    /// <summary>A player uses only the first special of a fighter.</summary>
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
            if (target is null || (special.pData.pType == AbilityType.HEAL && Share(target) > 0.7f))
            {
                continue;
            }
            member.UseSpecial(target, 0);
            seconds += 5f;
        }
    }

    private static Fighter? Weakest(List<Fighter> fighters) => fighters.Where(static fighter => !fighter.IsDead).MinBy(Share);

    private static float Share(Fighter fighter) => fighter.Stats._Health.pCurrentValue / fighter.Stats._Health.pTotalValue;

    private void Walk(IEnumerable<BattleStep> steps)
    {
        foreach (BattleStep step in steps)
        {
            seconds += Duration(step);
            if (step is MomentStep { Moment: TurnMoment.TURN_ENDS })
            {
                battle.OpenPlayerTurn();
            }
        }
    }

    /// <summary>About how long the scene shows a step.</summary>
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
