using System.Diagnostics;
using System.IO;
using System.Threading;

namespace Veltrix.Consoles;

/// <summary>Keeps a text log on the device, with the previous run's beside it.</summary>
public partial class LogConsole : Component
{
    private const string ENTRY_END = "----------------------------------------------------------------------------------------------------------------------------";
    private const string HEADER_END = "---------------------------------------------------";

    /// <summary>What fails in every frame must not fill the player's disk. The first entries tell the most.</summary>
    private const long LARGEST_FILE = 32 * 1024 * 1024;

    public string _FileName = "DeviceLog";
    public bool _EnableLog = true;
    public bool _ShowLog;
    public bool _ShowWarning = true;
    public bool _ShowError = true;
    public bool _ShowStackTrace = true;

    private readonly Lock mGate = new();
    private StreamWriter? mWriter;
    private string mFullPath = "";

    /// <summary>The exceptions seen since the game started.</summary>
    public static int pNumExceptions { get; private set; }

    /// <summary>Starts a new file and keeps the former one beside it.</summary>
    public string CreateLogFile()
    {
        CloseFile();
        string folder = Runtime.Current.UserFolder.Root;
        if (folder.Length == 0)
        {
            return _FileName;
        }
        mFullPath = Path.Combine(folder, _FileName + ".txt");
        try
        {
            if (File.Exists(mFullPath))
            {
                File.Copy(mFullPath, Path.Combine(folder, _FileName + "_Prev.txt"), overwrite: true);
            }
            EngineLog.Info("Logging to file : " + mFullPath);
            lock (mGate)
            {
                PrivateFiles.Touch(mFullPath);
                mWriter = new StreamWriter(mFullPath) { AutoFlush = true };
                WriteHeader(mWriter);
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            GiveUp(failure);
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
        bool isWanted = entry.Kind switch
        {
            LogKind.Info => _ShowLog,
            LogKind.Warning => _ShowWarning,
            _ => _ShowError,
        };
        if (!isWanted)
        {
            return;
        }
        lock (mGate)
        {
            if (mWriter is null)
            {
                return;
            }
            if (entry.Text.Contains("Exception", StringComparison.Ordinal))
            {
                pNumExceptions++;
            }
            if (mWriter.BaseStream.Position >= LARGEST_FILE)
            {
                return;
            }
            try
            {
                WriteEntry(mWriter, entry);
            }
            catch (IOException failure)
            {
                // Whoever reported something must not fail because the disk is full.
                GiveUp(failure);
            }
        }
    }

    private void WriteEntry(StreamWriter writer, LogEntry entry)
    {
        writer.WriteLine(entry.Text);
        if (_ShowStackTrace)
        {
            writer.WriteLine();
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
        lock (mGate)
        {
            pNumExceptions++;
            try
            {
                mWriter?.WriteLine($"UnhandledException\n{failure.Source}\n{failure.Message}\n{failure.StackTrace}");
            }
            catch (IOException)
            {
                // The game is ending, and its disk is full.
            }
        }
    }

    private void GiveUp(Exception failure)
    {
        CloseFile();
        EngineLog.Warning($"No log is kept: {mFullPath} cannot be written. {failure.Message}", this);
    }

    private void CloseFile()
    {
        lock (mGate)
        {
            StreamWriter? writer = mWriter;
            mWriter = null;
            try
            {
                writer?.Dispose();
            }
            catch (IOException)
            {
                // The last lines are lost with the disk that has no room for them.
            }
        }
    }
}
