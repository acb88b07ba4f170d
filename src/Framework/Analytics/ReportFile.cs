using System.Collections.Concurrent;
using System.IO;
using System.Text.Json;
using System.Threading;

namespace Veltrix.Analytics;

/// <summary>
/// Writes the agents' reports to a file in the user's folder, one JSON line each; nothing leaves the machine. A full file is renamed
/// and replaces the previous full one.
/// </summary>
public sealed class ReportFile : Component
{
    private const int MAX_QUEUED_LINES = 1000;

    public string _FileName = "Reports";

    /// <summary>Maximum size of a file, in bytes.</summary>
    public long _MaxFileSize = 2 * 1024 * 1024;

    private readonly BlockingCollection<byte[]> mLines = new(MAX_QUEUED_LINES);
    private Thread? mWriter;

    /// <summary>Queues a report for writing. Null and empty values are left out.</summary>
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
                if (!IsNullOrDestroyed(value) && value is not "")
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
        // If the disk is too slow, reports are dropped instead of delaying frames.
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
                if (file is null || file.Length + line.Length > _MaxFileSize)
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
            // The game works without these reports, and a full disk is reported elsewhere.
            EngineLog.Warning("The analytics reports can't be written to the file: " + failure.Message);
        }
        finally
        {
            file?.Dispose();
        }
    }

    /// <summary>Opens the file for appending; a full one is renamed first.</summary>
    private FileStream Reopen(string path, FileStream? file)
    {
        file?.Dispose();
        if (new FileInfo(path) is { Exists: true } full && (file is not null || full.Length >= _MaxFileSize))
        {
            File.Move(path, Path.ChangeExtension(path, null) + "_Prev.jsonl", overwrite: true);
        }
        PrivateFiles.Touch(path);
        return new FileStream(path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite);
    }
}
