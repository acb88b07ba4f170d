/*
 * Keeps one level selected and turns clicks into events for entering, skipping or leaving. Init
 * stores the land, hands it and the difficulty to the preview, attaches the action bar and can
 * preselect a level. OnSelected passes a chosen row to Select, which shows the row's buttons and
 * the overview; OnClick then acts on mSelectedLevelData and sends go and skip through
 * RunIfEnoughSlots. ClearSelection undoes all this, and OnDifficultySelected calls it before the
 * rows are rebuilt.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// Lists the levels of a land, one difficulty at a time, and shows what the selected level contains. It raises events for the
/// player's choices; progress and tickets are handled elsewhere.
/// </summary>
public partial class UiLevelSelect : UI
{
    public UiLandPreview _LandPreview;
    public UiLevelOverview _LevelOverview;

    /// <summary>A <see cref="UiLevelDetailWidget"/> for each level.</summary>
    public UIMenu _Menu;
    public UiLevelSelectionActionBar _LevelSelectionProgressPrefab;
    public UIDropDown _UIDifficulty;

    /// <summary>Shows the number of tickets with which won levels can be skipped.</summary>
    public UIWidget? _SkipCounter;

    /// <summary>Tells the player what to do while no level is selected.</summary>
    public UIWidget? _Hint;
    public LocaleString _ChooseText = new("Choose a level to see what's waiting there.");
    public LocaleString _LockedText = new("Win the easier levels of this land first.");

    /// <summary>Shown if all levels of the difficulty are won; the reward is on the map.</summary>
    public UIWidget? _Won;

    private LandData? mLand;
    private LevelData? mSelectedLevelData;
    /// <summary>
    /// The row whose buttons are on show, or null; HideButtons and the repeat check in Select both
    /// depend on it.
    /// </summary>
    private UiLevelDetailWidget? mPrevSelectedWidget;
    private UI? mLevelSelectionActionBar;
    private UIButton? mButtonGo;
    private UIButton? mButtonSkip;

    public event Action<LevelData>? OnLevelConfirmedEvent;

    public event Action<LevelData>? OnLevelSkipEvent;

    public event Action<DifficultyLevel>? OnDifficultySelectEvent;

    public event Action? OnBackoutEvent;

    public void Init(SelectedLevelInfo levelInfo)
    {
        LevelData? level = levelInfo._Level;
        // Set before the difficulty is chosen, because OnDifficultySelected reads the progress for
        // this land.
        mLand = levelInfo._Land!;
        _LandPreview.Init(mLand);
        _LandPreview.SelectDifficulty(levelInfo._Difficulty!);
        mLevelSelectionActionBar = StateManager.pInstance!.SetBottomActionBar(_LevelSelectionProgressPrefab, instantiate: true);
        // The bar is a separate UI, so its clicks are routed into this screen's OnClick through
        // its event receiver.
        mLevelSelectionActionBar!.pEventReceiver.OnClick += OnClick;
        _UIDifficulty._DisplayWidget.pText = levelInfo._Difficulty!._Label;
        if (level is not null)
        {
            SelectLevel(level);
        }
    }

    public void SelectLevel(LevelData level)
    {
        // Finds the row by the same LevelData object, so the list of the level's difficulty must
        // already be built.
        UIWidget? found = _Menu.pChildWidgets.Find(row => row.pData == level);
        if (found != null)
        {
            _Menu.pSelectedWidget = found;
        }
        else
        {
            VlxDebug.LogError("Level data not found in the level list");
        }
    }

    public void SetSkipTicketCount(int inCount)
    {
        SetText(_SkipCounter, inCount.ToString(CultureInfo.InvariantCulture));
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _LandPreview._DifficultySelectedEvent += OnDifficultySelected;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (_LandPreview != null)
        {
            _LandPreview._DifficultySelectedEvent -= OnDifficultySelected;
        }
        if (mLevelSelectionActionBar != null)
        {
            mLevelSelectionActionBar.pEventReceiver.OnClick -= OnClick;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (mLevelSelectionActionBar != null && widget == mLevelSelectionActionBar._BackButton)
        {
            // Raised while the selection still exists, so handlers run before ClearSelection
            // empties it.
            OnBackoutEvent?.Invoke();
            ClearSelection();
        }
        else if (mSelectedLevelData is not { } level)
        {
            return;
        }
        else if (widget == mButtonGo)
        {
            // The lambda holds this level even if the selection changes. When slots are short it
            // is not run, and a completed purchase only restores the selection, so another click
            // is needed.
            RunIfEnoughSlots(() => Confirm(level));
        }
        else if (widget == mButtonSkip)
        {
            RunIfEnoughSlots(() => OnLevelSkipEvent?.Invoke(level));
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        base.OnSelected(widget, fromUI);
        // A null widget, as after a deselection, matches neither branch.
        if (fromUI == _UIDifficulty && widget != null && widget.pData is DifficultyLevel difficulty)
        {
            OnDifficultySelected(difficulty);
        }
        else if (widget is UiLevelDetailWidget { pData: LevelData level } row)
        {
            Select(row, level);
        }
    }

    private void Select(UiLevelDetailWidget row, LevelData level)
    {
        mSelectedLevelData = level;
        // Selecting the same row again leaves its buttons and the overview as they are and only
        // reloads missing loot.
        if (row == mPrevSelectedWidget)
        {
            _LevelOverview.ReloadMissingLoot();
            return;
        }
        // Works on mPrevSelectedWidget, so it must run before that field takes the new row.
        HideButtons();
        ShowOverview(true);
        _LevelOverview.Setup(level);
        mPrevSelectedWidget = row;
        (mButtonGo, mButtonSkip) = (row._ButtonGo, row._ButtonSkip);
        mButtonGo.pVisible = true;
        if (StateManager.pInstance!.pCurrentStateLogic is LevelSelectionState { pSelectedLevelInfo: { } selected })
        {
            // Written to the hub state's own info first, because the check below is passed that
            // same object. In any other state the skip button stays hidden.
            selected._Level = level;
            mButtonSkip.pVisible = PlayerProgress.GetPlayerProgress()?.IsLevelAlreadyPlayed(selected) ?? false;
        }
    }

    private void ClearSelection()
    {
        HideButtons();
        mPrevSelectedWidget = null;
        mSelectedLevelData = null;
        (mButtonGo, mButtonSkip) = (null, null);
        if (_Menu.pSelectedWidget != null)
        {
            _Menu.pSelectedWidget = null;
        }
        ShowOverview(false);
    }

    private void HideButtons()
    {
        if (mPrevSelectedWidget != null)
        {
            mPrevSelectedWidget._ButtonGo.pVisible = false;
            mPrevSelectedWidget._ButtonSkip.pVisible = false;
        }
    }

    /// <summary>
    /// Exactly one of the two panels is set visible at a time.
    /// </summary>
    private void ShowOverview(bool show)
    {
        _LevelOverview.pVisible = show;
        _LandPreview.pVisible = !show;
    }
}
