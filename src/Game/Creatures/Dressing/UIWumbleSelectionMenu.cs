/*
 * Loads the species for a set of item ids, lists them and raises OnItemSelected for the one
 * preselected or clicked. LoadItems starts a load per id, and each ends in OnItemLoaded, which
 * counts down until the last one sorts the result. Show then fills the list and raises
 * OnItemsLoaded, directly or by way of the retry dialog. Listeners should subscribe before
 * LoadItems, as loads may end at once.
 */
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Menu of the species that can hatch from an egg.</summary>
public class UIWumbleSelectionMenu : UIMenu
{
    private readonly List<ItemData> mSpecies = [];
    private int mPendingLoads;
    private bool mHasFailed;

    public event Action<ItemData>? OnItemSelected;

    /// <summary>Raised with the species once loading has ended.</summary>
    public event Action<List<ItemData>>? OnItemsLoaded;

    public void LoadItems(int[] wumbleItemIds)
    {
        mSpecies.Clear();
        // Set to the full count before any load starts, so a callback that runs at once can't end
        // the loading early. Three ids count 3, 2, 1, 0, and only the last callback gets past the
        // check.
        mPendingLoads = wumbleItemIds.Length;
        mHasFailed = false;
        UICursorManager.ShowExclusiveLoadingGear(true);
        foreach (int id in wumbleItemIds)
        {
            ItemData.Load(id, (_, item, _) => OnItemLoaded(item, wumbleItemIds));
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget.pData is ItemData species)
        {
            OnItemSelected?.Invoke(species);
        }
    }

    /// <summary>
    /// Collects one result. A null item marks the whole round as failed, while an item of the wrong
    /// category is only logged and left out, without a retry. If ids 30, 10, 20 arrive as 10, 20,
    /// 30, their positions 1, 2, 0 sort them back to 30, 10, 20.
    /// </summary>
    private void OnItemLoaded(ItemData? item, int[] ids)
    {
        if (this == null)
        {
            return;
        }
        if (item is null)
        {
            mHasFailed = true;
        }
        else if (item.HasCategory(GameData.pInstance == null ? ItemCategory.WUMBLE_LEADER : GameData.pInstance._WumblesCategoryId))
        {
            mSpecies.Add(item);
        }
        else
        {
            VlxDebug.LogError("Creation token contains ids that are not wumble leaders");
        }
        if (--mPendingLoads > 0)
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(false);
        // Cached species arrive first; sorting restores the order that the egg gives.
        mSpecies.Sort((one, other) => Array.IndexOf(ids, one.ItemID) - Array.IndexOf(ids, other.ItemID));
        if (mHasFailed)
        {
            // The player shouldn't have to choose from an incomplete list.
            RetryDialog.Ask(() => LoadItems(ids), Show);
        }
        else
        {
            Show();
        }
    }

    private void Show()
    {
        if (this == null)
        {
            return;
        }
        // A single species leaves no choice, so there is no list and no OnItemSelected; listeners
        // get it from OnItemsLoaded alone.
        if (mSpecies.Count > 1)
        {
            ListSpecies();
        }
        // Hands out the menu's own list, which the next LoadItems clears.
        OnItemsLoaded?.Invoke(mSpecies);
    }

    private void ListSpecies()
    {
        ClearChildren();
        foreach (ItemData species in mSpecies)
        {
            if (AddWidget(species.ItemName) is UIWumbleSelect entry)
            {
                entry.pData = species;
                entry.SetDetails(GameData.pInstance!._DefaultPaintBrushCatID);
            }
        }
        pSelectedWidget = pChildWidgets[0];
        OnItemSelected?.Invoke(mSpecies[0]);
    }
}

public class UIWumbleSelect : UIWidget
{
    public UIWidget _Icon;
    public UIWidget _Name;
    public UIWidget _ElementIcon;

    /// <summary>Shows the species in the first colour that the player owns.</summary>
    public void SetDetails(int defaultPaintBrushCategory)
    {
        CharacterStatsImportData? row = pData is ItemData species ? DataManager.pInstance.GetCharacterStats(species.ItemID) : null;
        _Icon.pVisible = row is not null;
        _Name.pVisible = row is not null;
        if (row is null)
        {
            return;
        }
        GameData game = GameData.pInstance!;
        // The icon is only set if the player owns a paint of this category and the species has a
        // non-empty icon name for it; otherwise the widget keeps its image.
        if (CommonInventoryData.pInstance.GetItems(defaultPaintBrushCategory) is [var paint, ..]
            && (game.GetCharacterInfoByIndex(row._Index) as LeaderInfo)?.GetPaintBrushIcon(paint.Item.ItemID) is { Length: > 0 } icon)
        {
            CharacterInfo.SetImage(_Icon, icon);
        }
        _ElementIcon.pSprite = game.GetCharacterElementIconSprite(row._ElementType);
        _Name.pText = row._Name;
    }
}
