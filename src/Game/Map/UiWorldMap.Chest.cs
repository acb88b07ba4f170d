using System.Linq;
using Brindlemoor.Items;
using Veltrix.Achievement;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The world's chest: how many stars it has, how many it wants, and what will be in it.
public partial class UiWorldMap
{
    public UIButton _BtnWorldChest;

    /// <summary>The stars that the chest has, and those that it takes.</summary>
    public UIWidget _WorldChestProgress;

    /// <summary>What the chest holds. A press outside closes it.</summary>
    public UIMenu _LootMenu;

    /// <summary>The items that the loot list was last asked for.</summary>
    private int[] mWorldChestLootIds = [];

    /// <summary>The chest shows what is known of the achievements.</summary>
    private bool mWorldChestSet;
    private bool mHasReportedStars;

    private static int StarsGroup => GameData.pInstance!._WorldStarsAchievementTaskGroupId;

    /// <summary>A star is won after the achievements were fetched, so they are fetched anew where they lack one.</summary>
    private void FollowStars()
    {
        RedeemableAchievements.OnGetAchievmentStatus += OnAchievementsFetched;
        if (RedeemableAchievements.pIsReady && PlayerProgress.HasUncountedStars())
        {
            RedeemableAchievements.GetAchievements();
        }
    }

    private void ForgetStars() => RedeemableAchievements.OnGetAchievmentStatus -= OnAchievementsFetched;

    private void OnAchievementsFetched()
    {
        mWorldChestSet = false;
        if (!mHasReportedStars && PlayerProgress.HasUncountedStars())
        {
            // The report of a star was lost.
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
        AchievementTaskInfo? info = RedeemableAchievements.FindAchievementInfo(StarsGroup);
        UserAchievementTask? task = RedeemableAchievements.FindAchievementTask(StarsGroup);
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

    /// <summary>Lists what is in the chest's boxes instead of the boxes.</summary>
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
            triesSingly: true).Look(itemIds.Select(id => (id, itemIds)));
    }

    /// <param name="request">The list that the item belongs to; by now there may be another one.</param>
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
            // What did not come before may come now.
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

    /// <summary>The chest and the way back close the list by their clicks.</summary>
    private void CloseLootOutside()
    {
        if (!_LootMenu.pVisible || !VlxInput.GetMouseButtonDown(0))
        {
            return;
        }
        var place = new Vector2(VlxInput.mousePosition.X, VlxInput.mousePosition.Y);
        if (!IsOn(_LootMenu) && !IsOn(_BtnWorldChest) && !IsOn(mWorldMapActionBar!._BackButton!) && _GlobalExclusiveUI == null)
        {
            _LootMenu.pVisible = false;
        }

        bool IsOn(UIBase element) => element.pRectTransform.WorldRect.Contains(place);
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
