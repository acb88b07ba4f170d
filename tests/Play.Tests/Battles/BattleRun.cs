/*
 * Gives battle tests one object that owns a HubStage, passes waits and input on to it, and adds
 * helpers for fighters, tiles and turns. Enter sends the hub into a battle with the party from
 * MakeParty and returns once the fight is on; Leave goes back to the main hub. Manager reads the
 * battle that currently exists, so it can be used only between these two. PlayThrough joins the
 * steps into a whole battle and describes what is left afterwards in a text that can be compared.
 * Dispose checks the errors that were logged on the way.
 */
using System.Reflection;
using System.Runtime.CompilerServices;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Veltrix.Ui;

namespace Play.Tests.Battles;

/// <summary>Runs the game in the hub and enters battles from there. A test fails if the game logs an error.</summary>
internal sealed class BattleRun : IDisposable
{
    private readonly HubStage stage;

    public BattleRun(string? userFolder = null)
    {
        stage = new HubStage(userFolder);
        VlxDebug._Level = 50;
    }

    /// <summary>Whether the game may log errors, because the test makes the services fail.</summary>
    public bool MayLogErrors { get; set; }

    public static BattleManager Manager => BattleManager.pInstance!;

    public GameRun Game => stage.Run;

    public static LandData FirstLand => GameData.pInstance!._LandData[0];

    public SimulatedInput Hand => stage.Run.Hand;

    public void Dispose()
    {
        // Copied before the stage is disposed and checked after it, so that a failing check
        // doesn't leave the stage open.
        string[] errors = [.. stage.Run.Errors];
        stage.Dispose();
        Assert.True(MayLogErrors || errors.Length == 0, string.Join('\n', errors));
    }

    /// <summary>
    /// The condition's source text is captured here and handed on. If it were left out of the inner
    /// call, that call would capture only the word "condition" from this method.
    /// </summary>
    public void WaitUntil(
        Func<bool> condition, string detail = "", float seconds = 60f, [CallerArgumentExpression(nameof(condition))] string conditionCode = "") =>
        stage.Run.WaitUntil(condition, detail, seconds, conditionCode);

    public void WaitAndOpenChestsUntil(Func<bool> condition, [CallerArgumentExpression(nameof(condition))] string conditionCode = "") =>
        stage.Run.WaitAndOpenChestsUntil(condition, conditionCode);

    public bool IsSceneReady(string scene) => stage.Run.IsSceneReady(scene);

    public TScreen WaitFor<TScreen>() where TScreen : UI => stage.WaitFor<TScreen>();

    /// <summary>
    /// Characters 1, 2 and 3 form the party, as the second argument of Range is a count, and
    /// character 4 is the additional member. The game data must be loaded before this is called.
    /// </summary>
    public static BattleConfig MakeParty() => new()
    {
        _PartyMembers = [.. Enumerable.Range(1, 3).Select(static index => CharacterData.GetDataForCharacterIndex(index, 40, StarLevel.STAR_3, 1)!)],
        _AdditionalMember = CharacterData.GetDataForCharacterIndex(4, 40, StarLevel.STAR_3, 1),
        _SelectedPowerUps = [.. GameData.pInstance!.GetPowerup(free: false)],
    };

