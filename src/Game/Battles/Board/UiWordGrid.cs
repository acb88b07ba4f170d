using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The letter board. One finger drags tiles or the view; two fingers or the mouse wheel zoom.</summary>
public partial class UiWordGrid : UIGrid, IScrollHandler
{
    public GridCamera? _GridCamera;

    private readonly LongPress mPress = new();

    private WheelSteps mWheel;

    /// <summary>Whether the current gesture has zoomed already; each gesture zooms only once.</summary>
    private bool mHasZoomed;

    /// <summary>The board that the rules use. Tiles update it when they are moved.</summary>
    public Board? pBoard { get; set; }

    /// <summary>Returns the cell at a point of the screen, or null if the point lies outside the visible part of the board.</summary>
    public override Cell? GetCellAtScreenPoint(Vector2 screenPoint) =>
        _GridCamera == null || _GridCamera.IsInBoardArea(screenPoint) ? base.GetCellAtScreenPoint(screenPoint) : null;

    public void OnScroll(PointerEvent pointer)
    {
        int steps = mWheel.ReadSteps(pointer, isHorizontal: false);
        if (steps != 0)
        {
            Zoom(zoomOut: steps > 0, pointer.Position);
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        TouchManager.OnZoomEvent += OnPinch;
        TouchManager.OnFingerUpEvent += OnFingerUp;
        BattleManager.WaveStarted += OnWaveStarted;
        BattleManager.WaveEnded += DisableInput;
        BattleManager.AttackStarted += DisableInput;
        BattleManager.UserTurnStarted += EnableInput;
        ScrabbleManager.LetterTilePlacedOnBoard += AddMarker;
        ScrabbleManager.LetterTileRemovedFromBoard += RemoveMarker;
        ScrabbleManager.TurnSubmitted += RemoveMarkers;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        TouchManager.OnZoomEvent -= OnPinch;
        TouchManager.OnFingerUpEvent -= OnFingerUp;
        BattleManager.WaveStarted -= OnWaveStarted;
        BattleManager.WaveEnded -= DisableInput;
        BattleManager.AttackStarted -= DisableInput;
        BattleManager.UserTurnStarted -= EnableInput;
        ScrabbleManager.LetterTilePlacedOnBoard -= AddMarker;
        ScrabbleManager.LetterTileRemovedFromBoard -= RemoveMarker;
        ScrabbleManager.TurnSubmitted -= RemoveMarkers;
    }

    /// <summary>Moves the view if the player drags anything but a movable tile.</summary>
    protected override void OnDrag(UIWidget widget, PointerEvent eventData)
    {
        if (VlxInput.touchCount <= 1 && ScrabbleManager.pBoardControlsEnabled && _GridCamera != null && !ScrabbleManager.IsMovable(widget))
        {
            _GridCamera.OnDrag(eventData);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (ScrabbleManager.pBoardControlsEnabled && _GridCamera != null)
        {
            _GridCamera.OnPointerClick(eventData);
        }
    }

    protected override void OnPress(UIWidget widget, bool isPressed, PointerEvent eventData) => mPress.TrackPress(isPressed, eventData);

    protected override void OnPressRepeated(UIWidget widget) => mPress.ShowTooltip(widget);

    private void OnWaveStarted(bool enemiesBegin) => pState = enemiesBegin ? WidgetState.DISABLED : WidgetState.INTERACTIVE;

    private void DisableInput() => pState = WidgetState.NOT_INTERACTIVE;

    private void EnableInput() => pState = WidgetState.INTERACTIVE;

    private bool OnPinch(bool zoomOut, float distance)
    {
        if (!mHasZoomed && VlxInput.touchCount >= 2)
        {
            Vector2 first = VlxInput.GetTouch(0).Position;
            Vector2 second = VlxInput.GetTouch(1).Position;
            mHasZoomed = GetCellAtScreenPoint(first) != null && GetCellAtScreenPoint(second) != null && Zoom(zoomOut, (first + second) / 2f);
        }
        return false;
    }

    private void OnFingerUp(int fingerID, Vector2 position)
    {
        if (VlxInput.touchCount <= 2)
        {
            mHasZoomed = false;
        }
    }

    /// <summary>Zooms in on a point of the screen, or out. Returns false if nothing changes.</summary>
    private bool Zoom(bool zoomOut, Vector2 screenPoint)
    {
        if (_GridCamera == null || _GridCamera.pZoomedIn != zoomOut || ScrabbleManager.pIsFirstBattleTutorial || !pInteractableInHierarchy)
        {
            return false;
        }
        if (zoomOut)
        {
            _GridCamera.Reset(null);
        }
        else
        {
            _GridCamera.Focus(pCanvas.ScreenToWorld(screenPoint));
        }
        return true;
    }
}
