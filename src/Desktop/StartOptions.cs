/*
 * Turns the command line into an immutable record. Read starts from the defaults in the property
 * initialisers and, for each option, replaces the record by a copy with one property changed, so
 * an option given twice keeps its last value. Numbers and sizes are checked and paths made
 * absolute on the way; the first bad argument ends the reading with a DesktopException.
 */
using System.Globalization;
using System.IO;

namespace Desktop;

/// <summary>The options from the command line.</summary>
internal sealed record StartOptions
{
    /// <summary>
    /// The defaults 60 and 1080x1920 are written out here, so they have to change together with
    /// Frames and Canvas.
    /// </summary>
    public const string Help = """
        Quillhaven

          --scene NAME        begin with this scene of the content
          --page NAME         the page to open, for a scene with pages such as the Workbench
          --screenshot FILE   save what the window shows as a PNG file, and end
          --frames N          how many frames of 1/60 second to play before the screenshot (60)
          --canvas WxH        the size of the game's canvas in units (1080x1920)
          --window WxH        the size of the window in pixels (what fits the monitor)
          --user FOLDER       where the game keeps its data
          --mute              no sound
          --console CODE      the code that unlocks the developers' console (Ctrl+Shift+`)
          --help              this text
        """;

    /// <summary>The limits for the sides of window and canvas: still readable, and supported by drivers.</summary>
    private const int MinSideLength = 100;
    private const int MaxSideLength = 8000;

    public string? Scene { get; private init; }

    public string Page { get; private init; } = "";

    public string? Screenshot { get; private init; }

    public int Frames { get; private init; } = 60;

    public Vector2 Canvas { get; private init; } = new(1080f, 1920f);

    /// <summary>
    /// Null makes GameWindow fit the window to the monitor.
    /// </summary>
    public Vector2? Window { get; private init; }

    /// <summary>
    /// The prefix is needed because UserFolder alone would mean this string property. The default
    /// is worked out even if --user replaces it.
    /// </summary>
    public string UserFolder { get; private init; } = Engine.UserFolder.GetDefaultPath("Quillhaven");

    public bool IsMute { get; private init; }

    public string ConsoleCode { get; private init; } = "";

    public bool WantsHelp { get; private init; }

    public static StartOptions Read(IReadOnlyList<string> arguments)
    {
        var options = new StartOptions();
        for (int i = 0; i < arguments.Count; i++)
        {
            string name = arguments[i];
            options = name switch
            {
                "--scene" => options with { Scene = NextValue() },
                "--page" => options with { Page = NextValue() },
                "--screenshot" => options with { Screenshot = Path.GetFullPath(NextValue()) },
                "--frames" => options with { Frames = ParseCount(name, NextValue()) },
                "--canvas" => options with { Canvas = ParseSize(name, NextValue()) },
                "--window" => options with { Window = ParseSize(name, NextValue()) },
                "--user" => options with { UserFolder = Path.GetFullPath(NextValue()) },
                "--mute" => options with { IsMute = true },
                "--console" => options with { ConsoleCode = NextValue() },
                "--help" or "-h" => options with { WantsHelp = true },
                _ => throw new DesktopException($"Unknown option \"{name}\". These are known:\n\n{Help}"),
            };

            // Moves the loop's own index on, so that the value isn't read as an option next: for
            // "--frames 5" i goes from 0 to 1, and the loop continues at 2. Whatever follows is
            // taken, even another option's name; only a missing or empty value is refused.
            string NextValue() =>
                ++i < arguments.Count && arguments[i].Length > 0 ? arguments[i] : throw new DesktopException($"{name} needs a value; see --help.");
        }
        return options;
    }

    /// <summary>
    /// ParseNumber's 0 for unreadable text fails the same test as a typed 0, so "abc", "-5" and "0"
    /// all end in this message.
    /// </summary>
    private static int ParseCount(string name, string text) =>
        ParseNumber(text) is > 0 and var count ? count : throw new DesktopException($"{name} needs a whole number from 1 on, not \"{text}\".");

    private static Vector2 ParseSize(string name, string text)
    {
        // "1080x" gives 1080 and 0, and the 0 fails the lower limit; "1x2x3" fails by its three
        // sides, and "1080X1920" by having only one, since just a small x separates.
        int[] sides = Array.ConvertAll(text.Split('x'), ParseNumber);
        return sides.Length == 2 && Array.TrueForAll(sides, static side => side is >= MinSideLength and <= MaxSideLength)
            ? new Vector2(sides[0], sides[1])
            : throw new DesktopException($"{name} needs a size such as 1080x1920, each side from {MinSideLength} to {MaxSideLength}, not \"{text}\".");
    }

    /// <summary>Reads a number that has only digits; returns 0 for anything else.</summary>
    private static int ParseNumber(string text) => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out int number) ? number : 0;
}
