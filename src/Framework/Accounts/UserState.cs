namespace Veltrix.Accounts;

/// <summary>What is kept of the user across all games of the product: the scene left last and the tutorials done.</summary>
public static class UserState
{
    private const string SCENE_NAME = "sceneName";

    private static readonly PairGroup Group = new("Global");

    public static bool pIsReady => Group.pData is not null;

    public static void Init(bool forceReload = false) => Group.Load(forceReload);

    public static string? GetSavedScene() => Group.pData?.FindByKey(SCENE_NAME)?.PairValue;

    public static void SaveScene(string sceneName) => Group.pData?.SetValueAndSave(SCENE_NAME, sceneName);

    /// <summary>Whether the user has done a tutorial. One without a key is none, so nobody has to do it.</summary>
    public static bool TutorialComplete(string tutorialKey) => tutorialKey.Length == 0 || (Group.pData?.KeyExists(tutorialKey) ?? false);

    public static void SetTutorialComplete(string tutorialKey) => Group.pData?.SetValueAndSave(tutorialKey, bool.TrueString);

    public static void Reset() => Group.Forget();
}

/// <summary>The game's own group of the user.</summary>
public static class GamePairData
{
    private static readonly PairGroup Group = new("GameData");

    public static PairData? pPairData => Group.pData;

    public static bool pIsReady => pPairData is not null;

    public static void Init(bool forceReload = false) => Group.Load(forceReload);

    public static void Reset() => Group.Forget();
}

/// <summary>The group that other players may read.</summary>
public static class PlayerPairData
{
    private static readonly PairGroup Group = new("SharedGameData");

    public static PairData? pPairData => Group.pData;

    public static bool pIsReady => pPairData is not null;

    public static void Init(bool forceReload = false) => Group.Load(forceReload);

    public static void Reset() => Group.Forget();
}

/// <summary>A group that is loaded once for each user.</summary>
internal sealed class PairGroup(string name)
{
    public PairData? pData { get; private set; }

    public void Load(bool forceReload)
    {
        if (forceReload || pData is null)
        {
            pData = PairData.Load(name);
        }
    }

    public void Forget() => pData = null;
}
