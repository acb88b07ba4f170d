using System.ComponentModel;
using System.Diagnostics;
using System.Linq;
using System.Net;

namespace Desktop;

/// <summary>Tells what the game wants to be remembered while it is minimised: as a notice of the system, or in the window's title where there are none.</summary>
internal sealed class ReminderNotices(DeviceReminders reminders, GameWindow window, TimeProvider clock)
{
    /// <summary>A system that takes longer has nobody who shows notices.</summary>
    private const int MillisecondsToAnswer = 1000;

    /// <summary>Shows what has become due.</summary>
    public void ShowDue()
    {
        string[] untold = [.. reminders.TakeDue(clock.GetUtcNow()).Where(static reminder => !TryTell(reminder)).Select(static reminder => reminder.Text).Distinct()];
        if (untold.Length > 0)
        {
            window.Title = string.Join(' ', untold);
        }
    }

    /// <summary>The system's own program gets the texts as single arguments; no shell reads them.</summary>
    private static bool TryTell(DeviceReminder reminder)
    {
        ProcessStartInfo? program = OperatingSystem.IsLinux()
            // The text may be marked up there.
            ? new ProcessStartInfo("notify-send", ["--app-name=Quillhaven", "--", reminder.Title, WebUtility.HtmlEncode(reminder.Text)])
            : OperatingSystem.IsMacOS()
                ? new ProcessStartInfo("osascript", ["-e", "on run texts", "-e", "display notification (item 2 of texts) with title (item 1 of texts)", "-e", "end run", reminder.Title, reminder.Text])
                : null;
        if (program is null)
        {
            return false;
        }
        program.RedirectStandardError = true;
        try
        {
            using Process? telling = Process.Start(program);
            return telling?.WaitForExit(MillisecondsToAnswer) == true && telling.ExitCode == 0;
        }
        catch (Win32Exception)
        {
            return false;
        }
    }
}
