using Benchmarks.Battles.Simulation;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Play.Tests.Battles;

/// <summary>Plays a whole battle with all its screens, entered from the hub, through simulated pointer input.</summary>
internal sealed class PlayedBattle : IDisposable
{
    private readonly IDisposable owner;
    private readonly SeededRandom random = new(5);
    private readonly string[] dictionary;
    private readonly WordTree words;
    private readonly MoveChecker checker;

    /// <param name="heroes">Item IDs of the party's characters.</param>
    public PlayedBattle(int[] heroes, int heroLevel = 5, int land = 0, int level = 0, Action<LevelData>? change = null)
        : this(new HubStage(), () => Enter(heroes, heroLevel, land, level, change))
    {
    }

    /// <summary>Plays a battle that <paramref name="enter"/> starts from an existing hub.</summary>
    public PlayedBattle(HubStage stage, Func<SelectedLevelInfo> enter) : this(stage.Run, stage, enter)
    {
    }

    /// <param name="owner">Disposed together with the battle.</param>
    public PlayedBattle(GameRun run, IDisposable owner, Func<SelectedLevelInfo> enter)
    {
        this.owner = owner;
        Run = run;
        Selected = enter();
        Run.WaitUntil(() => Run.IsSceneReady("Gameplay") && HubStage.Hub.pState == HubState.BATTLE);
        RecordEvents();
        BattleRulesConfig rules = Board._Rules;
        dictionary = LoadText(rules._DictionaryFileName).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        words = new WordTree(dictionary);
        checker = new MoveChecker(Board.pBoard, new WordList(LoadText(rules._DictionaryFileName)), new WordList(LoadText(rules._BlackListFileName)));
    }

    /// <summary>Part of the screen in which a letter can be dropped on a cell. The board is scrolled for cells outside it.</summary>
    private static Rect DropArea => new(30f, 400f, 1020f, 690f);

    public GameRun Run { get; }

    public SelectedLevelInfo Selected { get; }

    public LevelData Level => Selected._Level!;

    /// <summary>The battle's events in their order.</summary>
    public List<string> Events { get; } = [];

    public static ScrabbleManager Board => ScrabbleManager.pInstance!;

    public static BattleManager Battle => BattleManager.pInstance!;

    public static BattlePhase Phase => Battle.pBattle.Guard.Phase;

    /// <summary>Whether the player can play a word.</summary>
    public static bool IsTurnOpen => Phase == BattlePhase.PLAYER && Board._UiScrabble!.pState == Veltrix.Ui.WidgetState.INTERACTIVE;

    /// <summary>Drags a word of the given length from the hand to the board, or the longest shorter one. Returns false if the hand has none.</summary>
    public bool LayWord(int length)
    {
        var finder = new WordFinder(Board.pBoard, checker, words, random);
        List<TileData> hand = [.. Board.pHand.Select(static tile => tile._TileData!)];
        while (length > 1 && !finder.Find(hand, length))
        {
            length--;
        }
        if (length < 2)
        {
            return false;
        }
        Drag(finder);
        return true;
    }

    /// <summary>
    /// Gives the hand the letters of a wanted word and drags it to the board. <paramref name="count"/> is the number of words that it
    /// must form there; with <paramref name="lastLetters"/>, only that many letters come from the hand and the others must be on the
    /// board. Returns false if no word fits.
    /// </summary>
    public bool Spell(Func<string, bool> isWanted, int? count = null, int lastLetters = int.MaxValue)
    {
        string[] matchingWords = [.. dictionary.Where(word => word.Length <= Board.pHand.Count && isWanted(word))];
        for (int i = 0; i < 5000 && matchingWords.Length > 0; i++)
        {
            string word = matchingWords[random.Range(0, matchingWords.Length)];
            List<TileData> letters = [.. word.TakeLast(lastLetters)
                .Select(static letter => new TileData(Array.Find(Board._Rules._LetterData, data => char.ToLowerInvariant(data._Letter) == letter)!))];
            var finder = new WordFinder(Board.pBoard, checker, new WordTree([word]), random);
            if (finder.Find(letters, word.Length) && checker.Words.Count == (count ?? checker.Words.Count))
            {
                foreach ((LetterTile tile, TileData letter) in Board.pHand.Zip(letters))
                {
                    tile.SetTileData(letter);
                    tile.SetText();
                }
                Drag(finder);
                return true;
            }
        }
        return false;
    }

