using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The buttons below the board, and the texts and icons that describe the current move.</summary>
public partial class UiScrabble : UI
{
    public UIWidget? _ValidWordTipTemplate;
    public UIWidget? _WordScoreTipTemplate;

    /// <summary>Icon of a modifier that is covered by a tile.</summary>
    public SceneObject? _WordModifierTip;
    public Color _WordScoreTipNormalColor = Color.White;
    public Color _WordScoreTipMultipliedColor = Color.White;
    public Sprite? _ValidWordSprite;
    public Sprite? _InvalidWordSprite;
    public Sprite? _StartCellSprite;

    /// <summary>Mask over the board while a special waits for its target.</summary>
    public UIWidget? _WordAreaMask;

    /// <summary>Parent of dragged tiles and of objects that fly between the board and the fighters.</summary>
    public Transform? _CurrentTilePanel;
    public UIWidget? _WordTip;

    /// <summary>Button that returns the tiles of this turn to the hand.</summary>
    public UIButton? _ResetTilesToTrayButton;
    public UIButton? _ShuffleTrayTilesButton;
    public UIButton? _PlayWordButton;

    /// <summary>Button that swaps the whole hand.</summary>
    public UIButton? _SwapTilesButton;
    public UIButton? _ResetButton;
    public UIButton? _HelpButton;
    public UIWidget? _ButtonsPanel;
    public UIGrid? _TrayGrid;

    /// <summary>Size of the icons on the board, as a share of a cell.</summary>
    public float _BoardTipsSizeFactor = 0.5f;

    private UIWidget? mValidWordTip;
    private UIWidget? mWordScoreTip;
    private ScrabbleManager mManager = null!;

    /// <summary>Creates the icons that are shown on the board.</summary>
    public void Initialize()
    {
        mManager = ScrabbleManager.pInstance!;
        mValidWordTip = CreateTip(_ValidWordTipTemplate);
        mWordScoreTip = CreateTip(_WordScoreTipTemplate);
    }

    public void SetStartCell(Cell? cell)
    {
        if (cell != null && _StartCellSprite != null)
        {
            cell.SetImage(_StartCellSprite);
        }
    }

    public void SetPlayWordButtonInteractableState(bool active) => SetState(_PlayWordButton, active ? WidgetState.INTERACTIVE : WidgetState.DISABLED);

    /// <summary>Shows the recall button if there are tiles to take back, otherwise the shuffle button.</summary>
    public void SetTileTrayButton()
    {
        bool canRecall = mManager.pCurrentActiveDragTile != null || mManager.pTentativeTiles.Count > 0;
        Show(_ResetTilesToTrayButton, canRecall);
        Show(_ShuffleTrayTilesButton, !canRecall);
    }

    /// <summary>Sets the state of the shuffle button; it stays disabled during the tutorial.</summary>
    public void SetShuffleTrayState(WidgetState state) =>
        SetState(_ShuffleTrayTilesButton, ScrabbleManager.pIsFirstBattleTutorial ? WidgetState.DISABLED : state);

    public void SetRecallState(WidgetState state)
    {
        SetState(_ResetTilesToTrayButton, state);
        SetPowerUpState(state);
    }

    public void ShowValidWordIndicator(bool valid, LetterTile tile)
    {
        if (mValidWordTip != null)
        {
            mValidWordTip.pPosition = tile.pRectTransform.GetCornerWorldPosition(RectTransformExtensions.Corner.TOPLEFT);
            mValidWordTip.pSprite = valid ? _ValidWordSprite : _InvalidWordSprite;
            mValidWordTip.pVisible = true;
        }
    }

    public void HideValidWordIndicator() => Hide(mValidWordTip);

    public void ShowWordScoreIndicator(LetterTile tile, int total, int multiplier)
    {
        if (mWordScoreTip != null)
        {
            mWordScoreTip.pPosition = tile.pRectTransform.GetCornerWorldPosition(RectTransformExtensions.Corner.BOTTOMRIGHT);
            mWordScoreTip.pText = (total * multiplier).ToString(CultureInfo.InvariantCulture);
            mWordScoreTip.pColor = multiplier == 1 ? _WordScoreTipNormalColor : _WordScoreTipMultipliedColor;
            mWordScoreTip.pVisible = true;
        }
    }

    public void HideWordScoreIndicator() => Hide(mWordScoreTip);

    public void SetWordTipText(string text)
    {
        if (_WordTip != null)
        {
            _WordTip.pText = text;
        }
    }

    internal static void SetPowerUpState(WidgetState state)
    {
        if (GameManager.pInstance != null)
        {
            SetState(GameManager.pInstance._UiPowerUp, state);
        }
    }

    internal static void SetState(UIBase? element, WidgetState state)
    {
        if (element != null)
        {
            element.pState = state;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _ResetTilesToTrayButton)
        {
            mManager.SetActiveTilesToTray();
        }
        else if (widget == _ShuffleTrayTilesButton)
        {
            SetShuffleTrayState(WidgetState.DISABLED);
            mManager.ShuffleTrayTiles();
        }
        else if (widget == _PlayWordButton)
        {
            mManager.PlayTiles();
        }
        else if (widget == _SwapTilesButton)
        {
            mManager.SwapAllTiles();
        }
        else if (widget == _ResetButton)
        {
            ScrabbleManager.ResetGame();
        }
        else if (widget == _HelpButton)
        {
            ScrabbleManager.HelpButtonClicked();
        }
    }

    private static void Show(UIButton? button, bool isShown)
    {
        if (button != null)
        {
            button.Owner.IsActive = isShown;
        }
    }

    private static void Hide(UIWidget? tip)
    {
        if (tip != null)
        {
            tip.pVisible = false;
        }
    }

    private UIWidget? CreateTip(UIWidget? template)
    {
        if (template == null)
        {
            return null;
        }
        UIGrid board = mManager._WordGrid!;
        UIWidget tip = Instantiate(template);
        board.AddWidget(tip);
        tip.pLocalScale = Vector3.One;
        tip.pSize = board.pCellSize * _BoardTipsSizeFactor;
        tip.pVisible = false;
        return tip;
    }
}