    /// <summary>Counts the handlers of all static events, to find those that a battle doesn't remove.</summary>
    private static int CountListeners() => new[] { typeof(GameManager), typeof(ResourceManager), typeof(Runtime) }
        .SelectMany(static type => type.Assembly.GetTypes())
        .Where(static type => !type.ContainsGenericParameters && !type.Name.StartsWith('<'))
        .SelectMany(static type => type.GetFields(BindingFlags.Static | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
        .Where(static field => typeof(Delegate).IsAssignableFrom(field.FieldType))
        .Sum(static field => (field.GetValue(null) as Delegate)?.GetInvocationList().Length ?? 0);

    /// <summary>Sets a fighter's health.</summary>
    public static void SetHealth(Character fighter, float health) =>
        fighter.TakeStatChange(StatType.HEALTH, health - fighter.pCurrentStats._Health.pCurrentValue, display: false);

    /// <summary>Makes a fighter that can't be killed and never misses.</summary>
    public static void Fortify(Character enemy)
    {
        // The bonus is set first, so that the reset to the base value can bring the current health
        // up to it.
        enemy.pCurrentStats._Health.pItemBonus = 100_000f;
        enemy.pCurrentStats._Health.SetToBaseValue();
        enemy.TakeStatChange(StatType.ACCURACY, 1000f, display: false);
    }

    /// <summary>Enters the second level of the first land.</summary>
    public void Enter() => Enter(FirstLand, FirstLand._DifficultyLevels[0], FirstLand._DifficultyLevels[0]._Levels[1]);

    public SelectedLevelInfo Enter(LandData land, DifficultyLevel difficulty, LevelData level)
    {
        var selected = new SelectedLevelInfo { _Land = land, _Difficulty = difficulty, _Level = level };
        HubStage.Hub.SetState(HubState.BATTLE, selected, MakeParty());
        // The manager is missing until the scene has loaded, so it is checked before its battle is
        // read. The level's name is passed as the detail of the wait.
        WaitUntil(() => BattleManager.pInstance != null && Manager.pBattle.Guard.IsFighting, level._Name);
        return selected;
    }

    public void Leave()
    {
        HubStage.Hub.SetState(HubState.MAIN);
        // Waits for the scene as well as the state, so that a following step doesn't meet a hub
        // that is still loading.
        WaitUntil(() => HubStage.Hub.pState == HubState.MAIN && IsSceneReady("Hub"));
    }

    /// <summary>Drags a word of three letters from the hand to the board, across the start cell.</summary>
    public void LayWord(ScrabbleManager board)
    {
        const int length = 3;
        string hand = string.Concat(board.pHand.Select(static tile => tile.pLetter));
        // Takes the first dictionary word of three different letters that are all in the hand, and
        // throws if there is none. The letters must differ because the check looks at each one
        // alone: TOT would pass with a single T in the hand.
        string word = stage.Run.Game.Assets.LoadBuiltIn<TextAsset>(board._Rules._DictionaryFileName)!.Text
            .ToUpperInvariant()
            .Split('\n', StringSplitOptions.TrimEntries)
            .First(word => word.Length == length && word.Distinct().Count() == length && word.All(hand.Contains));
        GridPosition start = board._Rules._StartCell;
        // The first letter lies on the start cell and the others to its right, at x + 1 and x + 2
        // in the same row.
        for (int i = 0; i < length; i++)
        {
            // The hand is searched again for each letter, because the drop before may have changed
            // it.
            LetterTile tile = board.pHand.First(tile => tile.pLetter == word[i]);
            Hand.Drag(
                ScreenCoordinates.GetCenter(tile.pRectTransform),
                ScreenCoordinates.GetCenter(board._WordGrid!.GetCellByPosition(start.x + i, start.y)!.pRectTransform));
            Hand.Wait(0.5f);
        }
    }

    public void Tap(Component element)
    {
        Hand.Tap(element);
        Hand.Wait(0.5f);
    }

    /// <summary>
    /// Also returns when the wave or the battle ends first, so fewer turns than asked for may have
    /// been played.
    /// </summary>
    public void WaitForTurns(int count) =>
        WaitUntil(() => Manager.pBattle.TurnCount >= count || Manager.pBattle.Guard.Phase is BattlePhase.BETWEEN_WAVES or BattlePhase.ENDED);

    /// <summary>Lets a battle play automatically, and returns a list of what exists in the hub after it.</summary>
    public string PlayThrough()
    {
        Enter();
        bool isOver = false;
        BattleManager.BattleEnded += _ => isOver = true;
        // Possible only after Enter, when the battle's board exists.
        ScrabbleManager.pInstance!.SetAutoplay(true);
        // A whole battle has to fit into this wait, hence the limit far above the default.
        WaitUntil(() => isOver, seconds: 900f);
        // The battle can be over before the widget that leads to the results is visible, so a tap
        // right after the event could miss it.
        WaitUntil(() => Manager._UiBattle!._EndTapWidget!.pVisible);
        Hand.Tap(Manager._UiBattle!._EndTapWidget!);
        stage.Run.LeaveResults();
        Leave();
        // Lets objects and resources that are released with a delay disappear before they are
        // counted.
        Hand.Wait(2f);
        // Sorted, so that the same resources give the same text in whatever order they were
        // loaded.
        string resources = string.Join(", ", ResourceManager.GetResourcesList().Order());
        return $"{Finder.AllOfType<Component>(includeInactive: true).Length} components, {CountListeners()} listeners, {resources}";
    }
}
