using System.Globalization;
using System.Linq;
using System.Xml.Serialization;

namespace Brindlemoor.Ads;

/// <summary>
/// Settings for asking the player to rate the game: the milestones, and where the answer is sent. The player is never asked if both
/// addresses are empty.
/// </summary>
public class RateTheGame
{
    public const string TRIGGERED_KEY = "Triggered";
    public const string NEVER_SHOW_KEY = "NeverShow";

    [XmlElement("TriggerData")]
    public List<RateTheGameTrigger> TriggerData = [];

    /// <summary>Lowest number of stars that leads the player to <see cref="AppURL"/>.</summary>
    public int MinimumRating;

    /// <summary>Mail address for feedback.</summary>
    public string EmailID = "";
    public LocaleString EmailSubject = new();

    /// <summary>Page on which the player can review the game.</summary>
    public string AppURL = "";

    public static RateTheGame? pInstance { get; private set; }

    /// <summary>Whether loading the settings has ended. If it failed, the player is never asked.</summary>
    public static bool pIsReady { get; private set; }

    private static PairData? pPairData => GamePairData.pPairData;

    public static void Init()
    {
        if (!pIsReady)
        {
            ResourceManager.Load(GameConfig.GetKeyData("RateTheGameFile"), OnLoaded);
        }
    }

    public static bool ShouldTrigger(int landParam, int levelParam) => GetTrigger(landParam, levelParam) is not null;

    /// <summary>Returns the last milestone that the player has passed without being asked, or null.</summary>
    /// <param name="landParam">Number of the land, from 1.</param>
    /// <param name="levelParam">Index of the level, from 0.</param>
    public static RateTheGameTrigger? GetTrigger(int landParam, int levelParam) =>
        pInstance is not { } settings
            || pPairData is not { } pairs
            || pairs.KeyExists(NEVER_SHOW_KEY)
            || (settings.AppURL.Length == 0 && settings.EmailID.Length == 0)
            ? null
            : settings.TriggerData.LastOrDefault(trigger => trigger.IsBefore(landParam, levelParam + 1) && !pairs.KeyExists(trigger.pKey));

    /// <summary>Marks a milestone and all earlier ones as used.</summary>
    public static void Triggered(RateTheGameTrigger trigger)
    {
        foreach (RateTheGameTrigger earlier in pInstance?.TriggerData ?? [])
        {
            if (earlier.IsBefore(trigger.TriggerLand, trigger.TriggerLevel))
            {
                pPairData?.SetValue(earlier.pKey, earlier.pNumber);
            }
        }
        pPairData?.SetValueAndSave(trigger.pKey, trigger.pNumber);
    }

    public static void NeverShow() => pPairData?.SetValueAndSave(NEVER_SHOW_KEY, NEVER_SHOW_KEY);

    /// <summary>Returns how many milestones were used.</summary>
    public static int GetTriggerCount() => pInstance?.TriggerData.Count(static trigger => pPairData?.KeyExists(trigger.pKey) == true) ?? 0;

    internal static void OnLoaded(string url, ResourceLoadEvent loadEvent, float progress, object? file, object? userData)
    {
        if (!loadEvent.IsFinal())
        {
            return;
        }
        pIsReady = true;
        pInstance = file is string { Length: > 0 } text ? Utilities.DeserializeFromXml<RateTheGame>(text) : null;
        if (pInstance is null)
        {
            VlxDebug.LogError("The settings for rating requests could not be loaded: " + url);
            return;
        }
        pInstance.AppURL = LaunchSettings.Expand(pInstance.AppURL);
        pInstance.EmailID = LaunchSettings.Expand(pInstance.EmailID);
        pInstance.TriggerData = [.. pInstance.TriggerData.OrderBy(static trigger => trigger.TriggerLand).ThenBy(static trigger => trigger.TriggerLevel)];
    }
}

/// <summary>A milestone after which the player may be asked to rate the game.</summary>
public class RateTheGameTrigger
{
    public int TriggerLand = 1;
    public int TriggerLevel = 1;

    internal string pNumber => string.Create(CultureInfo.InvariantCulture, $"{TriggerLand}{TriggerLevel}");

    internal string pKey => RateTheGame.TRIGGERED_KEY + pNumber;

    internal bool IsBefore(int land, int level) => TriggerLand < land || (TriggerLand == land && TriggerLevel < level);
}
