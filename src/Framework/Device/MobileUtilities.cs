using System.Globalization;
using System.IO;
using System.Text.RegularExpressions;

namespace Veltrix.Device;

/// <summary>Where a large screen opens: in the current scene or in a new one.</summary>
public enum UILoadOptions
{
    AUTO,
    NEW_SCENE,
    CURRENT_SCENE,
}

/// <summary>Information about the device, and related helpers.</summary>
public static partial class MobileUtilities
{
    private const string UNIQUE_ID_KEY = "UNIQRE_ID";
    private const double ONE_KILOBYTE = 1024;
    private const double ONE_MEGABYTE = ONE_KILOBYTE * 1024;
    private const double ONE_GIGABYTE = ONE_MEGABYTE * 1024;

    private static List<Component> mPersistentScript = [];

    /// <summary>System and graphics memory in megabytes.</summary>
    public static long GetEngineTotalDeviceMemory => (GetDeviceTotalMemory() / (long)ONE_MEGABYTE) + Runtime.Current.Device.Graphics.MemoryMegabytes;

    public static long GetDeviceTotalMemory() => Runtime.Current.Device.TotalMemory;

    public static long GetSystemMemory() => GetDeviceTotalMemory();

    public static long GetPhysicalMemory() => GetDeviceTotalMemory();

    public static long GetAvailableInternalMemory() => Runtime.Current.Device.FreeStorage;

    public static long GetAvailableExternalMemory() => GetAvailableInternalMemory();

    public static long GetDeviceFreeMemory() => Runtime.Current.Device.FreeMemory;

    public static long GetFreeMemory() => GetDeviceFreeMemory();

    public static long GetDeviceMemoryInUse() => GetDeviceTotalMemory() - GetDeviceFreeMemory();

    public static long GetMemoryInUse() => GetDeviceMemoryInUse();

    public static long GetGCMemory() => GC.GetTotalMemory(forceFullCollection: false);

    public static string GetLocale() => Runtime.Current.Device.Language;

    public static string GetOSVersion() => Runtime.Current.Device.OperatingSystemVersion;

    public static bool IsValidCustomURL(string customURL) => false;

    public static bool IsMultiTouch() => true;

    public static bool IsKeyboardVisible() => false;

    /// <summary>Returns the id of this installation, which the first call creates.</summary>
    public static string GetUniqueID()
    {
        DeviceStore store = Runtime.Current.Store;
        string id = store.GetText(UNIQUE_ID_KEY, "");
        if (id.Length == 0)
        {
            id = Guid.NewGuid().ToString();
            store.SetText(UNIQUE_ID_KEY, id);
        }
        return id;
    }

    /// <summary>Whether a person with this date of birth has reached the minimum age.</summary>
    public static bool IsValidDOB(DateTime inDOB, int inMinAge)
    {
        DateTime today = Runtime.Current.Time.UtcNow.LocalDateTime;
        bool isBeforeBirthday = today.Month < inDOB.Month || (today.Month == inDOB.Month && today.Day < inDOB.Day);
        return today.Year - inDOB.Year - (isBeforeBirthday ? 1 : 0) >= inMinAge;
    }

    /// <summary>Whether a large screen may open inside the current scene.</summary>
    public static bool CanLoadInCurrentScene(UiType uiType, UILoadOptions options) => options switch
    {
        UILoadOptions.NEW_SCENE => false,
        UILoadOptions.CURRENT_SCENE => true,
        _ => GameDataConfig.pIsReady && (GetPhysicalMemory() - GetMemoryInUse()) / (long)ONE_MEGABYTE > GameDataConfig.GetMinMemory(uiType),
    };

    /// <summary>Keeps a component enabled when <see cref="DisableAllScripts"/> disables the others.</summary>
    public static void AddToPersistentScriptList(Component inScript) => Utilities.Add(mPersistentScript, inScript, allowDuplicate: false);

    public static void RemoveFromPersistentScriptList(Component script) => mPersistentScript.Remove(script);

    /// <summary>Disables every component and stops its routines; those on the persistent list only if <paramref name="all"/> is set.</summary>
    public static void DisableAllScripts(bool all)
    {
        foreach (Component script in Finder.AllOfType<Component>(includeInactive: true))
        {
            if (all || !mPersistentScript.Contains(script))
            {
                script.Enabled = false;
                script.StopAllRoutines();
                VlxDebug.Log($" Disableing script : {script.Name} Type: {script.GetType().Name}");
            }
        }
    }

    public static string FormatBytes(long bytes)
    {
        (double value, string unit) = (double)bytes switch
        {
            >= ONE_GIGABYTE => (bytes / ONE_GIGABYTE, " GB"),
            >= ONE_MEGABYTE => (bytes / ONE_MEGABYTE, " MB"),
            >= ONE_KILOBYTE => (bytes / ONE_KILOBYTE, " KB"),
            _ => (bytes, " Bytes"),
        };
        return value.ToString("0.0", CultureInfo.InvariantCulture) + unit;
    }

    public static int GetTextureMemoryInt(Texture? texture) => texture == null ? -1 : texture.Width * texture.Height * 4;

    public static string GetTextureMemory(Texture? inTex) => inTex == null ? "NA" : FormatBytes(GetTextureMemoryInt(inTex));

    public static long GetClipMemory(AudioClip clip) => (long)(clip.Length * clip.SampleRate * clip.Channels * sizeof(short));

    public static void SaveToFile(string filename, Texture texture) => PrivateFiles.Write(filename, texture.EncodePng());

    public static Texture? LoadFromFile(string filename) => File.Exists(filename) ? Texture.Decode(File.ReadAllBytes(filename), filename) : null;

    /// <summary>Returns the whole number in a text that may begin and end with capital letters.</summary>
    public static int ExtractNumber(string str) => int.Parse(OuterCapitals().Replace(str, ""), CultureInfo.InvariantCulture);

    [GeneratedRegex("^[A-Z]+|[A-Z]+$")]
    private static partial Regex OuterCapitals();
}
