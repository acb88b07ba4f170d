/*
 * Opens the workbench page with the fighters and gives tests short ways to reach, tap and change
 * them. Input and clean-up are passed on to the WorkbenchStage, while the fighters come from the
 * BattleManager that exists once the page is open.
 */
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Workbench;
using Game.Tests.Workbench;

namespace Game.Tests.Battles.Screens;

/// <summary>The battlefield with four heroes and three enemies, and a simulated hand that taps on it.</summary>
internal sealed class FieldStage : IDisposable
{
    /// <summary>
    /// Must stay above Party and Enemies: initializers run in the order of the text, and those two
    /// read BattleManager.pInstance.
    /// </summary>
    private readonly WorkbenchStage stage = new("Fighters");

    /// <summary>
    /// Gives the page time to settle before a test touches it.
    /// </summary>
    public FieldStage() => Wait(1.5f);

    public UiBattle Field => Finder.OfType<FightersPage>()!._Field;

    public SimulatedInput Hand => stage.Hand;

    public List<Character> Party { get; } = BattleManager.pInstance!._UserCharacters;

    public List<Character> Enemies { get; } = BattleManager.pInstance!._EnemyCharacters;

    /// <summary>
    /// Looked up on each use, so it follows PlaceEnemies; it throws if there are no enemies.
    /// </summary>
    public Fighter Enemy => Enemies[0].pFighter;

    public static Vector2 CenterOf(Component element) => WorkbenchStage.CenterOf(element);

    public static void Affect(Fighter target, Fighter creator, int condition, int effect = 1) =>
        target.Effects.ApplyStatusEffect(DataManager.pInstance.GetStatusEffect(condition, effect, creator)!, -1);

    /// <summary>Returns the field's component of this type, even if it is inactive.</summary>
    public T Find<T>() where T : Component => Field.Owner.GetBelow<T>(includeInactive: true)!;

    public void Tap(string name) => stage.Tap(name);

    public void Wait(float seconds) => Hand.Wait(seconds);

    /// <summary>Replaces the enemies.</summary>
    public void PlaceEnemies(int[] wave)
    {
        // The widgets go first, because they are reached through the characters that the next line
        // removes from the list.
        Enemies.ForEach(enemy => Field.RemoveWidget(enemy._UiCharacterBattle!));
        Enemies.Clear();
        Field.SetEnemyCharacters(Array.ConvertAll(wave, static id => new WaveCharacterInfo { _Id = id, _Level = 5, _StarLevel = StarLevel.STAR_1 }));
    }

    /// <summary>
    /// Takes the loss as a positive number and negates it for ChangeStat.
    /// </summary>
    public void Damage(Character character, float health) => character.pFighter.ChangeStat(StatType.HEALTH, -health, isDisplayed: true);

    public void Dispose() => stage.Dispose();
}
