using System.Globalization;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

// The large box, which fills with the points of all other rewards. When it has been opened, the next one takes its place.
public partial class RewardManager
{
    private const string PARENT_LOOTBOX_INDEX_KEY = "lootboxindex";
    private const string PARENT_LOOTBOX_PROGRESS_KEY = "lootboxprogress";

    private bool mIsClaimingBox;

    /// <summary>Raised when the box has gained points, with the points before and after.</summary>
    public event Action<int, int>? OnLootBoxPointsGained;

    /// <summary>Raised when another box has taken the place of the last one.</summary>
    public event Action? OnLootBoxChanged;

    /// <summary>Returns the index of the current box and the points in it.</summary>
    public static (int Index, int Progress) GetParentLootBoxDetails() => GamePairData.pPairData is { } pairs
        ? (pairs.GetIntValue(PARENT_LOOTBOX_INDEX_KEY, 0), pairs.GetIntValue(PARENT_LOOTBOX_PROGRESS_KEY, 0))
        : (0, 0);

    /// <summary>Returns a box from the tables, or null if they don't have this index.</summary>
    public static RewardLootBoxDetails? GetParentLootBox(int index) =>
        index >= 0 && index < DataManager.pInstance._RewardsLootBoxDetails.Count ? DataManager.pInstance._RewardsLootBoxDetails[index] : null;

    public static bool IsParentLootBoxFull()
    {
        (int index, int progress) = GetParentLootBoxDetails();
        return GetParentLootBox(index) is { } box && progress >= box._MaxAchievementPoints;
    }

    /// <summary>Adds points to the box. Points above its maximum are lost.</summary>
    public void UpdateParentLootBoxPoints(int points) => AddParentLootBoxPoints(points)();

    /// <summary>Adds points to the box while the player is still looking at the reward. Returns an action that shows the points afterwards.</summary>
    public Action AddParentLootBoxPoints(int points)
    {
        if (!GamePairData.pIsReady)
        {
            return static () => { };
        }
        (int index, int previousPoints) = GetParentLootBoxDetails();
        int newPoints = Math.Min(previousPoints + points, GetParentLootBox(index)?._MaxAchievementPoints ?? int.MaxValue);
        SetLargeBox(index, newPoints);
        GamePairData.Save();
        return () => OnLootBoxPointsGained?.Invoke(previousPoints, newPoints);
    }

    /// <summary>Adds the points of a claimed mission to the box. Returns an action that shows them afterwards.</summary>
    public Action OnClaimDailyTask(DailyMissionTask mission) => AddParentLootBoxPoints(mission._TaskData?._AchievementPoints ?? 0);

    /// <summary>Gives the player the contents of a full box and continues with the next one.</summary>
    public void OnHandleClaimReward(int index)
    {
        if (mIsClaimingBox || !IsParentLootBoxFull() || GetParentLootBox(index) is not { } box)
        {
            return;
        }
        mIsClaimingBox = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        BoxClaims.ClaimLargeBox(index, box._Id, isGiven =>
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
                RetryDialog.Ask(() => OnHandleClaimReward(index), RetryDialog.JustClose, RetryDialog.RewardText);
                return;
            }
            AdvanceLargeBox(index);
            UiRewardDisplay.DisplayRewardDrop(
                display =>
                {
                    // AddItemReward opens chests but leaves seals closed. AddLootBoxRewards would open a seal, and with it all those
                    // that the player has saved.
                    box._Id.ForEach(item => display.AddItemReward(item, 1));
                    display.SetLootBoxRarity(box._ParentLootBoxRarityType, RewardLootBoxType.PARENT);
                    display.RedeemAllRewards();
                },
                container: null,
                allowSell: true);
        });
    }

    /// <summary>Puts the next box in place of the one that was taken, unless that was already done.</summary>
    public void AdvanceLargeBox(int index)
    {
        if (index == GetParentLootBoxDetails().Index && IsParentLootBoxFull())
        {
            SetLargeBox(GetParentLootBox(index + 1) is null ? 0 : index + 1, 0);
            OnLootBoxChanged?.Invoke();
        }
        BoxClaims.FinishLargeBoxClaim();
    }

    private static void SetLargeBox(int index, int progress)
    {
        GamePairData.pPairData!.SetValue(PARENT_LOOTBOX_INDEX_KEY, index.ToString(CultureInfo.InvariantCulture));
        GamePairData.pPairData.SetValue(PARENT_LOOTBOX_PROGRESS_KEY, progress.ToString(CultureInfo.InvariantCulture));
    }
}
