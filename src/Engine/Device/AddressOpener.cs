using System.ComponentModel;
using System.Diagnostics;

namespace Engine;

/// <summary>Hands addresses to the user's browser or mail program.</summary>
public static class AddressOpener
{
    /// <summary>Without a browser the opener gives up within this time; else it hands the address on, or stays with the browser.</summary>
    private const int MillisecondsToGiveUp = 300;

    /// <summary>Starts the machine's own opener with the address as its one argument; no shell reads it.</summary>
    /// <exception cref="Win32Exception">There is no program for the address.</exception>
    public static void OpenWithSystem(Uri address)
    {
        (string program, string[] arguments) = OperatingSystem.IsWindows() ? ("rundll32.exe", new[] { "url.dll,FileProtocolHandler" })
            : OperatingSystem.IsMacOS() ? ("open", [])
            : ("xdg-open", []);
        using Process? opener = Process.Start(new ProcessStartInfo(program, [.. arguments, address.AbsoluteUri]) { UseShellExecute = false });
        if (opener?.WaitForExit(MillisecondsToGiveUp) == true && opener.ExitCode != 0)
        {
            throw new Win32Exception($"{program} has found nothing that opens it (code {opener.ExitCode}).");
        }
    }
}
