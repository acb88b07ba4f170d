using Brindlemoor.Ads;
using Brindlemoor.GameFlow;
using Game.Tests.Data;

namespace Game.Tests.Ads;

/// <summary>What the device is to say while nobody plays.</summary>
public sealed class ReminderTests : IDisposable
{
    private static readonly string endless = new('z', 1500);

    private readonly TestWorld world = new();

    public ReminderTests()
    {
        _ = world.Data;
        NotificationData.Reset();
        AppNotifier notifier = new SceneObject("AppNotifier").Add<AppNotifier>();
        notifier._ApplicationIdleNotificationDays = [1, 3];
        notifier._ApplicationNotPlayed._Message = new LocaleString("Come back!");
        AppNotifier.OnScheduleNotifications += SetLate;
        world.Runtime.Advance(0.1f);
        NotificationData.SetCurrentUser("owl", "");
    }

    private static DateTime Now => Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;

    private static IEnumerable<string> Waiting => Runtime.Current.Device.Reminders.Waiting.Select(static reminder => reminder.Text);

    public void Dispose()
    {
        AppNotifier.OnScheduleNotifications -= SetLate;
        NotificationData.Reset();
        world.Dispose();
    }

    [Fact]
    public void The_device_reminds_only_while_the_game_rests_and_only_who_wants_it()
    {
        NotificationData.SetNotification(Now.AddMinutes(5), "owl energy", "Rested");
        NotificationData.SetNotification(Now.AddMinutes(-5), "owl past", "Too late");
        NotificationData.SetNotification(Now.AddMinutes(5), "bear energy", "Not mine");

        world.Runtime.NotifyPaused(true);
        Assert.Equal(["Come back!", "Come back!", "Rested", "Set at the last moment"], Waiting);
        Assert.Empty(Runtime.Current.Device.Reminders.TakeDue(Runtime.Current.Options.TimeProvider.GetUtcNow().AddMinutes(4)));
        Assert.Equal("Rested", Assert.Single(Runtime.Current.Device.Reminders.TakeDue(Runtime.Current.Options.TimeProvider.GetUtcNow().AddMinutes(6))).Text);
        world.Runtime.NotifyPaused(false);
        Assert.Empty(Waiting);

        GamePairData.pPairData!.SetValue(DataManager.TOGGLE_LOCAL_NOTIF, "true");
        world.Runtime.NotifyPaused(true);
        Assert.Empty(Waiting);
    }

    [Fact]
    public void Reminders_outlast_the_game_but_reach_nobody_else()
    {
        DateTime time = Now.AddDays(1);
        NotificationData.SetNotification(time, "owl endless", endless);
        NotificationData.SaveData();
        NotificationData.Reset();
        NotificationData.LoadData();
        Assert.Equal(endless[..999], Assert.Single(NotificationData.GetUserData()).Message);
        Assert.Equal(time, NotificationData.GetNotificationTime("owl endless"), TimeSpan.FromSeconds(1));

        NotificationData.SetCurrentUser("bear", "");
        Assert.Empty(NotificationData.GetUserData());
        NotificationData.LoadData();
        Assert.Empty(NotificationData.GetUserData());
    }

    [Theory]
    [InlineData("", 0)]
    [InlineData("what?", 0)]
    [InlineData("0002" + "0004" + "owl " + "0042" + "216/13/2099 11:00:00 AM" + "00" + "0030now", 0)]
    [InlineData("0002" + "0004" + "owl1" + "0030" + "216/13/2099 11:00:00 AM00003now" + "0009", 0)]
    [InlineData("0002" + "0004" + "owl1" + "0031" + "216/13/2099 11:00:00 AM00003now" + "0009", 1)]
    public void What_cannot_be_read_is_left_out(string kept, int read)
    {
        Runtime.Current.Store.SetText("NDATA", kept);
        NotificationData.LoadData();
        Assert.Equal(read, NotificationData.GetUserData().Count);
    }

    private static void SetLate() => NotificationData.SetNotification(Now.AddMinutes(9), "owl late", "Set at the last moment");
}
