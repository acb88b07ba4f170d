using System.ComponentModel;
using System.Diagnostics;

namespace Engine;

/// <summary>Opens addresses in the user's browser or mail program.</summary>
public static class AddressOpener
{
    /// <summary>
    /// How long to wait for the opener to fail. Without a browser it exits with an error within this time; otherwise it succeeds, or
    /// keeps running with the browser.
    /// </summary>
    private const int TimeoutMilliseconds = 300;

    /// <summary>Starts the system's own program for opening addresses. The address is passed as a single argument; no shell interprets it.</summary>
    /// <exception cref="Win32Exception">There is no program for the address.</exception>
    public static void OpenWithSystem(Uri address)
    {
        (string program, string[] arguments) = OperatingSystem.IsWindows() ? ("rundll32.exe", new[] { "url.dll,FileProtocolHandler" })
            : OperatingSystem.IsMacOS() ? ("open", [])
            : ("xdg-open", []);
        using Process? opener = Process.Start(new ProcessStartInfo(program, [.. arguments, address.AbsoluteUri]) { UseShellExecute = false });
        if (opener?.WaitForExit(TimeoutMilliseconds) == true && opener.ExitCode != 0)
        {
            throw new Win32Exception($"{program} has found no program for this address (code {opener.ExitCode}).");
        }
    }
}
