/*
 * Fills the menu with one row per level of the chosen difficulty and opens the rows up to the
 * player's current level. OnDifficultySelected drops the old selection, turns progress into an
 * index, rebuilds the rows through RefreshLevelList and only then raises OnDifficultySelectEvent.
 * Both methods need mLand to be set beforehand.
 */
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The list of levels.
public partial class UiLevelSelect
{
    private void OnDifficultySelected(DifficultyLevel difficulty)
    {
        // Runs before the rebuild, while the row whose buttons it hides is still in the menu.
        ClearSelection();
        LevelData? current = PlayerProgress.GetPlayerProgress()?.GetCurrentLevel(mLand!, difficulty);
        // No match gives -1, so the hint shows the locked text and every row is disabled; if the
        // third level is current, the index is 2 and rows 0 to 2 open.
        int lastUnlockedLevel = Array.FindIndex(difficulty._Levels, level => level._Name == current?._Name);
        SetText(_Hint, (lastUnlockedLevel < 0 ? _LockedText : _ChooseText).GetLocalizedString());
        SetVisible(_Won, PlayerProgress.GetPlayerProgress()?.IsDifficultyLevelCompleted(mLand!, difficulty) == true);
        RefreshLevelList(difficulty, lastUnlockedLevel);
        OnDifficultySelectEvent?.Invoke(difficulty);
    }

    /// <summary>Lists the levels and locks those after <paramref name="lastUnlockedLevel"/>.</summary>
    private void RefreshLevelList(DifficultyLevel difficulty, int lastUnlockedLevel)
    {
        LevelData[] levels = difficulty._Levels;
        _Menu.ClearChildren();
        _Menu._ProxyTransform!.AnchoredPosition = Vector2.Zero;
        UiLevelDetailWidget? lastOpen = null;
        for (int i = 0; i < levels.Length; i++)
        {
            LevelData level = levels[i];
            var row = (UiLevelDetailWidget)_Menu.AddWidget(level._Name)!;
            row.Init(level, i + 1);
            row.pData = level;
            row._ButtonGo.pVisible = false;
            row._ButtonSkip.pVisible = false;
            row.SetEnergyRequired(level._EnergyRequired);
            row.SetPowerNeededAmount(level._PowerRequired);
            bool isWon = PlayerProgress.GetPlayerProgress()?.IsLevelCompleted(mLand!, difficulty, level) == true;
            row.SetWon(isWon);
            row.SetNext(i == lastUnlockedLevel && !isWon);
            bool isOpen = i <= lastUnlockedLevel;
            row.pState = isOpen ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
            if (isOpen)
            {
                row.SetLocked(false);
                lastOpen = row;
            }
        }
        _Menu.BringIntoView(lastOpen);
    }
}
