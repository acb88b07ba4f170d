using System.Globalization;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

// The large box, which fills with the points of all other rewards. When it was opened, the next one stands there.
public partial class RewardManager
{
    private const string PARENT_LOOTBOX_INDEX_KEY = "lootboxindex";
    private const string PARENT_LOOTBOX_PROGRESS_KEY = "lootboxprogress";

    private bool mIsClaimingBox;

    /// <summary>The box has gained points. They are told as they were before and as they are now.</summary>
    public event Action<int, int>? OnLootBoxPointsGained;

    /// <summary>Another box stands there.</summary>
    public event Action? OnLootBoxChanged;

    /// <summary>Which box the player fills, and the points in it.</summary>
    public static (int Index, int Progress) GetParentLootBoxDetails() => GamePairData.pPairData is { } pairs
        ? (pairs.GetIntValue(PARENT_LOOTBOX_INDEX_KEY, 0), pairs.GetIntValue(PARENT_LOOTBOX_PROGRESS_KEY, 0))
        : (0, 0);

    /// <summary>A box of the tables; none for an index that they don't have.</summary>
    public static RewardLootBoxDetails? GetParentLootBox(int index) =>
        DataManager.pInstance != null && index >= 0 && index < DataManager.pInstance._RewardsLootBoxDetails.Count ? DataManager.pInstance._RewardsLootBoxDetails[index] : null;

    public static bool IsParentLootBoxFull()
    {
        (int index, int progress) = GetParentLootBoxDetails();
        return GetParentLootBox(index) is { } box && progress >= box._MaxAchievementPoints;
    }

    /// <summary>Adds to the box. What doesn't fit in is lost.</summary>
    public void UpdateParentLootBoxPoints(int points)
    {
        if (!GamePairData.pIsReady)
        {
            return;
        }
        (int index, int before) = GetParentLootBoxDetails();
        int after = Math.Min(before + points, GetParentLootBox(index)?._MaxAchievementPoints ?? int.MaxValue);
        Store(index, after);
        OnLootBoxPointsGained?.Invoke(before, after);
    }

    /// <summary>The reward of a mission was seen.</summary>
    public void OnClaimDailyTask(DailyMissionTask mission) => UpdateParentLootBoxPoints(mission._TaskData?._AchievementPoints ?? 0);

    /// <summary>Gives what is in a full box, and puts the next one there.</summary>
    public void OnHandleClaimReward(int index)
    {
        if (mIsClaimingBox || !IsParentLootBoxFull() || GetParentLootBox(index) is not { } box || CommonInventoryData.pInstance is not { } inventory)
        {
            return;
        }
        mIsClaimingBox = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        foreach (int item in box._Id)
        {
            inventory.AddItem(item);
        }
        inventory.Save((success, _, _) =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (this == null)
            {
                return;
            }
            mIsClaimingBox = false;
            if (!success)
            {
                VlxDebug.LogError("Not Successfull " + Owner.Name);
                // The server has not got it, so it must not stay here.
                CommonInventoryData.ReInit();
                return;
            }
            Store(GetParentLootBox(index + 1) is null ? 0 : index + 1, 0);
            GamePairData.Save();
            OnLootBoxChanged?.Invoke();
            UiRewardDisplay.DisplayRewardDrop(
                display =>
                {
                    box._Id.ForEach(display.AddLootBoxRewards);
                    display.SetLootBoxRarity(box._ParentLootBoxRarityType, RewardLootBoxType.PARENT);
                    display.RedeemAllRewards();
                },
                container: null,
                allowSell: true);
        });
    }

    private static void Store(int index, int progress)
    {
        GamePairData.pPairData!.SetValue(PARENT_LOOTBOX_INDEX_KEY, index.ToString(CultureInfo.InvariantCulture));
        GamePairData.pPairData.SetValue(PARENT_LOOTBOX_PROGRESS_KEY, progress.ToString(CultureInfo.InvariantCulture));
    }
}
