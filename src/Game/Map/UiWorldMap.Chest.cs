using System.Linq;
using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The world's chest: its collected and needed stars, and its contents.
public partial class UiWorldMap
{
    public UIButton _BtnWorldChest;

    /// <summary>Shows the number of collected and needed stars.</summary>
    public UIWidget _WorldChestProgress;

    /// <summary>Lists the contents of the chest. A tap outside closes it.</summary>
    public UIMenu _LootMenu;

    /// <summary>The items whose contents are listed or being loaded.</summary>
    private int[] mWorldChestLootIds = [];

    /// <summary>Whether the chest shows the latest achievement data.</summary>
    private bool mWorldChestSet;
    private bool mHasReportedStars;

    private static int StarsGroupID => GameData.pInstance!._WorldStarsAchievementTaskGroupId;

    /// <summary>Loads the achievements again if they lack a star that the player has won since the last load.</summary>
    private void StartStarUpdates()
    {
        RedeemableAchievements.OnGetAchievmentStatus += OnAchievementsFetched;
        if (RedeemableAchievements.pIsReady && PlayerProgress.HasUncountedStars())
        {
            RedeemableAchievements.GetAchievements();
        }
    }

    private void StopStarUpdates() => RedeemableAchievements.OnGetAchievmentStatus -= OnAchievementsFetched;

    private void OnAchievementsFetched()
    {
        mWorldChestSet = false;
        if (!mHasReportedStars && PlayerProgress.HasUncountedStars())
        {
            // The server still lacks a star, so its report was lost.
            mHasReportedStars = true;
            PlayerProgress.ReportStars(RedeemableAchievements.GetAchievements);
        }
    }

    private void ShowChest()
    {
        if (mWorldChestSet || !RedeemableAchievements.pIsReady)
        {
            return;
        }
        mWorldChestSet = true;
        AchievementTaskInfo? info = RedeemableAchievements.FindAchievementInfo(StarsGroupID);
        UserAchievementTask? task = RedeemableAchievements.FindAchievementTask(StarsGroupID);
        bool isRedeemable = task is not null && RedeemableAchievements.GetRedeemStatus(task) == RedeemStatus.Available;
        _WorldChestProgress.pVisible = info is not null && !isRedeemable;
        _BtnCollect.pVisible = isRedeemable;
        _BtnCollect.pData = isRedeemable ? task : null;
        if (info is not null)
        {
            _WorldChestProgress.pText = $"{info.pCounter}/{info.pTargetValue}";
        }
        int[] loot = isRedeemable ? [] : [.. (info?.pRewards ?? []).Select(static reward => reward.ItemID).OfType<int>()];
        InitLootDropList(loot);
    }

    /// <summary>Lists the contents of the chest's boxes instead of the boxes.</summary>
    private void InitLootDropList(int[] itemIds)
    {
        _LootMenu.ClearChildren();
        mWorldChestLootIds = itemIds;
        if (itemIds.Length == 0)
        {
            return;
        }
        _BtnWorldChest.pState = WidgetState.DISABLED;
        new BoxContents<int[]>(
            AddWorldLootMenuItem,
            _ =>
            {
                if (this != null && mWorldChestLootIds == itemIds)
                {
                    _BtnWorldChest.pState = WidgetState.INTERACTIVE;
                }
            },
            triesSingly: true).Search(itemIds.Select(id => (id, itemIds)));
    }

    /// <param name="request">The list for which the item was loaded; another one may have replaced it meanwhile.</param>
    private void AddWorldLootMenuItem(ItemData item, int[] request)
    {
        if (this == null || mWorldChestLootIds != request)
        {
            return;
        }
        UIWidget row = _LootMenu.AddWidget(item.ItemName)!;
        row.pText = item.ItemName;
        row.pData = item;
        if (_LootMenu.pVisible)
        {
            LoadLootMenuWidget(row);
        }
    }

    private void ShowLoot()
    {
        if (_LootMenu.pVisible)
        {
            _LootMenu.pVisible = false;
        }
        else if (_LootMenu.pChildWidgets.Count > 0)
        {
            _LootMenu.pVisible = true;
            _LootMenu.pChildWidgets.ForEach(LoadLootMenuWidget);
        }
        else
        {
            // Nothing could be loaded before, so it is tried again.
            InitLootDropList([.. mWorldChestLootIds]);
        }
    }

    private static void LoadLootMenuWidget(UIWidget row)
    {
        var item = (ItemData)row.pData!;
        string? name = ItemCategory.IsCharacter(item) ? CharacterData.GetDataForItemId(item.ItemID, 1, StarLevel.STAR_1)?.GetIconName() : item.IconName;
        if (name is { Length: > 0 })
        {
            CharacterInfo.SetImage(row, name);
        }
    }

    /// <summary>Closes the list on a tap outside. The chest and the back button do so in their own click handlers.</summary>
    private void CloseLootOnOutsideTap()
    {
        if (!_LootMenu.pVisible || !VlxInput.GetMouseButtonDown(0))
        {
            return;
        }
        var tapPosition = new Vector2(VlxInput.mousePosition.X, VlxInput.mousePosition.Y);
        if (!IsTapped(_LootMenu) && !IsTapped(_BtnWorldChest) && !IsTapped(mWorldMapActionBar!._BackButton!) && _GlobalExclusiveUI == null)
        {
            _LootMenu.pVisible = false;
        }

        bool IsTapped(UIBase element) => element.pRectTransform.WorldRect.Contains(tapPosition);
    }

    private static void ShowCharacter(ItemData item)
    {
        CharacterTrainingManager? details = CharacterTrainingManager.pInstance;
        if (details != null && ItemCategory.IsCharacter(item))
        {
            details.DisableButtons(disable: true);
            details.LoadUI(CharacterTab.GENERAL, CharacterTrainingManager.GetDummyUserItemData(item, item.ItemID), null);
        }
    }
}
