using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>Passes on the window library's messages, and ends the program if no window can be opened.</summary>
internal static unsafe class WindowLog
{
    private const string NoWindowMessage = """
        No window could be opened: there is no display here, its driver lacks OpenGL 3.3, or a library of the system is missing.
        On a machine without a display, ./play runs the game under a virtual one.
        """;

    /// <summary>The errors for: no OpenGL, too old a version of it, no suitable pixel format, no display, and any other failure to start the library.</summary>
    private static readonly string[] FatalErrors = ["Error: 65542", "Error: 65543", "Error: 65545", "Error: 65550", "GLFW: Failed to initialize"];

    public static void Begin()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&Write);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Write(int level, sbyte* format, sbyte* arguments)
    {
        string text = Logging.GetLogMessage((nint)format, (nint)arguments);
        Terminal.PrintError(text);
        // While a window is open, the same errors are harmless: one of them appears when there is no text to paste.
        if (!Raylib.IsWindowReady() && Array.Exists(FatalErrors, error => text.Contains(error, StringComparison.Ordinal)))
        {
            // The library would go on without a window and crash. An exception can't be thrown through native code.
            Terminal.PrintFatalError(NoWindowMessage);
            Environment.Exit(1);
        }
    }
}
