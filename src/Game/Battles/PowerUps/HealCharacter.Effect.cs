/*
 * Restores health to the targets, by healing or by revival, and warns before a heal that would be
 * wasted. On confirm, a warning stops the use; otherwise Use calls Apply while pTargets is still
 * filled.
 */
namespace Brindlemoor.Battles;

public partial class HealCharacter
{
    private const string HEAL_ONE = "Heal";
    private const string ALL = "Heal All";

    protected override void Apply()
    {
        foreach (Character target in pTargets)
        {
            Stat health = target.pCurrentStats._Health;
            // Capped at the missing health: with 170 of 200 and 30 percent, min(60, 30) gives 30.
            target.TakeStatChange(
                StatType.HEALTH, MathF.Min(health.pTotalValue * _HealPercentage * 0.01f, health.pTotalValue - health.pCurrentValue), display: true);
        }
    }

    /// <summary>
    /// Dead members don't count as healable, so a single living, wounded member suppresses the
    /// warning for all.
    /// </summary>
    protected override LocaleString? GetWasteWarning() => _Name switch
    {
        ALL when BattleManager.pInstance!._UserCharacters.TrueForAll(static member => member.pIsDead || HasFullHealth(member)) =>
            GameData.pInstance!._AllCharacterFullHealth,
        HEAL_ONE when pTargets is [var target] && HasFullHealth(target) => GameData.pInstance!._CharacterFullHealth,
        _ => null,
    };

    private static bool HasFullHealth(Character character) => character.pCurrentStats._Health.pCurrentValue == character.pCurrentStats._Health.pTotalValue;
}

public partial class ReviveCharacter
{
    protected override bool Valid() => BattleManager.pInstance!.PlayerHasDeadCharacter();

    protected override void Apply()
    {
        foreach (Character target in pTargets)
        {
            // Here _Health is a plain factor: 0.5 of a total of 200 gives 100.
            target.TakeStatChange(StatType.HEALTH, target.pCurrentStats._Health.pTotalValue * _Health, display: true);
        }
    }
}
