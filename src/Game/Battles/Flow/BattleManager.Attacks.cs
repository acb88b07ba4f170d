/*
 * Plays the visible side of a turn: board modifiers, the party's attack counting up, and the
 * strikes. Play runs these routines through RunSafely and calls ApplyOnce on the step afterwards,
 * so one that breaks off early loses its display but not the step. EndPlayerAttack cleans up when
 * the party is done, or when GameOver stops a turn halfway.
 */
using Veltrix.Sounds;

namespace Brindlemoor.Battles;

// Shows the attacks of a turn.
public partial class BattleManager
{
    private IEnumerator ApplyScoringModifier(ModifierStep step)
    {
        List<ScoringModifier> modifiers = ScrabbleManager.pInstance!.pScoringModifiers;
        ScoringModifier? modifier = modifiers.Find(candidate => candidate.pBoardModifier == step.Modifier);
        if (modifier == null)
        {
            yield break;
        }
        // Taking the modifier off the list also records its use: UpdateLevelMissions compares the
        // list's length with the count at the beginning.
        modifiers.Remove(modifier);
        float interval = step.Modifier.Data._ModifierSpawnTimeInterval;
        modifier.Activate(step);
        yield return Wait.Seconds(interval);
        // The variable is never reassigned, so this turns true only once the engine treats the
        // modifier as destroyed. After MAX_DISPLAY_SECONDS it is destroyed below instead.
        yield return WaitUntil(() => modifier == null);
        if (modifier != null)
        {
            Destroy(modifier.Owner);
        }
    }

    /// <summary>Counts up each living member's attack on its card, and then its bonus for the word. The hits follow as steps of the turn.</summary>
    private IEnumerator DoPlayerAttack(List<WordData> words, PlayedTurn turn)
    {
        if (_UiBattle == null)
        {
            yield break;
        }
        // This list is fixed here, so both stages count up for the same members.
        List<Character> livingMembers = _UserCharacters.FindAll(static member => !member.pIsDead);
        var start = new Vector3(ScreenCoordinates.GetCenter(words[0]._Tiles[0].pRectTransform), 0f);
        foreach (Character member in livingMembers)
        {
            member.ShowAttackIncrease(member.pCurrentStats._Attack.pCurrentValue);
            if (member.pCharacterCard != null)
            {
                member.pCharacterCard.PlayEnergySurgeAnim();
                _UiBattle.CreateEnergyBolt(start, member.pCharacterCard.pPosition);
            }
        }
        yield return Wait.Seconds(_UiBattle._TimeBetweenIncrementStages);

        ScrabbleManager board = ScrabbleManager.pInstance!;
        _UiBattle.ShowTurnTier(board.pIsMega ? board._MegaWordData : board.GetWordTurnTierData(board.GetWordTierTotal(ScrabbleManager.GetScoringTiles(words))));
        SoundChannel? sound = BattleSound.Loop(pSounds._AttackIncrementSFX);
        // The sound loops, so the finally block stops it even if working out a bonus throws.
        try
        {
            livingMembers.ForEach(member => member.ShowAttackIncrease(pBattle.GetWordBonus(member.pFighter, turn)));
            yield return Wait.Seconds(_UiBattle._AttackIncrementerTime);
        }
        finally
        {
            if (sound != null)
            {
                sound.Stop();
            }
        }
    }

    private IEnumerator DoStrike(StrikeStep step)
    {
        var attacker = Character.Of(step.Attacker);
        if (step.IsSecond)
        {
            attacker.ApplySpeedEffects();
        }
        attacker.BeginAttack(playAnimation: true);
        if (attacker.pTeam == Team.ENEMY)
        {
            yield return Wait.Seconds(_TimeBetweenAttacks);
        }
        yield return WaitUntil(() => !attacker.pAttackAnim);
        // Still set after the time limit, so the attack is fired from here instead of holding up
        // the turn.
        if (attacker.pAttackAnim)
        {
            attacker.FireAttack();
        }
    }

    private void EndPlayerAttack()
    {
        // GameOver must call StopTurn before it clears pAutoplayActive, or this tile would not be
        // cleared.
        if (pAutoplayActive)
        {
            ScrabbleManager.pInstance!.ClearAutoAttackTile();
        }
        _UserCharacters.ForEach(static member => member.ResetIncrementer());
    }
}
