namespace Brindlemoor.Battles.Rules;

public sealed partial class Battle
{
    /// <summary>
    /// Plays a turn from the player's word on, step by step; the player's own specials come before it. It ends with a cleared wave, a
    /// defeat, or the player's next turn, which starts with <see cref="StartPlayerTurn"/> after it has been announced.
    /// </summary>
    public IEnumerable<BattleStep> PlayTurn(PlayedTurn turn)
    {
        yield return new MomentStep(TurnMoment.TURN_BEGINS);
        Party.ForEach(static member => member.BeginTurn());
        Enemies.ForEach(static enemy => enemy.BeginTurn());
        WordFactor = 1f;
        TickModifiers();
        foreach (BoardModifier modifier in turn.Modifiers)
        {
            var step = new ModifierStep(this, modifier);
            yield return step;
            step.ApplyOnce();
        }
        if (turn.Modifiers.Count > 0)
        {
            yield return new MomentStep(TurnMoment.MODIFIERS_SETTLE);
        }
        // If the modifiers have ended the wave, there is nobody to attack, and the party's effects don't count down at the end of
        // the turn.
        bool isAttacking = HasLivingEnemies;
        if (isAttacking && turn.HasWords)
        {
            foreach (BattleStep step in PlayPartyAttack(turn))
            {
                yield return step;
            }
        }
        yield return new MomentStep(TurnMoment.PARTY_IS_DONE);
        if (isAttacking)
        {
            Tick(Party, TickPhase.END);
        }
        if (HasLivingEnemies)
        {
            Tick(Enemies, TickPhase.START);
        }
        if (!HasLivingEnemies)
        {
            Party.ForEach(static member => member.TickSpecials());
            yield return new MomentStep(TurnMoment.WAVE_IS_CLEARED);
            yield break;
        }
        foreach (BattleStep step in PlayEnemyTurn())
        {
            yield return step;
        }
    }

    /// <summary>Plays the enemies' part of a turn. A wave can also start with it.</summary>
    public IEnumerable<BattleStep> PlayEnemyTurn()
    {
        Guard.TryBeginEnemyTurn();
        yield return new MomentStep(TurnMoment.ENEMIES_BEGIN);
        foreach (BattleStep step in PlayEnemyActions())
        {
            yield return step;
        }
        Enemies.ForEach(static enemy => enemy.TickSpecials());
        Tick(Enemies, TickPhase.END);
        if (!HasLivingParty)
        {
            yield return new MomentStep(TurnMoment.PARTY_IS_DEFEATED);
            yield break;
        }
        Party.ForEach(static member => member.TickSpecials());
        TurnCount++;
        if (HasLivingEnemies)
        {
            Guard.TryGiveTurnToPlayer();
        }
        yield return new MomentStep(TurnMoment.TURN_ENDS);
        if (!HasLivingEnemies)
        {
            // The enemies died in their own turn.
            Party.ForEach(static member => member.TickSpecials());
            yield return new MomentStep(TurnMoment.WAVE_IS_CLEARED);
        }
    }

    /// <summary>Starts the player's turn with the party's status effects. Returns false if these have killed the whole party.</summary>
    public bool StartPlayerTurn()
    {
        Tick(Party, TickPhase.START);
        return HasLivingParty;
    }

    /// <summary>Returns what the words of a turn add to a fighter's attack. Status effects and runes don't change it.</summary>
    public float GetWordBonus(Fighter member, PlayedTurn turn) =>
        turn.AttackBonusFraction * member.Stats._Attack.pBaseValue * (turn.Autoplay is null ? WordFactor : 1f);

    private static void Tick(List<Fighter> team, TickPhase phase)
    {
        foreach (Fighter fighter in Targeting.GetLiving(team))
        {
            fighter.Effects.TickStatusEffects(phase);
        }
    }

    private IEnumerable<BattleStep> PlayPartyAttack(PlayedTurn turn)
    {
        yield return new MomentStep(TurnMoment.PARTY_GATHERS);
        if (turn.Autoplay is { } difficulty)
        {
            foreach (Fighter member in Party)
            {
                if (!member.IsDead && ChooseSpecial(member, difficulty) is { } special)
                {
                    yield return special;
                    special.ApplyOnce();
                }
            }
        }
        foreach (Fighter member in Party)
        {
            if (member.IsDead)
            {
                continue;
            }
            if ((ChosenTarget ?? Targeting.GetBasicTarget(member)) is not { } target)
            {
                break;
            }
            int hits = Random.Happens(member.Stats._Speed.pCurrentValue) || member.HasModifier(ModifierType.DOUBLE_ATTACK) ? 2 : 1;
            for (int hit = 0; hit < hits && !target.IsDead; hit++)
            {
                member.PrepareAttack(member.Stats._Attack.pCurrentValue + GetWordBonus(member, turn), target);
                if (member.HasModifier(ModifierType.DOUBLE_DAMAGE))
                {
                    member.Attack._ActualAttack *= 2f;
                }
                var strike = new StrikeStep(member, isSecond: hit > 0);
                yield return strike;
                strike.ApplyOnce();
            }
        }
    }

    private IEnumerable<BattleStep> PlayEnemyActions()
    {
        foreach (Fighter enemy in Enemies)
        {
            if (enemy.IsDead || !enemy.CanAttack || ChooseSpecial(enemy, enemy.Difficulty) is not { } special)
            {
                continue;
            }
            yield return special;
            special.ApplyOnce();
            if (!special.HasFoundTarget)
            {
                // The enemies lose the rest of their turn. The game's AI settings are chosen so that a special always finds a target.
                yield break;
            }
        }
        foreach (Fighter enemy in Enemies)
        {
            if (enemy.IsDead || !enemy.CanAttack)
            {
                continue;
            }
            if (Settings.Ai._RegularAttackTargetSettings.GetBestTarget(enemy) is not { } target)
            {
                break;
            }
            int hits = Random.Happens(enemy.Stats._Speed.pCurrentValue) ? 2 : 1;
            for (int hit = 0; hit < hits && !target.IsDead; hit++)
            {
                enemy.PrepareAttack(enemy.Stats._Attack.pCurrentValue, target);
                var strike = new StrikeStep(enemy, isSecond: hit > 0);
                yield return strike;
                strike.ApplyOnce();
            }
        }
    }

    /// <summary>Returns the special that the computer uses for a fighter, or null if it uses none.</summary>
    private SpecialStep? ChooseSpecial(Fighter fighter, AIDifficulty difficulty)
    {
        int index = Settings.Ai.SelectAbility(fighter);
        if (index < 0)
        {
            return null;
        }
        SpecialAbility special = fighter.Specials[index];
        AIAbilityTargetSettings? settings = Settings.Ai.GetAbilityTargetSettings(special.pData.pType, special.pData.pTargetType);
        return settings?.ShouldCastAbility(special) == true ? new SpecialStep(special, settings, difficulty) : null;
    }
}
