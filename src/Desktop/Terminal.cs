using System.IO;

namespace Desktop;

/// <summary>The terminal that the game was started from. It may be closed while the game goes on or saves: then nobody reads what is written.</summary>
internal static class Terminal
{
    public static void Tell(string text) => Write(Console.Out, text);

    public static void TellProblem(string text) => Write(Console.Error, text);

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
