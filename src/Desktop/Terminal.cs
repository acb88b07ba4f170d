using System.IO;

namespace Desktop;

/// <summary>Writes to the terminal from which the game was started. It may be closed while the game still runs or saves, so errors are ignored.</summary>
internal static class Terminal
{
    public static void Print(string text) => Write(Console.Out, text);

    public static void PrintError(string text) => Write(Console.Error, text);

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
}
