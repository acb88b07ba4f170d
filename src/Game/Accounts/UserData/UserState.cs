/*
 * Keeps three named groups of the user's key-value data in static holders, one PairData object for
 * each. Init loads a group through PairData.Load if none is held or a reload is forced, and Reset
 * drops the object so that the next Init loads again. AchievementManager reads finished tutorials
 * from UserState and writes claim levels through PlayerPairData.
 */
namespace Brindlemoor.Accounts;

/// <summary>What is kept of the user across all games of the product: the scene left last and the tutorials done.</summary>
public static class UserState
{
    private const string GROUP = "Global";
    private const string SCENE_NAME = "sceneName";

    private static PairData? mPairData;

    public static bool pIsReady => mPairData is not null;

    public static void Init(bool forceReload = false)
    {
        if (forceReload || mPairData is null)
        {
            mPairData = PairData.Load(GROUP);
        }
    }

    public static string? GetSavedScene() => mPairData?.FindByKey(SCENE_NAME)?.PairValue;

    /// <summary>
    /// Without a loaded group the call is skipped silently and the scene is not kept, so Init has
    /// to come first.
    /// </summary>
    public static void SaveScene(string sceneName) => mPairData?.SetValueAndSave(SCENE_NAME, sceneName);

    /// <summary>
    /// Asks only whether the key exists; the stored value is not compared.
    /// </summary>
    public static bool TutorialComplete(string tutorialKey) => mPairData?.KeyExists(tutorialKey) ?? false;

    /// <summary>
    /// Tutorial keys share the group with SCENE_NAME, so no tutorial may use "sceneName" as its
    /// key.
    /// </summary>
    public static void SetTutorialComplete(string tutorialKey) => mPairData?.SetValueAndSave(tutorialKey, bool.TrueString);

    public static void Reset() => mPairData = null;
}

/// <summary>The game's own group of the user.</summary>
public static class GamePairData
{
    public const string GROUP = "GameData";

    public static PairData? pPairData { get; private set; }

    public static bool pIsReady => pPairData is not null;

    public static void Init(bool forceReload = false)
    {
        if (forceReload || pPairData is null)
        {
            pPairData = PairData.Load(GROUP);
        }
    }

    public static void Reset() => pPairData = null;
}

/// <summary>The group that other players may read.</summary>
public static class PlayerPairData
{
    private const string GROUP = "SharedGameData";

    public static PairData? pPairData { get; private set; }

    public static bool pIsReady => pPairData is not null;

    public static void Init(bool forceReload = false)
    {
        if (forceReload || pPairData is null)
        {
            pPairData = PairData.Load(GROUP);
        }
    }

    public static void Reset() => pPairData = null;
}
