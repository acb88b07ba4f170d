/*
 * Checks which reminders reach the device when the game is paused, and how NotificationData saves
 * and loads them. The constructor sets up a notifier with two idle reminders and makes owl the
 * current user. Pausing raises OnScheduleNotifications and passes the user's future reminders to
 * the device, resuming takes them back. NotificationData and the event are static, so Dispose has
 * to undo both for the next test.
 */
using Brindlemoor.Ads;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Game.Tests.Data;

namespace Game.Tests.Ads;

/// <summary>Tests the notifications that the device shows while the game is closed or paused.</summary>
public sealed class ReminderTests : IDisposable
{
    private static readonly string longMessage = new('z', 1500);

    private readonly TestWorld world = new();

    public ReminderTests()
    {
        _ = world.Data;
        NotificationData.Reset();
        AppNotifier notifier = new SceneObject("AppNotifier").Add<AppNotifier>();
        // One idle reminder per entry, so Come back! waits twice after a pause.
        notifier._ApplicationIdleNotificationDays = [1, 3];
        notifier._ApplicationNotPlayed._Message = new LocaleString("Come back!");
        AppNotifier.OnScheduleNotifications += AddLateReminder;
        world.Runtime.Advance(0.1f);
        NotificationData.SetCurrentUser("owl", "");
    }

    /// <summary>
    /// Follows the time provider of the runtime, since reminders are compared with that clock and
    /// not with the system's.
    /// </summary>
    private static DateTime Now => Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;

    private static IEnumerable<string> Waiting => Runtime.Current.Device.Reminders.Waiting.Select(static reminder => reminder.Text);

    public void Dispose()
    {
        AppNotifier.OnScheduleNotifications -= AddLateReminder;
        NotificationData.Reset();
        world.Dispose();
    }

    [Fact]
    public void Reminders_are_scheduled_only_while_paused_and_enabled()
    {
        // The start of the ID names the user. Of these three only the first is scheduled: the
        // second is past, the third belongs to bear.
        NotificationData.SetNotification(Now.AddMinutes(5), "owl energy", "Rested");
        NotificationData.SetNotification(Now.AddMinutes(-5), "owl past", "Too late");
        NotificationData.SetNotification(Now.AddMinutes(5), "bear energy", "Not mine");

        world.Runtime.NotifyPaused(true);
        Assert.Equal(["Come back!", "Come back!", "Rested", "Set at the last moment"], Waiting);
        // TakeDue removes what it returns. Nothing is due after 4 minutes, Rested is after 6, and
        // the rest follows by day 30, where the two idle reminders yield a single Come back!
        Assert.Empty(Runtime.Current.Device.Reminders.TakeDue(Runtime.Current.Options.TimeProvider.GetUtcNow().AddMinutes(4)));
        Assert.Equal("Rested", Assert.Single(Runtime.Current.Device.Reminders.TakeDue(Runtime.Current.Options.TimeProvider.GetUtcNow().AddMinutes(6))).Text);
        Assert.Equal(
            ["Set at the last moment", "Come back!"],
            Runtime.Current.Device.Reminders.TakeDue(Runtime.Current.Options.TimeProvider.GetUtcNow().AddDays(30)).Select(static reminder => reminder.Text));
        world.Runtime.NotifyPaused(true);
        world.Runtime.NotifyPaused(false);
        Assert.Empty(Waiting);

        // The value true turns reminders off, despite the name of the key.
        GamePairData.pPairData!.SetValue(DataManager.TOGGLE_LOCAL_NOTIF, "true");
        world.Runtime.NotifyPaused(true);
        Assert.Empty(Waiting);
    }

    /// <summary>
    /// With a threshold of 0.5, spending 7 must stay below half and 8 must reach it. The rows
    /// therefore depend on a full energy above 14 and up to 16.
    /// </summary>
    [Theory]
    [InlineData(7, false)]
    [InlineData(8, true)]
    public void A_reminder_of_full_energy_is_scheduled_when_at_least_half_is_missing(int usedEnergy, bool isScheduled)
    {
        world.Data._MinimumThresholdEnergyForNotifTrigger = 0.5f;
        world.Data._EnergyFullNotification = new() { _ID = "owl energy", _Message = new LocaleString("Rested") };
        EnergyManager energy = new SceneObject("Energy").Add<EnergyManager>();
        world.Runtime.Advance(0.1f);
        energy.InitializeLeaderEnergyData(null);
        Assert.True(energy.RemoveEnergy(usedEnergy));
        world.Runtime.NotifyPaused(true);
        Assert.Equal(isScheduled, Waiting.Contains("Rested"));
    }

    [Fact]
    public void Reminders_are_saved_for_one_user_only()
    {
        DateTime time = Now.AddDays(1);
        NotificationData.SetNotification(time, "owl endless", longMessage);
        NotificationData.SaveData();
        NotificationData.Reset();
        NotificationData.LoadData();
        // Messages are cut to 999 characters when saved, here from 1500.
        Assert.Equal(longMessage[..999], Assert.Single(NotificationData.GetUserData()).Message);
        // The saved time has no fractions of a second, hence the tolerance.
        Assert.Equal(time, NotificationData.GetNotificationTime("owl endless"), TimeSpan.FromSeconds(1));

        // Changing the user empties the list, and loading doesn't bring back what was saved for
        // owl.
        NotificationData.SetCurrentUser("bear", "");
        Assert.Empty(NotificationData.GetUserData());
        NotificationData.LoadData();
        Assert.Empty(NotificationData.GetUserData());
    }

    /// <summary>
    /// The last two rows differ only in 0030 and 0031. The block after it has 31 characters, so
    /// only the second number fits. That reminder is kept even though the text breaks off after
    /// 0009.
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("what?", 0)]
    [InlineData("0002" + "0004" + "owl " + "0042" + "216/13/2099 11:00:00 AM" + "00" + "0030now", 0)]
    [InlineData("0002" + "0004" + "owl1" + "0030" + "216/13/2099 11:00:00 AM00003now" + "0009", 0)]
    [InlineData("0002" + "0004" + "owl1" + "0031" + "216/13/2099 11:00:00 AM00003now" + "0009", 1)]
    public void Unreadable_reminders_are_skipped(string savedData, int expectedCount)
    {
        Runtime.Current.Store.SetText("NDATA", savedData);
        NotificationData.LoadData();
        Assert.Equal(expectedCount, NotificationData.GetUserData().Count);
    }

    /// <summary>
    /// Runs while a pause is being handled, and what it adds must still be scheduled by that same
    /// pause.
    /// </summary>
    private static void AddLateReminder() => NotificationData.SetNotification(Now.AddMinutes(9), "owl late", "Set at the last moment");
}
