/*
 * Lists the levels of one land and difficulty, and reports through events what the player chooses.
 * Init must come first: it keeps the caller's selection object, which the other methods read and
 * into which they write the chosen level. Init and a change of tab rebuild the rows, selecting a
 * row stores its level, and the buttons hand that level to the subscribers.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The levels of a land in one difficulty.</summary>
public class UiLevelSelect : UI
{
    public UIMenu _Menu;
    public UIWidget _TxtLand;

    /// <summary>One tab for each difficulty, in their order.</summary>
    public List<UIToggleButton> _Difficulties = [];

    /// <summary>Shown with a difficulty that the player has not reached.</summary>
    public UIWidget _TxtClosed;

    public UIButton _BtnGo;
    public UIButton _BtnSkip;

    public Sprite _DoneSign;
    public Sprite _OpenSign;
    public Sprite _ClosedSign;

    private SelectedLevelInfo? mSelected;

    public event Action<LevelData>? OnLevelConfirmedEvent;

    public event Action<LevelData>? OnLevelSkipEvent;

    public event Action<DifficultyLevel>? OnDifficultySelectEvent;

    public event Action? OnBackoutEvent;

    public void Init(SelectedLevelInfo selected)
    {
        mSelected = selected;
        _TxtLand.pText = selected._Land == null ? "" : selected._Land._Name;
        // An index outside the tabs checks none of them; the levels are listed all the same.
        int difficulty = selected.pDifficultyIndex;
        if (difficulty >= 0 && difficulty < _Difficulties.Count)
        {
            _Difficulties[difficulty].pChecked = true;
        }
        ShowLevels();
    }

    public void SetSkipTicketCount(int count) => _BtnSkip.pText = $"Skip ({count})";

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        int index = _Difficulties.IndexOf(toggleButton);
        if (!isChecked || index < 0 || mSelected is null)
        {
            return;
        }
        DifficultyLevel difficulty = mSelected._Land!._DifficultyLevels[index];
        // The tab of the current difficulty raises no event and keeps the chosen level.
        if (difficulty != mSelected._Difficulty)
        {
            // ShowLevels reads the difficulty from mSelected, where this class never sets it, so a
            // subscriber has to do that before the event returns.
            OnDifficultySelectEvent?.Invoke(difficulty);
            // A level of the old difficulty must not stay chosen; null lets ShowLevels fill in the
            // next one.
            mSelected._Level = null;
            ShowLevels();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // Going back is checked before the level, so it works with nothing chosen.
        if (widget == _BackButton)
        {
            OnBackoutEvent?.Invoke();
        }
        else if (mSelected?._Level is not { } level)
        {
            return;
        }
        else if (widget == _BtnGo)
        {
            OnLevelConfirmedEvent?.Invoke(level);
        }
        else if (widget == _BtnSkip)
        {
            OnLevelSkipEvent?.Invoke(level);
        }
    }

    protected override void OnSelected(UIWidget? widget, UI fromUI)
    {
        if (widget != null && widget.pData is LevelData level && mSelected is not null)
        {
            mSelected._Level = level;
            ShowButtons();
        }
    }

    private void ShowLevels()
    {
        PlayerProgress? progress = PlayerProgress.GetPlayerProgress();
        LandData land = mSelected!._Land!;
        DifficultyLevel difficulty = mSelected._Difficulty!;
        _Menu.ClearChildren();
        // A difficulty that the player has not reached shows its levels, all of them closed.
        LevelData? next = progress?.GetCurrentLevel(land, difficulty);
        _TxtClosed.pVisible = next is null;
        // Without a next level the index is -1, and only completed rows are open. When the third
        // level is next it is 2: rows 0 to 2 are open, later ones only if completed.
        int nextIndex = Array.IndexOf(difficulty._Levels, next);
        for (int i = 0; i < difficulty._Levels.Length; i++)
        {
            LevelData level = difficulty._Levels[i];
            bool isDone = progress?.IsLevelCompleted(land, difficulty, level) ?? false;
            UIWidget row = _Menu.AddWidget(level._Name)!;
            row.pText = $"{i + 1}. {level._Name}";
            row.pData = level;
            bool isOpen = isDone || i <= nextIndex;
            ((UIButton)row).pIconSprite = isDone ? _DoneSign : isOpen ? _OpenSign : _ClosedSign;
            row.pState = isOpen ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        }
        // A level chosen earlier is kept; only an empty choice takes the next level. If that is
        // null too, no row matches and the battle button is disabled.
        mSelected._Level ??= next;
        _Menu.pSelectedWidget = _Menu.pChildWidgets.Find(row => row.pData == mSelected._Level);
        ShowButtons();
    }

    private void ShowButtons()
    {
        _BtnGo.pState = mSelected!._Level is null ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        // Skipping is offered only for a level that was played before; without progress the button
        // is hidden.
        bool wasPlayed = mSelected._Level is not null && (PlayerProgress.GetPlayerProgress()?.IsLevelAlreadyPlayed(mSelected) ?? false);
        _BtnSkip.pVisible = wasPlayed;
    }
}
