/*
 * Copies engine log entries and unhandled exceptions into a text file in the user's folder.
 * Creation opens the file and only then subscribes to the two event sources; destruction
 * unsubscribes and closes it. The handlers share one writer, which is null whenever no file is
 * open, and in that state they write nothing. The static exception count is fed by both handlers
 * and outlives the component, so the debug overlay can read it without an instance.
 */
using System.IO;

namespace Veltrix.Consoles;

/// <summary>Keeps a text log on the device, with the previous run's beside it.</summary>
public partial class LogConsole : Component
{
    private const string ENTRY_END = "----------------------------------------------------------------------------------------------------------------------------";
    private const string HEADER_END = "---------------------------------------------------";

    public string _FileName = "DeviceLog";
    public bool _EnableLog = true;
    public bool _ShowLog;
    public bool _ShowWarning = true;
    public bool _ShowError = true;
    public bool _ShowStackTrace = true;

    /// <summary>
    /// Null means that no log is kept, either because there is no user folder or because opening
    /// the file failed.
    /// </summary>
    private StreamWriter? mWriter;
    private string mFullPath = "";

    /// <summary>The exceptions seen since the game started.</summary>
    public static int pNumExceptions { get; private set; }

    /// <summary>Starts a new file and keeps the former one beside it.</summary>
    public string CreateLogFile()
    {
        // A writer left open from an earlier call would still hold the file that is copied and
        // reopened below.
        CloseFile();
        string folder = Runtime.Current.UserFolder.Root;
        if (folder.Length == 0)
        {
            // The path isn't set here, so without an earlier file it stays empty and ClearLog
            // returns false.
            return _FileName;
        }
        mFullPath = Path.Combine(folder, _FileName + ".txt");
        try
        {
            // The copy has to come before the writer is opened, because opening it truncates the
            // file.
            if (File.Exists(mFullPath))
            {
                File.Copy(mFullPath, Path.Combine(folder, _FileName + "_Prev.txt"), overwrite: true);
            }
            EngineLog.Info("Logging to file : " + mFullPath);
            // AutoFlush hands each line on at once, so the last entries before a crash aren't left
            // in the writer's buffer.
            mWriter = new StreamWriter(mFullPath) { AutoFlush = true };
            WriteHeader(mWriter);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The header may fail after the file was opened, so the writer is closed and set to
            // null here too.
            CloseFile();
            EngineLog.Warning($"No log is kept: {mFullPath} cannot be written. {failure.Message}", this);
        }
        return _FileName;
    }

    /// <summary>Empties the log; false when there is none.</summary>
    public bool ClearLog()
    {
        if (!File.Exists(mFullPath))
        {
            return false;
        }
        // The file is closed and deleted before a new one is made. CreateLogFile then finds
        // nothing to copy, so the log of the previous run stays as it was.
        CloseFile();
        File.Delete(mFullPath);
        CreateLogFile();
        return true;
    }

    protected override void OnCreated()
    {
        if (!_EnableLog)
        {
            Destroy(Owner);
            return;
        }
        CreateLogFile();
        Runtime.Current.Scenes.Keep(Owner);
        EngineLog.Written += OnEntry;
        AppDomain.CurrentDomain.UnhandledException += OnUnhandledException;
    }

    protected override void OnStarted() => VlxConsole.AddCommand(new LogCommand());

    protected override void OnDestroyed()
    {
        EngineLog.Written -= OnEntry;
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandledException;
        CloseFile();
    }

    private static void WriteHeader(TextWriter writer)
    {
        DeviceInfo device = Runtime.Current.Device;
        writer.WriteLine("Engine Version : " + typeof(Runtime).Assembly.GetName().Version);
        writer.WriteLine("Platform : " + Platform.GetPlatformType());
        writer.WriteLine("OS Version : " + MobileUtilities.GetOSVersion());
        writer.WriteLine("Product Version : " + ProductConfig.pProductVersion);
        writer.WriteLine("Device Name : " + device.Model);
        writer.WriteLine("Device Model : " + device.Model);
        writer.WriteLine($"System Memory(Engine API) : {MobileUtilities.GetEngineTotalDeviceMemory} MB");
        writer.WriteLine("System Memory(Native API) : " + MobileUtilities.FormatBytes(MobileUtilities.GetSystemMemory()));
        writer.WriteLine($"Graphics Memory(Engine API) : {device.Graphics.MemoryMegabytes} MB");
        writer.WriteLine("Operating System : " + device.OperatingSystemName);
        writer.WriteLine("Server Type : Live");
        writer.WriteLine("Build Type : CDN");
        writer.WriteLine(HEADER_END);
        writer.WriteLine();
    }

    private void OnEntry(LogEntry entry)
    {
        // Every kind other than Info and Warning follows _ShowError.
        bool isWanted = entry.Kind switch
        {
            LogKind.Info => _ShowLog,
            LogKind.Warning => _ShowWarning,
            _ => _ShowError,
        };
        if (mWriter is null || !isWanted)
        {
            return;
        }
        // The match is by text and case, whatever the kind. Entries that were filtered out or had
        // no open file have already returned and don't count.
        if (entry.Text.Contains("Exception", StringComparison.Ordinal))
        {
            pNumExceptions++;
        }
        mWriter.WriteLine(entry.Text);
        if (_ShowStackTrace)
        {
            mWriter.WriteLine();
            mWriter.WriteLine(entry.Stack);
        }
        mWriter.WriteLine(ENTRY_END);
    }

    private void OnUnhandledException(object sender, UnhandledExceptionEventArgs args)
    {
        if (args.ExceptionObject is not Exception failure)
        {
            return;
        }
        // Unlike in OnEntry, the count rises even when no file is open.
        pNumExceptions++;
        mWriter?.WriteLine("UnhandledException");
        mWriter?.WriteLine(failure.Source);
        mWriter?.WriteLine(failure.Message);
        mWriter?.WriteLine(failure.StackTrace);
    }

    private void CloseFile()
    {
        mWriter?.Dispose();
        mWriter = null;
    }
}
