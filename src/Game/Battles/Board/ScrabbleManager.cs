using Veltrix.Sounds;

namespace Brindlemoor.Battles;

/// <summary>Controls the letter board of a battle: the grid, the player's hand, the bag, the rules and the buttons.</summary>
public partial class ScrabbleManager : VlxBehaviour
{
    /// <summary>Raised with the words of a turn. The list is empty after a power-up that ends the turn.</summary>
    public static event Action<List<WordData>>? TurnSubmitted;

    /// <summary>Raised with the result of each validation of the move.</summary>
    public static event Action<bool, TipType>? OnValidateMove;

    /// <summary>Raised when the player plays a valid move without autoplay.</summary>
    public static event Action? OnTilePlayed;

    /// <summary>Raised with the cell on which a drag ended, or null.</summary>
    public static event Action<Cell?>? OnTileDrop;

    public static event Action<LetterTile>? LetterTilePlacedOnBoard;

    public static event Action<LetterTile>? LetterTileRemovedFromBoard;

    /// <summary>Raised when the player clicks a tile in the tray.</summary>
    public event Action<LetterTile>? TrayTileClicked;

    /// <summary>The letters, the bag and the scoring rules.</summary>
    public BattleRulesConfig _Rules;
    public UiScrabble? _UiScrabble;
    public UIGameplayControl? _UIGameplayControls;
    public UIGrid? _WordGrid;
    public UIGrid? _TrayGrid;
    public LetterTile _TilePrefab;
    public GridCamera? _GridCamera;

    /// <summary>Size of a dragged tile, as a multiple of its original size.</summary>
    public float _ActiveTileSizeFactor = 2f;
    public bool _UseWumbleWords = true;
    public bool _EnableBlackList = true;

    /// <summary>Whether the button that swaps the whole hand is shown.</summary>
    public bool _UseGameSwap;
    public bool _UseLevelScoringModifiers = true;

    /// <summary>Whether the player is told that a word is not valid before playing it.</summary>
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

    /// <summary>Whether the player is in the tutorial of the first battle.</summary>
    public static bool pIsFirstBattleTutorial => LevelFUEManager.pInstance != null && GameData.pIsReady && !GameData.pIsFirstBattleDone;

    /// <summary>Whether the player may move the view; the tutorial can prevent it.</summary>
    public static bool pBoardControlsEnabled => LevelFUEManager.pInstance == null || LevelFUEManager.pInstance.pBoardControlsEnabled;

    public ScoringModifierData[] _ScoringModifierData => _Rules._ScoringModifierData;

    public int _MaxActiveTiles => _Rules._MaxActiveTiles;

    public WordTurnTierData _MegaWordData => _Rules._MegaWordData;

    /// <summary>The board that the rules use.</summary>
    public Board pBoard { get; private set; } = null!;

    public bool pPowerUpUsed { get; private set; }

    /// <summary>
    /// Removes the board of a finished battle and the subscribers of its events, except those of <see cref="OnTilePlayed"/> and <see
    /// cref="OnTileDrop"/>.
    /// </summary>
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

    /// <summary>Restarts the game at the login scene.</summary>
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
        CreateWordCheckers();
        if (_WordGrid == null)
        {
            return;
        }
        // Raised with each movement; the handler ignores it while a tile is being dragged.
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
            if (pIsFirstBattleTutorial)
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
