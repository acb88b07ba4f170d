using System.Linq;

namespace Engine;

/// <summary>What the device tells its user at set times while the game rests. The host looks for what is due and shows it.</summary>
public sealed class DeviceReminders
{
    private readonly List<DeviceReminder> waiting = [];

    /// <summary>In the order in which they were set.</summary>
    public IReadOnlyList<DeviceReminder> Waiting => waiting;

    public void Add(DeviceReminder reminder) => waiting.Add(reminder);

    public void Clear() => waiting.Clear();

    /// <summary>Takes out those whose time has come, the earliest first.</summary>
    public DeviceReminder[] TakeDue(DateTimeOffset now)
    {
        DeviceReminder[] due = [.. waiting.Where(one => one.Time <= now).OrderBy(static one => one.Time)];
        waiting.RemoveAll(one => one.Time <= now);
        return due;
    }
}

public readonly record struct DeviceReminder(DateTimeOffset Time, string Title, string Text);
