using System.Collections.Concurrent;
using System.IO;
using System.Text.Json;
using System.Threading;

namespace Veltrix.Analytics;

/// <summary>
/// Keeps what the agents would send to their services, a line for each report, in a file of the user's folder; nothing of it
/// leaves the machine. A full file is put aside, and the one before that is gone.
/// </summary>
public sealed class ReportFile : Component
{
    private const int MOST_WAITING = 1000;

    public string _FileName = "Reports";

    /// <summary>The most bytes that a file may have.</summary>
    public long _LargestFile = 2 * 1024 * 1024;

    private readonly BlockingCollection<byte[]> mLines = new(MOST_WAITING);
    private Thread? mWriter;

    /// <summary>Notes a report; values that are not there are left out.</summary>
    public void Write(string agent, string report, IReadOnlyDictionary<string, object>? parameters, params ReadOnlySpan<(string Name, object? Value)> values)
    {
        if (mWriter is null)
        {
            return;
        }
        using var bytes = new MemoryStream();
        using (var json = new Utf8JsonWriter(bytes))
        {
            json.WriteStartObject();
            json.WriteString("time", Runtime.Current.Options.TimeProvider.GetUtcNow().UtcDateTime);
            json.WriteString("agent", agent);
            json.WriteString("report", report);
            foreach ((string name, object? value) in values)
            {
                if (!IsGone(value) && value is not "")
                {
                    WriteValue(json, name, value);
                }
            }
            if (parameters is { Count: > 0 })
            {
                json.WriteStartObject("parameters");
                foreach ((string name, object value) in parameters)
                {
                    WriteValue(json, name, value);
                }
                json.WriteEndObject();
            }
            json.WriteEndObject();
        }
        bytes.WriteByte((byte)'\n');
        // A disk that can't keep up costs reports, not frames.
        mLines.TryAdd(bytes.ToArray());
    }

    protected override void OnCreated()
    {
        string folder = Runtime.Current.UserFolder.Root;
        if (folder.Length > 0)
        {
            string path = Path.Combine(folder, _FileName + ".jsonl");
            mWriter = new Thread(() => WriteLines(path)) { Name = "Reports", IsBackground = true };
            mWriter.Start();
        }
    }

    protected override void OnDestroyed()
    {
        mLines.CompleteAdding();
        mWriter?.Join();
        mWriter = null;
    }

    private static void WriteValue(Utf8JsonWriter json, string name, object? value)
    {
        switch (value)
        {
            case bool truth:
                json.WriteBoolean(name, truth);
                break;
            case int whole:
                json.WriteNumber(name, whole);
                break;
            case float number when float.IsFinite(number):
                json.WriteNumber(name, number);
                break;
            default:
                json.WriteString(name, FormattableString.Invariant($"{value}"));
                break;
        }
    }

    private void WriteLines(string path)
    {
        FileStream? file = null;
        try
        {
            foreach (byte[] line in mLines.GetConsumingEnumerable())
            {
                if (file is null || file.Length + line.Length > _LargestFile)
                {
                    file = Reopen(path, file);
                }
                file.Write(line);
                if (mLines.Count == 0)
                {
                    file.Flush();
                }
            }
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // The game is no worse without: it has other ways to tell that the disk is full.
            EngineLog.Warning("What happens is no longer written down: " + failure.Message);
        }
        finally
        {
            file?.Dispose();
        }
    }

    /// <summary>Goes on with the file, or puts it aside when it is full.</summary>
    private FileStream Reopen(string path, FileStream? file)
    {
        file?.Dispose();
        if (new FileInfo(path) is { Exists: true } full && (file is not null || full.Length >= _LargestFile))
        {
            File.Move(path, Path.ChangeExtension(path, null) + "_Prev.jsonl", overwrite: true);
        }
        PrivateFiles.Touch(path);
        return new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite);
    }
}
