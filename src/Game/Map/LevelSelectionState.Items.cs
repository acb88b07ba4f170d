/*
 * Fills the level screen once its prefab has loaded. The loot search runs first behind an
 * exclusive loading gear, and its end callback initializes the screen with the selection and
 * passes its menu to a running tutorial.
 */
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

public partial class LevelSelectionState
{
    /// <summary>Loads missing data of the levels' loot, then lists the levels. They are listed even if loading fails.</summary>
    private void LoadLootThenShowLevels()
    {
        SelectedLevelInfo selected = pSelectedLevelInfo!;
        UICursorManager.ShowExclusiveLoadingGear(true);
        new BoxContents<int>(
            static (_, _) => { },
            _ =>
            {
                UICursorManager.ShowExclusiveLoadingGear(false);
                // A new selection object may have replaced this one during the search.
                if (selected == pSelectedLevelInfo)
                {
                    ShowLevels();
                }
            }).Search(selected._Difficulty!._Levels.SelectMany(static level => level.GetRarityLootDataList()).Select(static loot => (loot.itemID, 0)));
    }

    private void ShowLevels()
    {
        // The state may have been left during the search, and DeInitialize clears this field but
        // not the selection.
        if (mLevelSelectionUI == null)
        {
            return;
        }
        mLevelSelectionUI.pVisible = true;
        mLevelSelectionUI.Init(pSelectedLevelInfo!);
        if (pSelectedLevelInfo!._Land!._LandPreview is { Length: > 0 } preview)
        {
            pLoadedAssets.Add(preview);
        }
        HandOverToTutorial(mLevelSelectionUI._Menu);
    }
}
