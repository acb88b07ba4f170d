using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>The tutorial of the first battle. The battle, the board and the result screen query it for what differs from other battles.</summary>
public partial class LevelFUEManager : Veltrix.Tutorials.TutorialManager
{
    private const string TARGET_STEP = "TapCrosshair";

    /// <summary>Appended to the tutorial's key to record that the battle was won.</summary>
    private const string WON_SUFFIX = "Won";

    /// <summary>Colour of the board's message panel after a misplaced letter.</summary>
    public Color _IncorrectMessageBGColor = Color.White;

    /// <summary>The player's fighters in this battle; a new player doesn't own a leader yet.</summary>
    public List<WaveCharacterInfo> _PlayerParty = [];
    public LevelData _FTUELevelData = new();
    public List<StepLetterData> _StepLetterData = [];
    public float _TrailAnimationDuration = 1f;

    /// <summary>Items that every new player already owns; the result screen shows them as rewards.</summary>
    public int[] _RewardLookupItemIds = [];

    /// <summary>Coins that every new player already owns; the result screen shows them as a reward.</summary>
    public int _RewardedCoins = 3000;
    public int _RewardedGems = 100;

    /// <summary>Message panel for the board; <see cref="_UIBattleTutorPanel"/> is the one for the fighters.</summary>
    public UIWidget _UIScrabbleTutorPanel;
    public UIWidget _UIBattleTutorPanel;

    /// <summary>Covers the buttons below the board until a word can be played.</summary>
    public UIWidget _UIScrabbleBottomContainer;

    /// <summary>The guide's picture on each message panel; its sprites are named after his moods.</summary>
    public List<UIWidget> _Faces = [];

    /// <summary>The hand that shows where to touch.</summary>
    public UIWidget _Pointer;

    /// <summary>The running tutorial, or null.</summary>
    public static LevelFUEManager? pInstance { get; private set; }

    /// <summary>Whether the player has won the first battle and so finished the tutorial, even if the game was closed before the rewards were shown.</summary>
    public static bool pIsWon => UserState.TutorialComplete(GameData.pInstance!._LevelFTUEKey + WON_SUFFIX);

    /// <summary>Whether the current step teaches the player to choose the target of a special, which can't be cancelled then.</summary>
    public static bool pIsTargetStep => pInstance != null && pInstance.GetStepName() == TARGET_STEP;

    /// <summary>Whether the player may move and zoom the board.</summary>
    public bool pBoardControlsEnabled { get; private set; }

    /// <summary>Returns the letters that fill the player's hand: those of the next word, or of the first word if no other follows.</summary>
    public LetterData[] GetLetters() => (_StepLetterData.Find(record => record._EndStepIndex >= pStepIndex) ?? _StepLetterData[0])._Letters;

    /// <summary>A word to place on the board, and the steps in which the player places it.</summary>
    public class StepLetterData
    {
        public int _StartStepIndex;
        public int _EndStepIndex;
        public LetterData[] _Letters = [];

        /// <summary>The board cells for the letters of the word.</summary>
        public GridPosition[] _GridPositions = [];
        public char[] _StepWord = [];
        public LocaleString _IncorrectWordErrorMessage = new();
    }
}
