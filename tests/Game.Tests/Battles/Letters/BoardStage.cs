/*
 * Runs the real board in a game process whose time advances only through the simulated pointer
 * Hand, so a test decides how many seconds pass. The constructor loads the managers and the board,
 * sets the rules and waits until the first hand is dealt. Tests then drag and tap through the
 * helpers, which wait for the movement to settle, and read the state from Manager, Tray, Tip and
 * Turns. Dispose ends the process and checks its faults, so a test has to dispose its stage.
 */
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Game.Tests.Battles.Letters;

/// <summary>The letter board as the game shows it, with a hand of given letters and a simulated pointer. Fails if a warning or an error is logged.</summary>
internal sealed class BoardStage : IDisposable
{
    private readonly SteppedClock clock = new();
    private readonly GameProcess process;

    /// <param name="letters">All letters in the bag. The first hand takes seven of them, vowels first.</param>
    public BoardStage(string letters = "CATSRED", params ScoringModifierInfo[] pieces)
        : this(new Vector2(1080f, 1920f), letters, pieces)
    {
    }

    public BoardStage(Vector2 canvas, string letters = "CATSRED", params ScoringModifierInfo[] pieces)
    {
        // Hand and Turns have initializers, which run before this body, so Hand can already be
        // passed as the input here. The fixed seed makes the runs repeatable.
        process = GameProcess.Begin(
            new RuntimeOptions { CanvasSize = canvas, Input = Hand, TimeProvider = clock, BuiltInContentFolder = AllContent.BuiltIn, Seed = 1 },
            AllContent.GameTypes);
        // Connects the pointer to the game: each step of the hand advances the runtime, and the
        // clock follows the same hand, so both agree on the time.
        Hand.StepGame = static seconds => Runtime.Current.Advance(seconds);
        clock.Follow(Hand);
        var managers = new SceneObject("Managers");
        managers.Add<UIManager>();
        managers.Add<TouchManager>();
        Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>("PfSoundChannels")!);
        Manager = Instantiate(process.Game.Assets.LoadBuiltIn<SceneObject>("PfBoard")!).Get<ScrabbleManager>()!;
        // Rules and pieces have to be set before Initialize, which builds the board and the hand
        // from them.
        Manager._Rules = MakeRules(letters);
        Manager._ScoringModifiers = [.. pieces];
        Hand.Wait(0.05f);
        Manager.Initialize();
        ScrabbleManager.TurnSubmitted += words => Turns.Add([.. words.Select(static word => word._Word)]);
        // Lets the dealt letters arrive in the tray, so that tests find them at rest.
        Hand.Wait(1.5f);
    }

    public SimulatedInput Hand { get; } = new();

    public ScrabbleManager Manager { get; }

    /// <summary>The words of each turn.</summary>
    public List<string[]> Turns { get; } = [];

    public UiScrabble Screen => Manager._UiScrabble!;

    public string Tip => Screen._WordTip!.pText;

    public bool CanPlay => Screen._PlayWordButton!.pInteractableInHierarchy;

    /// <summary>
    /// The letters in the order of the cells, with '_' for an empty one, such as "CAT_RED".
    /// </summary>
    public string Tray => string.Concat(Manager._TrayGrid!._CurrentGrid.Cast<Cell>()
        .Select(static cell => cell._CurrentTile == null ? '_' : ((LetterTile)cell._CurrentTile).pLetter));

    /// <summary>
    /// In screen coordinates, the same ones the pointer uses, so the result can be passed to Hand.
    /// </summary>
    public static Vector2 CenterOf(Component element) => ScreenCoordinates.GetCenter((ElementRect)element.Transform);

    public Cell Cell(int x, int y) => Manager._WordGrid!.GetCellByPosition(x, y)!;

    public Cell TrayCell(int x) => Manager._TrayGrid!.GetCellByPosition(x, 0)!;

    /// <summary>Returns a tile with this letter from the tray.</summary>
    public LetterTile Tile(char letter) => Manager.pHand.First(tile => tile.pLetter == letter && !Manager.pTentativeTiles.Contains(tile));

    public char? LetterAt(int x, int y) => Cell(x, y)._CurrentTile is LetterTile tile ? tile.pLetter : null;

    public void Drag(Component from, Component to)
    {
        Hand.Drag(CenterOf(from), CenterOf(to));
        Hand.Wait(0.4f);
    }

    /// <summary>Drags letters from the tray to the board, from left to right; a dot skips a cell.</summary>
    public void PlaceWord(string word, int x, int y)
    {
        // The tile is looked up anew for each letter. Letters already on the board are tentative
        // and skipped by Tile, so a word can use the same letter twice if the tray has two of it.
        for (int i = 0; i < word.Length; i++)
        {
            if (word[i] != '.')
            {
                Drag(Tile(word[i]), Cell(x + i, y));
            }
        }
    }

    public void Tap(Component button, float wait = 1.5f)
    {
        Hand.Tap(button);
        Hand.Wait(wait);
    }

    public void Play() => Tap(Screen._PlayWordButton!);

    public void Dispose()
    {
        process.Dispose();
        // Read after the process has ended, so that faults during the shutdown fail the test too.
        Assert.True(process.Faults.Count == 0, string.Join("\n", process.Faults));
    }

    /// <summary>
    /// The start cell is the middle of the 9 by 7 board. The vowel count has equal limits, taken
    /// from the first seven letters, so the hand is known: "CATSRED" has A and E, which gives 2.
    /// Each letter is in the bag as often as in the text, and C alone has the higher tier.
    /// </summary>
    private static BattleRulesConfig MakeRules(string letters) => new()
    {
        _BoardSize = new GridPosition(9, 7),
        _StartCell = new GridPosition(4, 3),
        _LetterData = [.. letters.Distinct().Select(static letter => new LetterData
        {
            _Name = letter.ToString(),
            _Letter = letter,
            _Tier = letter == 'C' ? 3 : 1,
            _IsVowel = "AEIOU".Contains(letter),
        })],
        _LetterTierData = [new TierData { _Tier = 1, _Multiplier = 0.1f }, new TierData { _Tier = 3, _Multiplier = 0.3f }],
        _WordTurnTierData = [new WordTurnTierData { _Descriptor = new("Good") }, new WordTurnTierData { _Amount = 5, _Descriptor = new("Great") }],
        _TileDistribution = new TileDistribution
        {
            _VowelCount = new MinMax(letters.Take(7).Count("AEIOU".Contains), letters.Take(7).Count("AEIOU".Contains)),
            _Tiles = [.. letters.GroupBy(static letter => letter)
                .Select(static group => new TileInfo { _Letter = new LetterLabel(group.Key.ToString()), _Total = group.Count() })],
        },
        _ScoringModifierData =
        [
            new ScoringModifierData { _Type = ModifierType.WORD_MULTIPLIER, _Name = new("Golden Letter"), _BaseAmount = 2f },
            new ScoringModifierData { _Type = ModifierType.BOMB_ATTACK, _TargetCount = 3 },
        ],
        _DictionaryFileName = "words",
    };
}
