using Benchmarks.Battles.Simulation;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Play.Tests.Battles;

/// <summary>A whole battle with its screens, entered from the hub, and somebody who plays it with a pointer.</summary>
internal sealed class PlayedBattle : IDisposable
{
    private readonly IDisposable owner;
    private readonly SeededRandom random = new(5);
    private readonly string[] dictionary;
    private readonly WordTree words;
    private readonly MoveChecker checker;

    /// <param name="heroes">The characters of the party.</param>
    public PlayedBattle(int[] heroes, int heroLevel = 5, int land = 0, int level = 0, Action<LevelData>? change = null)
        : this(new HubStage(), () => Enter(heroes, heroLevel, land, level, change))
    {
    }

    /// <summary>Joins a battle that somebody enters from a hub.</summary>
    public PlayedBattle(HubStage stage, Func<SelectedLevelInfo> enter) : this(stage.Run, stage, enter)
    {
    }

    /// <param name="owner">Ends with the battle.</param>
    public PlayedBattle(GameRun run, IDisposable owner, Func<SelectedLevelInfo> enter)
    {
        this.owner = owner;
        Run = run;
        Selected = enter();
        Run.PlayUntil(() => Run.IsSceneReady("Gameplay") && HubStage.Hub.pState == HubState.BATTLE, "the battle");
        Hear();
        BattleRulesConfig rules = Board._Rules;
        dictionary = Text(rules._DictionaryFileName).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        words = new WordTree(dictionary);
        checker = new MoveChecker(Board.pBoard, new WordList(Text(rules._DictionaryFileName)), new WordList(Text(rules._BlackListFileName)));
    }

    /// <summary>Where a letter can be dropped on the board, whatever part of it is seen.</summary>
    private static Rect Band => new(30f, 400f, 1020f, 690f);

    public GameRun Run { get; }

    public SelectedLevelInfo Selected { get; }

    public LevelData Level => Selected._Level!;

    /// <summary>What the battle has told, with its time.</summary>
    public List<(float Time, string What)> Heard { get; } = [];

    public static ScrabbleManager Board => ScrabbleManager.pInstance!;

    public static BattleManager Battle => BattleManager.pInstance!;

    public static BattlePhase Phase => Battle.pBattle.Guard.Phase;

    /// <summary>Whether the player can play a word.</summary>
    public static bool IsTurnOpen => Phase == BattlePhase.PLAYER && Board._UiScrabble!.pState == Veltrix.Ui.WidgetState.INTERACTIVE;

    /// <summary>Drags a word of so many letters to the board, or a shorter one. False when the hand has none.</summary>
    public bool Lay(int length)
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

    /// <summary>Drags a wanted word to the board, for which the hand gets the letters. It may have to form a number of words, or to need only its last letters. False when no word fits in.</summary>
    public bool Spell(Func<string, bool> isWanted, int? count = null, int lastLetters = int.MaxValue)
    {
        string[] wanted = [.. dictionary.Where(word => word.Length <= Board.pHand.Count && isWanted(word))];
        for (int i = 0; i < 5000 && wanted.Length > 0; i++)
        {
            string word = wanted[random.Range(0, wanted.Length)];
            List<TileData> letters = [.. word.TakeLast(lastLetters).Select(static letter => new TileData(Array.Find(Board._Rules._LetterData, data => char.ToLowerInvariant(data._Letter) == letter)!))];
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

    /// <summary>Plays the word that lies there, and waits for what follows.</summary>
    public void PlayWord()
    {
        Press(Board._UiScrabble!._PlayWordButton!);
        Run.PlayUntil(static () => Phase != BattlePhase.PLAYER, "the word's turn");
        Run.PlayUntil(static () => Phase == BattlePhase.ENDED || IsTurnOpen, "the end of the turn");
    }

    /// <summary>Plays a word in each turn until the battle has ended.</summary>
    public void Fight(int wordLength)
    {
        for (int turn = 0; turn < 60 && Phase != BattlePhase.ENDED; turn++)
        {
            AwaitTurn();
            Assert.True(Lay(wordLength), "The hand has no word.");
            PlayWord();
        }
        Assert.Equal(BattlePhase.ENDED, Phase);
    }

    public void AwaitTurn()
    {
        Run.PlayUntil(static () => IsTurnOpen, "the player's turn");
        // New letters come from beneath the buttons.
        Run.Hand.Wait(1f);
    }

    /// <summary>Taps the end of the battle away.</summary>
    public void GoOn()
    {
        Run.PlayUntil(static () => Battle._UiBattle!._EndTapWidget!.pVisible, "the invitation to go on");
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
            if (!Band.Contains(ScreenPlaces.MiddleOf(target)))
            {
                Run.Hand.Scroll(Band.Center, -Vector2.UnitY);
                Run.Hand.Wait(0.4f);
            }
            Run.Hand.Drag(ScreenPlaces.MiddleOf(tile.pRectTransform), ScreenPlaces.MiddleOf(target));
            Run.Hand.Wait(0.4f);
        }
    }

    internal static SelectedLevelInfo Enter(int[] heroes, int heroLevel = 5, int land = 0, int level = 0, Action<LevelData>? change = null)
    {
        LandData place = GameData.pInstance!._LandData[land];
        var selected = new SelectedLevelInfo { _Land = place, _Difficulty = place._DifficultyLevels[0], _Level = place._DifficultyLevels[0]._Levels[level] };
        change?.Invoke(selected._Level);
        var config = new BattleConfig { _SelectedPowerUps = [.. GameData.pInstance.GetPowerup(false)] };
        config._PartyMembers.AddRange(heroes.Select(hero => CharacterData.GetDataForCharacterIndex(hero, heroLevel, StarLevel.STAR_1, 1)!));
        config._SelectedPowerUps.ForEach(static powerUp => CommonInventoryData.pInstance.AddItem(powerUp._Id, 2));
        // The services would refuse them, and what is saved along with them.
        CommonInventoryData.pInstance.ClearSaveCache();
        HubStage.Hub.SetState(HubState.BATTLE, selected, config);
        return selected;
    }

    private static string Text(string name) => Runtime.Current.Assets.Load<TextAsset>(name)!.Text;

    private void Hear()
    {
        void Note(string what) => Heard.Add((Runtime.Current.Time.Now, what));
        BattleManager.AttackStarted += () => Note("attack");
        BattleManager.AttackEnded += () => Note("end of attack");
        BattleManager.UserTurnStarted += () => Note("turn");
        BattleManager.EnemyAttackPhaseStarted += () => Note("enemies");
        BattleManager.WaveStarted += _ => Note("wave");
        BattleManager.WaveEnded += () => Note("end of wave");
        BattleManager.BattleEnded += won => Note(won ? "victory" : "defeat");
        Character.Death += character => Note(character.pTeam == Team.PLAYER ? "hero falls" : "enemy falls");
    }
}
