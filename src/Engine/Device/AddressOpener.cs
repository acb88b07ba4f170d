using System.Diagnostics;

namespace Engine;

/// <summary>Hands addresses to the user's browser or mail program.</summary>
public static class AddressOpener
{
    /// <summary>Starts the machine's own opener with the address as its one argument; no shell reads it.</summary>
    public static void OpenWithSystem(Uri address)
    {
        (string program, string[] arguments) = OperatingSystem.IsWindows() ? ("rundll32.exe", new[] { "url.dll,FileProtocolHandler" })
            : OperatingSystem.IsMacOS() ? ("open", [])
            : ("xdg-open", []);
        try
        {
            Process.Start(new ProcessStartInfo(program, [.. arguments, address.AbsoluteUri]) { UseShellExecute = false })?.Dispose();
        }
        catch (System.ComponentModel.Win32Exception failure)
        {
            EngineLog.Error($"{address.AbsoluteUri} cannot be opened: {program}: {failure.Message}");
        }
    }
}
