namespace Brindlemoor.Battles;

/// <summary>The letter board of a battle.</summary>
public partial class ScrabbleManager : VlxBehaviour
{
    /// <summary>Raised with the words of a turn; with none after a power-up that ends it.</summary>
    public static event Action<List<WordData>>? TurnSubmitted;

    /// <summary>Raised with what each check of the move found.</summary>
    public static event Action<bool, TipType>? OnValidateMove;

    /// <summary>The player played a valid move by hand.</summary>
    public static event Action? OnTilePlayed;

    /// <summary>Raised with the cell on which a drag ended, or none.</summary>
    public static event Action<Cell?>? OnTileDrop;

    public static event Action<LetterTile>? LetterTilePlacedOnBoard;

    public static event Action<LetterTile>? LetterTileRemovedFromBoard;

    /// <summary>Raised with a clicked tile of the tray.</summary>
    public event Action<LetterTile>? TrayTileClicked;

    public UiScrabble? _UiScrabble;
    public UIGameplayControl? _UIGameplayControls;
    public UIGrid? _WordGrid;
    public UIGrid? _TrayGrid;
    public GridCamera? _GridCamera;
    public ScoringModifierData[] _ScoringModifierData = [];
    public int _MaxActiveTiles = 7;
    public float _ActiveTileSizeFactor = 2f;

    public static ScrabbleManager? pInstance { get; private set; }

    /// <summary>What lies where, for the rules.</summary>
    public Board pBoard { get; private set; } = null!;

    /// <summary>The modifiers that still lie on the board.</summary>
    public List<ScoringModifier> pScoringModifiers { get; } = [];

    /// <summary>The tiles that were placed this turn, in the order of placing.</summary>
    public List<LetterTile> pTentativeTiles { get; } = [];

    public Tile? pCurrentActiveDragTile { get; private set; }

    public bool pPowerUpUsed { get; private set; }

    /// <summary>Lets the game play the turns, or the player again.</summary>
    public void SetAutoplay(bool active)
    {
    }
}

/// <summary>A word of the move, with its tiles.</summary>
public class WordData
{
    public List<LetterTile> _Tiles = [];
    public string _Word = "";
    public bool _IsValidWord;
    public WordOrientation _WordOrientation;
    public Affix _WordAffixData;
}
