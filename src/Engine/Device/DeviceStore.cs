using System.Globalization;
using System.IO;
using System.Linq;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Engine;

/// <summary>
/// Small values that the game keeps on this device, by key: whole numbers, numbers and texts. A key holds one value;
/// asked for as another kind, it gives the default. Every change is written at once.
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

    /// <summary>There was no file yet, so there is no copy of it either.</summary>
    private readonly bool isFirstStart;
    private Content content;

    /// <summary>Opens the store in a file; without a path it lasts as long as the game runs.</summary>
    public DeviceStore(string path)
    {
        this.path = path;
        isFirstStart = path.Length > 0 && !File.Exists(path) && !File.Exists(pCopy);
        content = Load() ?? new Content();
    }

    /// <summary>Says to the player that the settings were missing or damaged, and what the game goes on with; none when all was well.</summary>
    public string? Loss { get; private set; }

    /// <summary>Raised when a change could not be written. The next change that can be brings all others with it.</summary>
    public event Action? NotSaved;

    private string pCopy => path + ".last";

    public bool Has(string key) => content.Whole.ContainsKey(key) || content.Real.ContainsKey(key) || content.Text.ContainsKey(key);

    public int GetInt(string key, int otherwise = 0) => content.Whole.GetValueOrDefault(key, otherwise);

    public float GetFloat(string key, float otherwise = 0f) => content.Real.GetValueOrDefault(key, otherwise);

    public string GetText(string key, string otherwise = "") => content.Text.GetValueOrDefault(key, otherwise);

    public void SetInt(string key, int value) => Set(content.Whole, key, value);

    public void SetFloat(string key, float value) => Set(content.Real, key, value);

    public void SetText(string key, string value) => Set(content.Text, key, value);

    public void Remove(string key)
    {
        if (Forget(key))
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

    private void Set<T>(Dictionary<string, T> kind, string key, T value)
    {
        if (kind.TryGetValue(key, out T? present) && EqualityComparer<T>.Default.Equals(present, value))
        {
            return;
        }
        Forget(key);
        kind[key] = value;
        Save();
    }

    private bool Forget(string key) => content.Whole.Remove(key) | content.Real.Remove(key) | content.Text.Remove(key);

    private void Save()
    {
        if (path.Length == 0)
        {
            return;
        }
        content.Sum = SumOf(content);
        byte[] bytes = JsonSerializer.SerializeToUtf8Bytes(content, Format);
        if (!Write(path, bytes))
        {
            NotSaved?.Invoke();
        }
        else if (isFirstStart)
        {
            Write(pCopy, bytes, isReplaceable: true);
        }
    }

    /// <summary>
    /// Reads the file and keeps a copy of it. The copy of the last start takes the place of one that is missing or damaged: the
    /// file holds the only key to a guest's progress.
    /// </summary>
    private Content? Load()
    {
        if (path.Length == 0)
        {
            return null;
        }
        if (!File.Exists(path))
        {
            return File.Exists(pCopy) ? Restore("were missing") : null;
        }
        try
        {
            byte[] bytes = File.ReadAllBytes(path);
            Content content = Read(bytes);
            Write(pCopy, bytes, isReplaceable: true);
            return content;
        }
        catch (Exception failure) when (IsDamage(failure))
        {
            return Restore($"could not be read, and were set aside as {SetAside()}");
        }
    }

    private string SetAside()
    {
        string aside = path + ".broken";
        try
        {
            File.Move(path, aside, overwrite: true);
            return aside;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            // Most likely another program holds the file, and all is well with it.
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
        // Earlier versions wrote none.
        return content.Sum is { } sum && sum != SumOf(content) ? throw new JsonException("The values are not those that were written.") : content;
    }

    /// <summary>Goes by the values alone: the same on every system, and for a later version that keeps more kinds of them.</summary>
    private static string SumOf(Content content)
    {
        string values = string.Concat([.. content.Whole.Select(Describe), .. content.Real.Select(Describe), .. content.Text.Select(Describe)]);
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(values)));

        static string Describe<T>(KeyValuePair<string, T> entry) => string.Create(CultureInfo.InvariantCulture, $"{entry.Key}={entry.Value}\n");
    }

    /// <summary>Puts the copy in place of the file.</summary>
    private Content? Restore(string happened)
    {
        string settings = "The settings of this device " + happened;
        try
        {
            byte[] bytes = File.ReadAllBytes(pCopy);
            Content content = Read(bytes);
            Write(path, bytes);
            Loss = $"{settings}. The game goes on with those of its last start. If you have registered since then, please log in again.";
            return content;
        }
        catch (Exception failure) when (IsDamage(failure))
        {
            Loss = $"{settings}. There is no copy of them. If you have registered, please log in again.";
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
        /// <summary>Tells whether one of the values was damaged. It comes first, on a line of its own: who edits the file takes it out.</summary>
        [JsonIgnore(Condition = JsonIgnoreCondition.WhenWritingNull)]
        public string? Sum { get; set; }

        public Dictionary<string, int> Whole { get; init; } = [];

        public Dictionary<string, float> Real { get; init; } = [];

        public Dictionary<string, string> Text { get; init; } = [];
    }
}
