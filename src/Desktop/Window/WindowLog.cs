using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>Passes on what the window library reports.</summary>
internal static unsafe class WindowLog
{
    private const string NoWindow = """
        No window could be opened: there is no display here, its driver lacks OpenGL 3.3, or a library of the system is missing.
        On a machine without a display, ./play runs the game under a virtual one.
        """;

    /// <summary>No OpenGL; too old a version of it; no fitting pixel format; no display; anything else that keeps the library from starting.</summary>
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
        Terminal.TellProblem(text);
        // In an open window the same errors are harmless: one of them comes when there is no text to paste.
        if (!Raylib.IsWindowReady() && Array.Exists(FatalErrors, error => text.Contains(error, StringComparison.Ordinal)))
        {
            // The library would go on without a window and crash; no exception can pass through it.
            Terminal.TellProblem(NoWindow);
            Environment.Exit(1);
        }
    }
}
