using System.Globalization;

namespace Brindlemoor.Characters;

public partial class EnergyManager
{
    /// <summary>
    /// Feeds one piece of food to the current leader, whose energy may exceed its maximum by this. Either both the food and the
    /// energy change, or neither. The callback receives whether it succeeded.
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
        PaidChange.Begin(leader, ToAttributes(mEnergyData), new PaidChange.Price { UsedUp = [new UsedUnits(food, 1)] }, success =>
        {
            if (this != null && mCurrentLeader == leader)
            {
                InitializeLeaderEnergyData(leader);
            }
            callback(success);
        }, note: food.Item.ItemID.ToString(CultureInfo.InvariantCulture));
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        PaidChange.OnDelayedEnd += ReloadEnergy;
        PaidChange.OnMade += ReportFeeding;
        AppNotifier.OnScheduleNotifications += OnScheduleNotifications;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        PaidChange.OnDelayedEnd -= ReloadEnergy;
        PaidChange.OnMade -= ReportFeeding;
        AppNotifier.OnScheduleNotifications -= OnScheduleNotifications;
    }

    /// <summary>Counts a meal for missions and achievements. Only meals are paid changes with a note.</summary>
    private static void ReportFeeding(string food)
    {
        if (RewardManager.pInstance != null)
        {
            RewardManager.pInstance.UpdateMissionTask(TaskSubType.FEED_FOOD, 1, food);
        }
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.FIRSTTIME_FEEDER);
        }
        // The steps would otherwise be stored a moment later, and the game may be killed before that.
        Outbox.Store(all: true);
    }

    /// <summary>Loads the energy again when a delayed feeding has ended, because the server may have rejected it.</summary>
    private void ReloadEnergy(bool success)
    {
        if (mCurrentLeader is not null)
        {
            InitializeLeaderEnergyData(mCurrentLeader);
        }
    }
}
