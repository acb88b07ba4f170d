using Veltrix.Sounds;

namespace Brindlemoor.Battles;

// How the attacks of a turn are shown.
public partial class BattleManager
{
    private IEnumerator ApplyScoringModifier(ModifierStep step)
    {
        List<ScoringModifier> pieces = ScrabbleManager.pInstance!.pScoringModifiers;
        ScoringModifier? piece = pieces.Find(candidate => candidate.pBoardModifier == step.Modifier);
        if (piece == null)
        {
            yield break;
        }
        pieces.Remove(piece);
        float interval = step.Modifier.Data._ModifierSpawnTimeInterval;
        piece.Activate(step);
        yield return Wait.Seconds(interval);
        yield return Await(() => piece == null);
        if (piece != null)
        {
            Destroy(piece.Owner);
        }
    }

    /// <summary>The cards count up what each member has, and what the word adds to it.</summary>
    private IEnumerator DoPlayerAttack(List<WordData> words, PlayedTurn turn)
    {
        if (_UiBattle == null)
        {
            yield break;
        }
        List<Character> living = _UserCharacters.FindAll(static member => !member.pIsDead);
        var start = new Vector3(ScreenPlaces.MiddleOf(words[0]._Tiles[0].pRectTransform), 0f);
        foreach (Character member in living)
        {
            member.ShowIncrease(member.pCurrentStats._Attack.pCurrentValue);
            if (member.pCharacterCard != null)
            {
                member.pCharacterCard.PlayEnergySurgeAnim();
                _UiBattle.CreateEnergyBolt(start, member.pCharacterCard.pPosition);
            }
        }
        yield return Wait.Seconds(_UiBattle._TimeBetweenIncrementStages);

        ScrabbleManager board = ScrabbleManager.pInstance!;
        _UiBattle.ShowTurnTier(board.pIsMega ? board._MegaWordData : board.GetWordTurnTierData(board.GetWordTierTotal(ScrabbleManager.GetScoringTiles(words))));
        SoundChannel? rise = BattleSound.Loop(pSounds._AttackIncrementSFX);
        try
        {
            living.ForEach(member => member.ShowIncrease(pBattle.WordBonus(member.pFighter, turn)));
            yield return Wait.Seconds(_UiBattle._AttackIncrementerTime);
        }
        finally
        {
            if (rise != null)
            {
                rise.Stop();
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
        yield return Await(() => !attacker.pAttackAnim);
        if (attacker.pAttackAnim)
        {
            attacker.FireAttack();
        }
    }

    private void ClosePlayerAttack()
    {
        if (pAutoplayActive)
        {
            ScrabbleManager.pInstance!.ClearAutoAttackTile();
        }
        _UserCharacters.ForEach(static member => member.ResetIncrementer());
    }
}
