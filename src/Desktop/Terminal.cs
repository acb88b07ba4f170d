using System.IO;
using System.Runtime.InteropServices;

namespace Desktop;

/// <summary>Writes to the terminal from which the game was started. It may be closed while the game still runs or saves, so errors are ignored.</summary>
internal static partial class Terminal
{
    public static void Print(string text) => Write(Console.Out, text);

    public static void PrintError(string text) => Write(Console.Error, text);

    /// <summary>Prints the text that the program was started for, or shows it in a message box.</summary>
    public static void PrintResult(string text)
    {
        Print(text);
        ShowWithoutTerminal(text);
    }

    /// <summary>Prints why the program ends, or shows it in a message box.</summary>
    public static void PrintFatalError(string text)
    {
        PrintError(text);
        ShowWithoutTerminal(text);
    }

    /// <summary>Shows a text in a message box if there is no terminal. On Windows the published game has none.</summary>
    private static void ShowWithoutTerminal(string text)
    {
        if (OperatingSystem.IsWindows() && GetConsoleWindow() == 0)
        {
            _ = ShowMessageBox(0, text, "Quillhaven", 0);
        }
    }

    private static void Write(TextWriter writer, string text)
    {
        try
        {
            writer.WriteLine(text);
        }
        catch (IOException)
        {
        }
    }

    [LibraryImport("kernel32.dll")]
    private static partial nint GetConsoleWindow();

    [LibraryImport("user32.dll", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int ShowMessageBox(nint owner, string text, string title, uint type);
}
