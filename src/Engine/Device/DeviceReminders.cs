using System.Linq;

namespace Engine;

/// <summary>Notifications for the user at set times while the game is minimised. The host takes those that are due and shows them.</summary>
public sealed class DeviceReminders
{
    private readonly List<DeviceReminder> waiting = [];

    /// <summary>The reminders that are not due yet, in the order in which they were added.</summary>
    public IReadOnlyList<DeviceReminder> Waiting => waiting;

    public void Add(DeviceReminder reminder) => waiting.Add(reminder);

    public void Clear() => waiting.Clear();

    /// <summary>
    /// Removes and returns the reminders that are due, the earliest first. Each text is returned once, although the same one can be due
    /// for several days if the computer was asleep.
    /// </summary>
    public DeviceReminder[] TakeDue(DateTimeOffset now)
    {
        DeviceReminder[] due = [.. waiting.Where(reminder => reminder.Time <= now)
            .OrderBy(static reminder => reminder.Time)
            .DistinctBy(static reminder => reminder.Text)];
        waiting.RemoveAll(reminder => reminder.Time <= now);
        return due;
    }
}

public readonly record struct DeviceReminder(DateTimeOffset Time, string Title, string Text);
