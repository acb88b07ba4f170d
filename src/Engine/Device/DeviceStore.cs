using System.Globalization;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// Stores small values on this device by key: integers, floats and texts. A key holds one value; reading it as another type returns
/// the default. Every change is saved at once.
/// </summary>
public sealed class DeviceStore
{
    private static readonly JsonSerializerOptions Format = new()
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    private readonly string path;

    /// <summary>
    /// Whether the file is new: neither it nor a copy existed at the start. The copy, which is otherwise written at the start, is
    /// then written with every change.
    /// </summary>
    private readonly bool isFirstStart;
    private Content content;

    /// <summary>Opens the store in a file; if the path is empty, the values are kept only while the game runs.</summary>
    public DeviceStore(string path)
    {
        this.path = path;
        isFirstStart = path.Length > 0 && !File.Exists(path) && !File.Exists(BackupPath);
        content = Load() ?? new Content();
    }

    /// <summary>A message for the player if the settings were missing or damaged, saying what the game uses instead; otherwise null.</summary>
    public string? LossMessage { get; private set; }

    /// <summary>Raised when a change could not be saved. The next successful save includes it.</summary>
    public event Action? SaveFailed;

    private string BackupPath => path + ".last";

    public bool Has(string key) => content.Whole.ContainsKey(key) || content.Real.ContainsKey(key) || content.Text.ContainsKey(key);

    public int GetInt(string key, int defaultValue = 0) => content.Whole.GetValueOrDefault(key, defaultValue);

    public float GetFloat(string key, float defaultValue = 0f) => content.Real.GetValueOrDefault(key, defaultValue);

    public string GetText(string key, string defaultValue = "") => content.Text.GetValueOrDefault(key, defaultValue);

    public void SetInt(string key, int value) => Set(content.Whole, key, value);

    public void SetFloat(string key, float value) => Set(content.Real, key, value);

    public void SetText(string key, string value) => Set(content.Text, key, value);

    public void Remove(string key)
    {
        if (RemoveValue(key))
        {
            Save();
        }
    }

    /// <summary>Removes all keys.</summary>
    public void Clear()
    {
        content = new Content();
        Save();
    }

    private void Set<T>(Dictionary<string, T> values, string key, T value)
    {
        if (values.TryGetValue(key, out T? oldValue) && EqualityComparer<T>.Default.Equals(oldValue, value))
        {
            return;
        }
        RemoveValue(key);
        values[key] = value;
        Save();
    }

    private bool RemoveValue(string key) => content.Whole.Remove(key) | content.Real.Remove(key) | content.Text.Remove(key);

    private void Save()
    {
        if (path.Length == 0)
        {
            return;
        }
        content.Sum = ComputeChecksum(content);
        byte[] bytes = JsonSerializer.SerializeToUtf8Bytes(content, Format);
        if (!Write(path, bytes))
        {
            SaveFailed?.Invoke();
        }
        else if (isFirstStart)
        {
            Write(BackupPath, bytes, isReplaceable: true);
        }
    }

    /// <summary>
    /// Loads the file and copies it. If the file is missing or damaged, the copy of the last start is used, because the file holds
    /// the only key to a guest's progress.
    /// </summary>
    private Content? Load()
    {
        if (path.Length == 0)
        {
            return null;
        }
        if (!File.Exists(path))
        {
            return File.Exists(BackupPath) ? Restore("were missing") : null;
        }
        try
        {
            byte[] bytes = PrivateFiles.Read(path);
            Content content = Read(bytes);
            Write(BackupPath, bytes, isReplaceable: true);
            return content;
        }
        catch (UnauthorizedAccessException failure)
        {
            // The file is not damaged: this user just has no access to it.
            throw new StartProblemException(
                $"The game can't read its settings: {failure.Message}",
                "Most likely, another user has played with this folder. Give your user all files in it, then start the game again.",
                failure);
        }
        catch (Exception failure) when (IsDamage(failure))
        {
            return Restore($"could not be read, and were set aside as {MoveDamagedFile()}");
        }
    }

    private string MoveDamagedFile()
    {
        string damagedPath = path + ".broken";
        try
        {
            File.Move(path, damagedPath, overwrite: true);
            return damagedPath;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Most likely another program has locked the file, and its content is intact.
            throw new StartProblemException(
                $"The game can't read its settings in {path}: {failure.Message}",
                "Wait until no other program uses this file, such as a virus scanner, and allow your user to write in its folder. Then start the game again.",
                failure);
        }
    }

    private static Content Read(byte[] bytes)
    {
        Content content = JsonSerializer.Deserialize<Content>(bytes, Format) ?? throw new JsonException("The file is empty.");
        if (content.Text.ContainsValue(null!))
        {
            throw new JsonException("A text is missing.");
        }
        // Earlier versions wrote no checksum.
        return content.Sum is { } sum && sum != ComputeChecksum(content) ? throw new JsonException("The values are not those that were written.") : content;
    }

    /// <summary>
    /// Computes the checksum from the values alone, so that it is the same on every system and in later versions that store more
    /// types of values.
    /// </summary>
    private static string ComputeChecksum(Content content)
    {
        string values = string.Concat([.. content.Whole.Select(Describe), .. content.Real.Select(Describe), .. content.Text.Select(Describe)]);
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(values)));

        static string Describe<T>(KeyValuePair<string, T> entry) => string.Create(CultureInfo.InvariantCulture, $"{entry.Key}={entry.Value}\n");
    }

    /// <summary>Replaces the file with its copy and returns the copy's content, or null if there is no readable copy.</summary>
    private Content? Restore(string problem)
    {
        string settings = "The settings of this device " + problem;
        try
        {
            byte[] bytes = PrivateFiles.Read(BackupPath);
            Content content = Read(bytes);
            Write(path, bytes);
            LossMessage = $"{settings}. The game goes on with those of its last start. If you have registered since then, please log in again.";
            return content;
        }
        catch (Exception failure) when (IsDamage(failure))
        {
            LossMessage = $"{settings}. There is no copy of them. If you have registered, please log in again.";
            return null;
        }
    }

    private static bool Write(string path, byte[] bytes, bool isReplaceable = false)
    {
        try
        {
            if (isReplaceable)
            {
                PrivateFiles.WriteReplaceable(path, bytes);
            }
            else
            {
                PrivateFiles.Write(path, bytes);
            }
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            EngineLog.Error($"The settings cannot be written to {path}: {failure.Message} Make room there, or allow the user to write there.");
            return false;
        }
    }

    private static bool IsDamage(Exception failure) => failure is JsonException or IOException or UnauthorizedAccessException;

    private sealed class Content
    {
        /// <summary>
        /// Checksum that detects damaged values. It is written first, on a line of its own, so that someone who edits the file by
        /// hand can delete it.
        /// </summary>
        [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
        public string? Sum { get; set; }

        public Dictionary<string, int> Whole { get; init; } = [];

        public Dictionary<string, float> Real { get; init; } = [];

        public Dictionary<string, string> Text { get; init; } = [];
    }
}
