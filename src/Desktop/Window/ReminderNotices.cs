using System.ComponentModel;
using System.Diagnostics;
using System.Net;

namespace Desktop;

/// <summary>Shows the game's reminders while it is minimised: as system notifications, or in the window's title if the system has none.</summary>
internal sealed class ReminderNotices(DeviceReminders reminders, GameWindow window, TimeProvider clock)
{
    /// <summary>If the notification program takes longer, the system has no service that shows notifications.</summary>
    private const int TimeoutMilliseconds = 1000;

    /// <summary>Shows the reminders that are due in one notification. After the computer was asleep for days, there can be many.</summary>
    public void ShowDue()
    {
        DeviceReminder[] due = reminders.TakeDue(clock.GetUtcNow());
        string[] texts = Array.ConvertAll(due, static reminder => reminder.Text);
        if (due.Length > 0 && !TryNotify(due[0].Title, string.Join('\n', texts)))
        {
            window.Title = string.Join(' ', texts);
        }
    }

    /// <summary>Shows a system notification. The texts are passed as separate arguments, so that no shell interprets them.</summary>
    private static bool TryNotify(string title, string text)
    {
        ProcessStartInfo? program = OperatingSystem.IsLinux()
            // On Linux the text may contain markup, so it is escaped.
            ? new ProcessStartInfo("notify-send", ["--app-name=Quillhaven", "--", title, WebUtility.HtmlEncode(text)])
            : OperatingSystem.IsMacOS()
                ? new ProcessStartInfo("osascript", [
                    "-e", "on run texts",
                    "-e", "display notification (item 2 of texts) with title (item 1 of texts)",
                    "-e", "end run",
                    title, text])
                : null;
        if (program is null)
        {
            return false;
        }
        program.RedirectStandardError = true;
        try
        {
            using Process? process = Process.Start(program);
            return process?.WaitForExit(TimeoutMilliseconds) == true && process.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
