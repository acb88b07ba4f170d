/*
 * Copies engine log entries and unhandled exceptions to a text file in the user folder. OnCreated
 * opens the file and then subscribes to both events; OnDestroyed unsubscribes and closes it. In
 * between, OnEntry filters entries by the _Show flags, which LogCommand can change. A null mWriter
 * means that nothing can be written, whether no file was opened or writing failed. All access to
 * mWriter goes through mLock, as unhandled exceptions can come from any thread.
 */
using System.Diagnostics;
using System.IO;
using System.Reflection;
using System.Threading;

namespace Veltrix.Consoles;

/// <summary>Writes a text log on the device, and keeps the one of the previous run.</summary>
public partial class LogConsole : Component
{
    private const string ENTRY_END =
        "----------------------------------------------------------------------------------------------------------------------------";
    private const string HEADER_END = "---------------------------------------------------";

    /// <summary>
    /// Maximum size in bytes. After that nothing is written, so that an error in every frame can't fill the disk; the first entries
    /// are the most useful ones.
    /// </summary>
    private const long MAX_FILE_SIZE = 32 * 1024 * 1024;

    public string _FileName = "DeviceLog";
    public bool _EnableLog = true;
    public bool _ShowLog;
    public bool _ShowWarning = true;
    public bool _ShowError = true;
    public bool _ShowStackTrace = true;

    /// <summary>
    /// The same thread may enter this lock again, which is needed when OnEntry fails to write: it
    /// holds the lock while StopLogging calls CloseFile.
    /// </summary>
    private readonly Lock mLock = new();
    private StreamWriter? mWriter;
    /// <summary>
    /// Stays empty until a user folder is found; File.Exists then returns false, so ClearLog does
    /// too.
    /// </summary>
    private string mFullPath = "";

    /// <summary>Number of exceptions since the game started.</summary>
    public static int pNumExceptions { get; private set; }

    /// <summary>Starts a new file and keeps the previous one.</summary>
    public string CreateLogFile()
    {
        // The old writer must release the file before the same path is opened again.
        CloseFile();
        string folder = Runtime.Current.UserFolder.Root;
        // Without a user folder no file is opened. The caller gets the same name as on success, so
        // the result doesn't show whether logging works.
        if (folder.Length == 0)
        {
            return _FileName;
        }
        mFullPath = Path.Combine(folder, _FileName + ".txt");
        try
        {
            // The copy must come before the new StreamWriter, which empties the existing file.
            // Only one earlier log is kept.
            if (File.Exists(mFullPath))
            {
                File.Copy(mFullPath, Path.Combine(folder, _FileName + "_Prev.txt"), overwrite: true);
            }
            EngineLog.Info("Logging to file : " + mFullPath);
            lock (mLock)
            {
                PrivateFiles.Touch(mFullPath);
                // AutoFlush passes each line to the file at once, so lines written before a crash
                // are kept, and the position that OnEntry compares with the limit is current.
                mWriter = new StreamWriter(mFullPath) { AutoFlush = true };
                WriteHeader(mWriter);
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            StopLogging(failure);
        }
        return _FileName;
    }

    /// <summary>Clears the log. Returns false if there is none.</summary>
    public bool ClearLog()
    {
        if (!File.Exists(mFullPath))
        {
            return false;
        }
        // The file is deleted before CreateLogFile runs, so there is nothing to copy and the log
        // of the previous run in the _Prev file survives.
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
        Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        EngineLog.EntryWritten += OnEntry;
        AppDomain.CurrentDomain.UnhandledException += OnUnhandledException;
    }

    protected override void OnStarted() => VlxConsole.AddCommand(new LogCommand());

    protected override void OnDestroyed()
    {
        // Both events outlive this component; a handler left there would keep it in memory and
        // still be called.
        EngineLog.EntryWritten -= OnEntry;
        AppDomain.CurrentDomain.UnhandledException -= OnUnhandledException;
        CloseFile();
    }

    private static void WriteHeader(TextWriter writer)
    {
        DeviceInfo device = Runtime.Current.Device;
        // Ends with the commit from which the game was built.
        writer.WriteLine("Engine Version : " + typeof(Runtime).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion);
        writer.WriteLine("Platform : " + Platform.GetPlatformType());
        writer.WriteLine("OS Version : " + MobileUtilities.GetOSVersion());
        writer.WriteLine("Product Version : " + ProductConfig.pProductVersion);
        writer.WriteLine("Device Name : " + device.Model);
        writer.WriteLine("Device Model : " + device.Model);
        writer.WriteLine($"System Memory(Engine API) : {device.TotalMemory / (1024 * 1024)} MB");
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
        // Kinds other than Info and Warning are treated as errors.
        bool isEnabled = entry.Kind switch
        {
            LogKind.Info => _ShowLog,
            LogKind.Warning => _ShowWarning,
            _ => _ShowError,
        };
        if (!isEnabled)
        {
            return;
        }
        lock (mLock)
        {
            if (mWriter is null)
            {
                return;
            }
            // Counts entries by the word "Exception" in their text. It comes before the size
            // check, so counting goes on when the file is full, but entries that are filtered out
            // aren't counted.
            if (entry.Text.Contains("Exception", StringComparison.Ordinal))
            {
                pNumExceptions++;
            }
            // The size is checked before writing, so the last entry can go past the limit of
            // 33,554,432 bytes.
            if (mWriter.BaseStream.Position >= MAX_FILE_SIZE)
            {
                return;
            }
            try
            {
                WriteEntry(mWriter, entry);
            }
            catch (IOException failure)
            {
                // Code that logs something must not fail because the disk is full.
                StopLogging(failure);
            }
        }
    }

    private void WriteEntry(StreamWriter writer, LogEntry entry)
    {
        writer.WriteLine(entry.Text);
        if (_ShowStackTrace)
        {
            writer.WriteLine();
            // An entry without a stack gets the current one; 2 skips the frames of WriteEntry and
            // OnEntry, so that the trace starts at the code that raised the event.
            writer.WriteLine(entry.Stack.Length > 0 ? entry.Stack : new StackTrace(2, fNeedFileInfo: true).ToString());
        }
        writer.WriteLine(ENTRY_END);
    }

    private void OnUnhandledException(object sender, UnhandledExceptionEventArgs args)
    {
        if (args.ExceptionObject is not Exception failure)
        {
            return;
        }
        // The _Show flags and the size limit don't apply here, and the exception is counted even
        // if no file is open.
        lock (mLock)
        {
            pNumExceptions++;
            try
            {
                mWriter?.WriteLine($"UnhandledException\n{failure.Source}\n{failure.Message}\n{failure.StackTrace}");
            }
            catch (IOException)
            {
                // The game is ending anyway, and the disk is full.
            }
        }
    }

    private void StopLogging(Exception failure)
    {
        // Closing must come before the warning: the warning can reach OnEntry again, which then
        // finds no writer and returns instead of failing once more.
        CloseFile();
        EngineLog.Warning($"The log file {mFullPath} can't be written: {failure.Message}", this);
    }

    private void CloseFile()
    {
        lock (mLock)
        {
            // The field is cleared before Dispose, so that even if Dispose throws, the closed
            // writer is never used again.
            StreamWriter? writer = mWriter;
            mWriter = null;
            try
            {
                writer?.Dispose();
            }
            catch (IOException)
            {
                // The disk is full, so the last lines are lost.
            }
        }
    }
}
