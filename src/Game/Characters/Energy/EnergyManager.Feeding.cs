using System.Globalization;

namespace Brindlemoor.Characters;

public partial class EnergyManager
{
    /// <summary>
    /// Feeds a piece of food to the current leader, who may get more energy by it than comes back by itself. Food and energy
    /// change hands together or not at all; the callback hears once which it was.
    /// </summary>
    public void Feed(UserItemData food, Action<bool> callback)
    {
        if (mCurrentLeader is not { } leader || mEnergyData is null)
        {
            callback(false);
            return;
        }
        RecoverEnergy();
        mEnergyData.Add(DataManager.pInstance.GetEnergyUnitsByItemID(food.Item.ItemID), clamp: false);
        PaidChange.Begin(leader, Write(mEnergyData), new PaidChange.Price { UsedUp = [new UsedUnits(food, 1)] }, success =>
        {
            if (this != null && mCurrentLeader == leader)
            {
                InitializeLeaderEnergyData(leader);
            }
            callback(success);
        }, () => CountMeal(food.Item.ItemID));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        PaidChange.OnEndedLate += ReadAgain;
        AppNotifier.OnScheduleNotifications += OnScheduleNotifications;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PaidChange.OnEndedLate -= ReadAgain;
        AppNotifier.OnScheduleNotifications -= OnScheduleNotifications;
    }

    private static void CountMeal(int food)
    {
        if (RewardManager.pInstance != null)
        {
            RewardManager.pInstance.UpdateMissionTask(TaskSubType.FEED_FOOD, 1, food.ToString(CultureInfo.InvariantCulture));
        }
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.FIRSTTIME_FEEDER);
        }
    }

    /// <summary>A meal that had to wait may have been refused.</summary>
    private void ReadAgain(bool success)
    {
        if (mCurrentLeader is not null)
        {
            InitializeLeaderEnergyData(mCurrentLeader);
        }
    }
}
