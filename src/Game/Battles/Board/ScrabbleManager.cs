using Veltrix.Sounds;

namespace Brindlemoor.Battles;

/// <summary>The letter board of a battle: it brings together grid, hand, bag, rules and controls.</summary>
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

    /// <summary>The letters, the bag, and what words are worth.</summary>
    public BattleRulesConfig _Rules;
    public UiScrabble? _UiScrabble;
    public UIGameplayControl? _UIGameplayControls;
    public UIGrid? _WordGrid;
    public UIGrid? _TrayGrid;
    public LetterTile _TilePrefab;
    public GridCamera? _GridCamera;

    /// <summary>How much larger than its template a dragged tile is.</summary>
    public float _ActiveTileSizeFactor = 2f;
    public bool _UseWumbleWords = true;
    public bool _EnableBlackList = true;

    /// <summary>Shows the button that swaps the whole hand.</summary>
    public bool _UseGameSwap;
    public bool _UseLevelScoringModifiers = true;

    /// <summary>Lets the line beneath the board tell that a word is none.</summary>
    public bool _UseWordVerificationTip = true;

    public AudioClip? _TileDragSFX;
    public AudioClip? _TileDropSFX;
    public AudioClip? _PlayWordSFX;
    public AudioClip? _ValidWordSFX;
    public AudioClip? _InvalidWordSFX;
    public AudioClip? _BeginGameSFX;

    private TweenControllerBrm? mTweenController;
    private bool mGameStarted;
    private bool mTilesDraggable;

    public static ScrabbleManager? pInstance { get; private set; }

    /// <summary>Whether the player is in the lesson of the first battle.</summary>
    public static bool pIsTaught => LevelFUEManager.pInstance != null && GameData.pIsReady && !GameData.pIsFirstBattleDone;

    /// <summary>The lesson may keep the player from moving the view.</summary>
    public static bool pBoardControlsEnabled => LevelFUEManager.pInstance == null || LevelFUEManager.pInstance.pBoardControlsEnabled;

    public ScoringModifierData[] _ScoringModifierData => _Rules._ScoringModifierData;

    public int _MaxActiveTiles => _Rules._MaxActiveTiles;

    public WordTurnTierData _MegaWordData => _Rules._MegaWordData;

    /// <summary>What lies where, for the rules.</summary>
    public Board pBoard { get; private set; } = null!;

    public bool pPowerUpUsed { get; private set; }

    /// <summary>Forgets the board of a battle that is over, and who listened to it.</summary>
    public static void Reset()
    {
        pInstance = null;
        LetterTilePlacedOnBoard = null;
        LetterTileRemovedFromBoard = null;
        TurnSubmitted = null;
        OnValidateMove = null;
    }

    public static void HelpButtonClicked()
    {
        if (GameManager.pInstance != null)
        {
            GameManager.pInstance.ShowTutorial();
        }
    }

    /// <summary>Begins the whole game anew.</summary>
    public static void ResetGame() => ResourceManager.LoadLevel(GameConfig.pLoginScene);

    /// <summary>Sets up the board of a battle and begins the game.</summary>
    public void Initialize()
    {
        Subscribe();
        mTilesDraggable = true;
        pPowerUpUsed = false;
        InitializeWordGrid();
        FillBag();
        InitializeActiveTilesGrid();
        FillTrayTiles();
        SetActiveTilesToTray();
        if (_UiScrabble != null && _UiScrabble._SwapTilesButton != null)
        {
            _UiScrabble._SwapTilesButton.pVisible = _UseGameSwap;
        }
        if (!_UseLevelScoringModifiers)
        {
            _ScoringModifiers.Clear();
        }
        else if (!CreateScoringModifiers())
        {
            return;
        }
        BeginGame();
    }

    public void BeginGame()
    {
        mGameStarted = true;
        ShowRemainingTiles();
        if (BattleManager.pInstance != null)
        {
            BattleManager.pInstance.Initialize();
        }
        PlaySound(_BeginGameSFX);
    }

    protected override void OnCreated()
    {
        if (pInstance != null)
        {
            Destroy(Owner);
            return;
        }
        pInstance = this;
    }

    protected override void OnStarted()
    {
        mTweenController = Get<TweenControllerBrm>();
        LoadWords();
    }

    protected override void OnDestroyed()
    {
        Unsubscribe();
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
    }

    private static void PlaySound(AudioClip? clip)
    {
        if (clip != null)
        {
            SoundChannel.Play(clip, "SFX_Pool", inForce: true);
        }
    }

    private void InitializeWordGrid()
    {
        pBoard = new Board(_Rules._BoardSize.x, _Rules._BoardSize.y, _Rules._StartCell);
        ReadBoard();
        if (_WordGrid == null)
        {
            return;
        }
        _WordGrid.pEventReceiver.OnDrag += OnGridBeginDrag;
        _WordGrid.pEventReceiver.OnDrop += OnGridDrop;
        _WordGrid._GridSize = _Rules._BoardSize;
        _WordGrid.CreateGrid();
        if (_WordGrid is UiWordGrid grid)
        {
            grid.pBoard = pBoard;
        }
        if (_GridCamera != null)
        {
            _GridCamera.Init(_WordGrid.pRectTransform);
            if (pIsTaught)
            {
                _GridCamera.SetDefaultPositionToMinScroll();
            }
        }
        if (_UiScrabble != null)
        {
            _UiScrabble.Initialize();
            _UiScrabble.SetStartCell(_WordGrid.GetCellByPosition(_Rules._StartCell.x, _Rules._StartCell.y));
        }
    }

    private void InitializeActiveTilesGrid()
    {
        if (_TrayGrid == null)
        {
            return;
        }
        _TrayGrid.pEventReceiver.OnClick += OnActiveTilesGridClick;
        _TrayGrid.pEventReceiver.OnBeginDrag += OnGridBeginDrag;
        _TrayGrid.pEventReceiver.OnDrop += OnGridDrop;
        _TrayGrid.pEventReceiver.OnHover += OnTrayGridHover;
        _TrayGrid._GridSize = new GridPosition(_MaxActiveTiles, 1);
        _TrayGrid.CreateGrid();
    }
}
