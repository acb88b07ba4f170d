/*
 * Looks up battle data by key and answers small questions about the party and the wave. The table
 * searches return the first matching row, or null if there is none, and the effect getters pass
 * that null on to their callers. GetAIDifficulty falls back to EASY when the wave or the enemy is
 * not found.
 */
namespace Brindlemoor.Battles;

public partial class BattleManager
{
    /// <summary>
    /// False for an empty party as well, which is why IsWholePartyAlive also checks the count.
    /// </summary>
    public bool PlayerHasDeadCharacter() => _UserCharacters.Exists(static member => member.pIsDead);

    /// <summary>Returns how well an enemy of the current wave chooses its actions.</summary>
    public AIDifficulty GetAIDifficulty(CharacterData character) =>
        pCurrentWave < pLevel._Waves.Length && Array.Find(pWave._Characters, enemy => enemy._Id == character.pIndex) is { } enemy
            ? enemy._AIDifficulty
            : AIDifficulty.EASY;

    public SceneObject? GetElementHitFx(ElementType element) => GetElementEffects(element)?._HitFx;

    public SceneObject? GetElementSpecialAbilityFx(ElementType element) => GetElementEffects(element)?._SpecialAbilityFx;

    public StatChangeEffects? GetStatChangeEffects(StatChangeType type) => Array.Find(_StatChangeEffects, row => row._StatChangeType == type);

    public void ShowFloatingTip(FloatingText text)
    {
        if (_UiBattle != null)
        {
            _UiBattle.ShowFloatingTip(text);
        }
    }

    private ElementEffects? GetElementEffects(ElementType element) => Array.Find(_ElementEffects, row => row._ElementType == element);
}

/// <summary>Visual effects of an element in battle.</summary>
public class ElementEffects
{
    public ElementType _ElementType;
    public SceneObject? _HitFx;
    public SceneObject? _SpecialAbilityFx;

    /// <summary>Background for the announcement of a special.</summary>
    public SceneObject? _AbilityBackground;
}
