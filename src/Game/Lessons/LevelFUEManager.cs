using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>The lesson of the first battle. Battle, board and result screen ask it what is otherwise than usual.</summary>
public partial class LevelFUEManager : Veltrix.Tutorials.TutorialManager
{
    private const string TARGET_STEP = "TapCrosshair";

    /// <summary>Follows the lesson's name in the note that the battle is won.</summary>
    private const string WON = "Won";

    /// <summary>The colour of the board's text when a letter went astray.</summary>
    public Color _IncorrectMessageBGColor = Color.White;

    /// <summary>Who fights: the player owns nobody yet who could lead.</summary>
    public List<WaveCharacterInfo> _PlayerParty = [];
    public LevelData _FTUELevelData = new();
    public List<StepLetterData> _StepLetterData = [];
    public float _TrailAnimationDuration = 1f;

    /// <summary>Items that new players have been given, and get to see after the battle.</summary>
    public int[] _RewardLookupItemIds = [];

    /// <summary>The money that new players have been given; it is counted after the battle.</summary>
    public int _RewardedCoins = 3000;
    public int _RewardedGems = 100;

    /// <summary>What is said of the board, and of the fighters.</summary>
    public UIWidget _UIScrabbleTutorPanel;
    public UIWidget _UIBattleTutorPanel;

    /// <summary>Keeps the player from the buttons under the board until there is a word to be played.</summary>
    public UIWidget _UIScrabbleBottomContainer;

    /// <summary>The guide, on each of the texts; his sprites are named after his moods.</summary>
    public List<UIWidget> _Faces = [];

    /// <summary>The hand that shows where to touch.</summary>
    public UIWidget _Pointer;

    /// <summary>The first battle's lesson, while there is one.</summary>
    public static LevelFUEManager? pInstance { get; private set; }

    /// <summary>Whether the player has won, and so is through with the lesson, also if the game was closed before the rewards were seen.</summary>
    public static bool pIsWon => UserState.TutorialComplete(GameData.pInstance!._LevelFTUEKey + WON);

    /// <summary>Whether a special that waits for its target has to find one.</summary>
    public static bool pIsTargetTaught => pInstance != null && pInstance.GetStepName() == TARGET_STEP;

    /// <summary>Whether the player may move and enlarge the view of the board.</summary>
    public bool pBoardControlsEnabled { get; private set; }

    /// <summary>The letters with which the hand is filled: those for the next word, or in the end those of the first.</summary>
    public LetterData[] GetLetters() => (_StepLetterData.Find(record => record._EndStepIndex >= pStepIndex) ?? _StepLetterData[0])._Letters;

    /// <summary>A word to be laid, and the steps in which it is.</summary>
    public class StepLetterData
    {
        public int _StartStepIndex;
        public int _EndStepIndex;
        public LetterData[] _Letters = [];

        /// <summary>The cells of the letters that are to be laid.</summary>
        public GridPosition[] _GridPositions = [];
        public char[] _StepWord = [];
        public LocaleString _IncorrectWordErrorMessage = new();
    }
}
