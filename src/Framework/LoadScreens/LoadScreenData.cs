/*
 * Keeps one catalogue in static state and picks images from it. Init requests the XML file and
 * OnLoaded stores the result; until then, and until the user's data is ready, GetLoadScreen
 * returns null. It restores the player's rotation on first use, tries the priority entries if
 * asked to, and otherwise takes the next image by tag and saves the rotation. Both ways share the
 * name of the image shown last, so neither repeats the other's.
 */
using System.Globalization;
using System.Xml.Serialization;

namespace Veltrix.LoadScreens;

/// <summary>The catalogue of load screen images; chooses the next one for a change of scene or for a tag.</summary>
public class LoadScreenData
{
    /// <summary>The tag that matches every image.</summary>
    public const string Tag_Any = "Any";

    [XmlElement("LoadScreen")]
    public LoadScreen[]? LoadScreens;

    [XmlElement("PriorityLoadScreen")]
    public PriorityLoadScreen[]? PriorityLoadScreens;

    private const char SEPARATOR = ';';

    private static LoadScreenData? _LoadScreenData;
    private static bool mGetGenderFromUserInfo;
    private static string mLoadScreenDataFilename = "";
    /// <summary>
    /// Maps a tag to the index of its last image, counted among the images with that tag and not in
    /// the whole catalogue.
    /// </summary>
    private static Dictionary<string, int> mPlayerPrefsTagDictionary = [];
    private static bool mInitialized;
    private static string mPrevLSName = "";

    public static bool pIsReady => _LoadScreenData is not null && UserInfo.pIsReady;

    /// <summary>
    /// The user's ID is part of the key, so players on one device keep separate rotations.
    /// </summary>
    private static string pStorageKey => "LoadScreen3.0_" + UserInfo.pInstance?.UserID;

    /// <summary>Loads the catalogue, unless it is loaded already.</summary>
    public static void Init(string filename, bool getGenderFromUserInfo)
    {
        mLoadScreenDataFilename = filename;
        mGetGenderFromUserInfo = getGenderFromUserInfo;
        if (_LoadScreenData is null)
        {
            ResourceManager.Load(mLoadScreenDataFilename, OnLoaded, inDontDestroy: true);
        }
    }

    /// <summary>Returns the image for the current change of scene.</summary>
    public static LoadScreen? GetLoadScreen(bool getPriorityLoadScreen)
    {
        if (!pIsReady)
        {
            return null;
        }
        if (!mInitialized)
        {
            mInitialized = true;
            LoadRotation();
        }
        // Entries for leaving come first. If one of them supplies an image, those for entering are
        // not asked and their countdowns stand still.
        LoadScreen? screen = getPriorityLoadScreen ? GetPriorityLoadScreen(isExitScreen: true) ?? GetPriorityLoadScreen(isExitScreen: false) : null;
        if (screen is null)
        {
            screen = GetLoadScreenWithTag(Tag_Any);
            SaveRotation();
        }
        return screen;
    }

    /// <summary>Returns the next image with this tag, in rotation; never the one shown last.</summary>
    public static LoadScreen? GetLoadScreenWithTag(string tag)
    {
        if (_LoadScreenData is null)
        {
            return null;
        }
        int start = mPlayerPrefsTagDictionary.TryAdd(tag, 0) ? 0 : mPlayerPrefsTagDictionary[tag] + 1;
        LoadScreen[] candidates = Array.FindAll(_LoadScreenData.LoadScreens ?? [], screen => screen.IsTagMatching(tag));
        // With five candidates and 3 stored, the search starts at 4; with 4 stored, 5 is out of
        // range and it starts again at 0. This also covers a stored index that is too high for the
        // current catalogue.
        start = start < candidates.Length ? start : 0;
        string partner = UserInfo.pInstance?.Partner ?? "";
        for (int i = 0; i < candidates.Length; i++)
        {
            int index = (start + i) % candidates.Length;
            LoadScreen screen = candidates[index];
            // An image without a partner suits every player. If the only suitable candidate was
            // shown last, the result is null and the stored index stays as it is.
            if (screen.Name != mPrevLSName && (screen.Partner is null || screen.Partner == partner))
            {
                mPrevLSName = screen.Name;
                mPlayerPrefsTagDictionary[tag] = index;
                return screen;
            }
        }
        return null;
    }

    /// <summary>Resets the rotation, which is stored for each player.</summary>
    public static void ForgetPlayer()
    {
        mInitialized = false;
        mPrevLSName = "";
        // Clears only the memory; the stored text remains and is read again when this player
        // returns.
        mPlayerPrefsTagDictionary.Clear();
    }

    private static LoadScreen? GetPriorityLoadScreen(bool isExitScreen)
    {
        string scene = isExitScreen ? ResourceManager.pLastLevel
            : ResourceManager.pLevelLoading ? ResourceManager.pLevelToLoad
            : ResourceManager.pCurrentLevel;
        Gender gender = mGetGenderFromUserInfo ? UserInfo.GetGender() : Gender.Male;
        foreach (PriorityLoadScreen entry in _LoadScreenData!.PriorityLoadScreens ?? [])
        {
            // The scene must be checked first, because TakeNext counts down on each call and only
            // matching scene changes may count. The loop ends at the first image, so later entries
            // are not counted down.
            if (entry.IsSceneNameMatching(isExitScreen, scene) && entry.TakeNext(UserInfo.GetAge(), gender, mPrevLSName) is { } screen)
            {
                mPrevLSName = screen.Name;
                return screen;
            }
        }
        return null;
    }

    private static void OnLoaded(string inURL, ResourceLoadEvent inEvent, float inProgress, object? inObject, object? inUserData)
    {
        // Two load screens may have requested the file.
        if (inEvent != ResourceLoadEvent.COMPLETE || _LoadScreenData is not null)
        {
            return;
        }
        _LoadScreenData = Utilities.DeserializeFromXml<LoadScreenData>(inObject as string);
        foreach (PriorityLoadScreen entry in _LoadScreenData?.PriorityLoadScreens ?? [])
        {
            // Starts with a full countdown: with a Frequency of 2, two matching scene changes pass
            // and the third shows an image.
            entry.pCurrentFrequency = entry.Frequency;
        }
    }

    /// <summary>Loads which image of each tag was shown last on this device, e.g. "Any;3;Battle;0;".</summary>
    private static void LoadRotation()
    {
        string[] pieces = Runtime.Current.Store.GetText(pStorageKey).Split(SEPARATOR, StringSplitOptions.RemoveEmptyEntries);
        // Tags and indices come in pairs, so an odd number of pieces means damaged text and none
        // of it is used.
        if (pieces.Length % 2 != 0)
        {
            return;
        }
        for (int i = 0; i < pieces.Length; i += 2)
        {
            // NumberStyles.None accepts digits only, so a negative index can't get in. A pair that
            // fails is skipped, and its tag starts at 0.
            if (int.TryParse(pieces[i + 1], NumberStyles.None, CultureInfo.InvariantCulture, out int index))
            {
                mPlayerPrefsTagDictionary[pieces[i]] = index;
            }
        }
    }

    private static void SaveRotation()
    {
        var text = new System.Text.StringBuilder();
        foreach ((string tag, int index) in mPlayerPrefsTagDictionary)
        {
            text.Append(tag).Append(SEPARATOR).Append(index).Append(SEPARATOR);
        }
        Runtime.Current.Store.SetText(pStorageKey, text.ToString());
    }
}
