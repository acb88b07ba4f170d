/*
 * Marks possible and chosen targets and masks the cards of dead team members. Members of the
 * player's team are marked on their cards and enemies on their figures, so most methods here treat
 * the two sides separately.
 */
namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>Marks the defeated team members that can be revived.</summary>
    public void ShowDeadTargets()
    {
        foreach (UiCharacterCard card in _CharacterCards)
        {
            // Every card is set, so marks on living members and empty cards are removed in the
            // same pass.
            card.ShowTarget(card.pCharacter != null && card.pCharacter.pIsDead, TargetType.FRIENDLY);
        }
    }

    public void HideCharacterCardTargets()
    {
        foreach (UiCharacterCard card in _CharacterCards)
        {
            card.ShowTarget(false, TargetType.FRIENDLY);
        }
    }

    private void HideAllTargetReticles()
    {
        foreach (UiCharacterBattle figure in mUiCharactersBattle)
        {
            figure.ShowTarget(false, TargetType.ENEMY, CounterResult.NONE);
        }
        HideCharacterCardTargets();
    }

    private void ShowSelectedTarget(Character? target)
    {
        // Without a target the present marks stay; HideAllTargetReticles is what clears them.
        if (target == null)
        {
            return;
        }
        if (target.pTeam == Team.PLAYER)
        {
            foreach (UiCharacterCard card in _CharacterCards)
            {
                // Comparing each card with the target moves the mark: the chosen card gets it and
                // the others lose it. Marks on the figures are not touched here.
                card.ShowTarget(card.pCharacter == target, TargetType.FRIENDLY);
            }
            return;
        }
        foreach (UiCharacterBattle figure in mUiCharactersBattle)
        {
            figure.ShowTarget(figure.pCharacter == target, TargetType.ENEMY, CounterResult.NONE);
        }
    }

    private void ShowAbilityTargets(Character caster)
    {
        // Only the first special counts; a fighter without one marks nothing.
        if (caster.pFighter.Specials is not [var special, ..])
        {
            return;
        }
        // This loop only adds marks and leaves those of earlier targets in place.
        foreach (Fighter fighter in special.GetValidTargets())
        {
            Character target = Character.Of(fighter);
            TargetType type = special.pData.pTargetType;
            if (target.pTeam != Team.PLAYER)
            {
                if (target._UiCharacterBattle != null)
                {
                    // Only enemies show how the caster's element compares with theirs.
                    target._UiCharacterBattle.ShowTarget(true, type, Elements.Compare(caster.pFighter.Element, fighter.Element));
                }
            }
            else if (target.pCharacterCard != null)
            {
                target.pCharacterCard.ShowTarget(true, type);
            }
        }
    }

    private void MaskCharacterCard(bool mask, Character character)
    {
        UiCharacterCard? card = Array.Find(_CharacterCards, card => card.pCharacter == character);
        if (card != null)
        {
            card.SetMask(mask);
        }
    }

    private void ResetCharacterCardMasks()
    {
        foreach (UiCharacterCard card in _CharacterCards)
        {
            if (card.pCharacter != null)
            {
                // Masks the dead and unmasks the living, whatever MaskCharacterCard set before.
                // Cards without a fighter are left alone.
                card.SetMask(card.pCharacter.pIsDead);
            }
        }
    }
}
