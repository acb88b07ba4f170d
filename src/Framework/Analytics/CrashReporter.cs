using System.IO;

namespace Veltrix.Analytics;

/// <summary>Writes a short report to a file in the user's folder when an unhandled exception ends the game. The file stays on this machine.</summary>
public class CrashReporter : Component
{
    public string _FileName = "Crash";

    private string mPath = "";

    /// <summary>Secret that identifies the program in crash reports.</summary>
    public string pAndroidSecret { get; set; } = "";

    protected override void OnCreated()
    {
        string folder = Runtime.Current.UserFolder.Root;
        if (folder.Length > 0)
        {
            mPath = Path.Combine(folder, _FileName + ".txt");
            AppDomain.CurrentDomain.UnhandledException += OnUnhandledException;
        }
    }

    protected override void OnDestroyed() => AppDomain.CurrentDomain.UnhandledException -= OnUnhandledException;

    private void OnUnhandledException(object sender, UnhandledExceptionEventArgs args)
    {
        try
        {
            PrivateFiles.Touch(mPath);
            File.WriteAllText(
                mPath,
                FormattableString.Invariant($"{DateTime.UtcNow:u}\n{ProductConfig.pProductVersion}, {System.Environment.OSVersion}\n{args.ExceptionObject}\n"));
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The game is ending anyway, so a report that can't be saved is lost.
        }
    }
}