    public void Press(Component button) => Run.Hand.Tap(button);

    /// <summary>Plays the word on the board and waits for the player's next turn or the end of the battle.</summary>
    public void PlayWord()
    {
        Press(Board._UiScrabble!._PlayWordButton!);
        Run.WaitUntil(static () => Phase != BattlePhase.PLAYER);
        Run.WaitUntil(static () => Phase == BattlePhase.ENDED || IsTurnOpen);
    }

    /// <summary>Plays a word in each turn until the battle has ended.</summary>
    public void Fight(int wordLength)
    {
        for (int turn = 0; turn < 60 && Phase != BattlePhase.ENDED; turn++)
        {
            WaitForTurn();
            Assert.True(LayWord(wordLength), "The hand has no word.");
            PlayWord();
        }
        Assert.Equal(BattlePhase.ENDED, Phase);
    }

    public void WaitForTurn()
    {
        Run.WaitUntil(static () => IsTurnOpen);
        // New letters slide in from beneath the buttons and can't be dragged until then.
        Run.Hand.Wait(1f);
    }

    /// <summary>Taps to leave the ended battle, then leaves its results for the hub.</summary>
    public void LeaveBattle()
    {
        Run.WaitUntil(static () => Battle._UiBattle!._EndTapWidget!.pVisible);
        Press(Battle._UiBattle!._EndTapWidget!);
        Run.LeaveResults();
    }

    public void Dispose() => owner.Dispose();

    private void Drag(WordFinder finder)
    {
        foreach ((GridPosition cell, TileData data) in finder.Move.ToArray())
        {
            LetterTile tile = Board.pHand.First(candidate => candidate._TileData == data);
            ElementRect target = Board._WordGrid!.GetCellByPosition(cell.x, cell.y)!.pRectTransform;
            if (!DropArea.Contains(ScreenCoordinates.GetCenter(target)))
            {
                Run.Hand.Scroll(DropArea.Center, -Vector2.UnitY);
                Run.Hand.Wait(0.4f);
            }
            Run.Hand.Drag(ScreenCoordinates.GetCenter(tile.pRectTransform), ScreenCoordinates.GetCenter(target));
            Run.Hand.Wait(0.4f);
        }
    }

    internal static SelectedLevelInfo Enter(int[] heroes, int heroLevel = 5, int land = 0, int level = 0, Action<LevelData>? change = null)
    {
        LandData landData = GameData.pInstance!._LandData[land];
        var selected = new SelectedLevelInfo
        {
            _Land = landData,
            _Difficulty = landData._DifficultyLevels[0],
            _Level = landData._DifficultyLevels[0]._Levels[level],
        };
        change?.Invoke(selected._Level);
        var config = new BattleConfig { _SelectedPowerUps = [.. GameData.pInstance.GetPowerup(false)] };
        config._PartyMembers.AddRange(heroes.Select(hero => CharacterData.GetDataForCharacterIndex(hero, heroLevel, StarLevel.STAR_1, 1)!));
        config._SelectedPowerUps.ForEach(static powerUp => CommonInventoryData.pInstance.AddItem(powerUp._Id, 2));
        // The server would refuse these unearned items, and with them everything saved in the same request.
        CommonInventoryData.pInstance.ClearSaveCache();
        HubStage.Hub.SetState(HubState.BATTLE, selected, config);
        return selected;
    }

    private static string LoadText(string name) => Runtime.Current.Assets.LoadBuiltIn<TextAsset>(name)!.Text;

    private void RecordEvents()
    {
        BattleManager.AttackStarted += () => Events.Add("attack");
        BattleManager.AttackEnded += () => Events.Add("end of attack");
        BattleManager.UserTurnStarted += () => Events.Add("turn");
        BattleManager.EnemyAttackPhaseStarted += () => Events.Add("enemies");
        BattleManager.WaveStarted += _ => Events.Add("wave");
        BattleManager.WaveEnded += () => Events.Add("end of wave");
        BattleManager.BattleEnded += won => Events.Add(won ? "victory" : "defeat");
        Character.Death += character => Events.Add(character.pTeam == Team.PLAYER ? "hero falls" : "enemy falls");
    }
}
