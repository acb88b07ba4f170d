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
        index >= 0 && index < DataManager.pInstance._RewardsLootBoxDetails.Count ? DataManager.pInstance._RewardsLootBoxDetails[index] : null;

    public static bool IsParentLootBoxFull()
    {
        (int index, int progress) = GetParentLootBoxDetails();
        return GetParentLootBox(index) is { } box && progress >= box._MaxAchievementPoints;
    }

    /// <summary>Adds to the box. What doesn't fit in is lost.</summary>
    public void UpdateParentLootBoxPoints(int points) => AddParentLootBoxPoints(points)();

    /// <summary>Adds to the box while the player still looks at the reward. Gives what lets the points be seen afterwards.</summary>
    public Action AddParentLootBoxPoints(int points)
    {
        if (!GamePairData.pIsReady)
        {
            return static () => { };
        }
        (int index, int before) = GetParentLootBoxDetails();
        int after = Math.Min(before + points, GetParentLootBox(index)?._MaxAchievementPoints ?? int.MaxValue);
        Store(index, after);
        GamePairData.Save();
        return () => OnLootBoxPointsGained?.Invoke(before, after);
    }

    /// <summary>The reward of a mission was fetched. Gives what lets its points be seen afterwards.</summary>
    public Action OnClaimDailyTask(DailyMissionTask mission) => AddParentLootBoxPoints(mission._TaskData?._AchievementPoints ?? 0);

    /// <summary>Gives what is in a full box, and puts the next one there.</summary>
    public void OnHandleClaimReward(int index)
    {
        if (mIsClaimingBox || !IsParentLootBoxFull() || GetParentLootBox(index) is not { } box)
        {
            return;
        }
        mIsClaimingBox = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        TakenBox.TakeLargeBox(index, box._Id, isGiven =>
        {
            UICursorManager.ShowExclusiveLoadingGear(false);
            if (this == null)
            {
                return;
            }
            mIsClaimingBox = false;
            if (!isGiven)
            {
                VlxDebug.LogError("Not Successfull " + Name);
                RetryDialog.Ask(() => OnHandleClaimReward(index), static () => { }, RetryDialog.RewardText);
                return;
            }
            NoteLargeBox(index);
            UiRewardDisplay.DisplayRewardDrop(
                display =>
                {
                    // Chests are opened; a seal stays one, with all that the player has saved.
                    box._Id.ForEach(item => display.AddItemReward(item, 1));
                    display.SetLootBoxRarity(box._ParentLootBoxRarityType, RewardLootBoxType.PARENT);
                    display.RedeemAllRewards();
                },
                container: null,
                allowSell: true);
        });
    }

    /// <summary>Puts the next box in the place of one that was taken, unless it stands there.</summary>
    public void NoteLargeBox(int index)
    {
        if (index == GetParentLootBoxDetails().Index && IsParentLootBoxFull())
        {
            Store(GetParentLootBox(index + 1) is null ? 0 : index + 1, 0);
            OnLootBoxChanged?.Invoke();
        }
        TakenBox.CloseLargeBox();
    }

    private static void Store(int index, int progress)
    {
        GamePairData.pPairData!.SetValue(PARENT_LOOTBOX_INDEX_KEY, index.ToString(CultureInfo.InvariantCulture));
        GamePairData.pPairData.SetValue(PARENT_LOOTBOX_PROGRESS_KEY, progress.ToString(CultureInfo.InvariantCulture));
    }
}
