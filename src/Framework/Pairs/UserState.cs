using System.Globalization;

namespace Veltrix.Accounts;

/// <summary>The user's data that all games of the product share: the last scene, completed tutorials, and videos seen.</summary>
public sealed class UserState : UserPairs<UserState>, IUserPairs
{
    public const string LAST_SCENE_NAME_KEY = "sceneName";

    private const string GROUP = "Global";
    private const string DONE = "1";

    static string IUserPairs.GroupName => GROUP;

    public static string? GetSavedScene() => pPairData?.FindByKey(LAST_SCENE_NAME_KEY)?.PairValue;

    public static void SaveScene(string sceneName) => pPairData?.SetValueAndSave(LAST_SCENE_NAME_KEY, sceneName);

    /// <summary>Stores a tutorial as completed; returns false if it was already, or if it can't be stored.</summary>
    public static bool AddTutorial(string tutorialName, bool updateServer = true)
    {
        if (pPairData is null || TutorialComplete(tutorialName))
        {
            return false;
        }
        if (updateServer)
        {
            pPairData.SetValueAndSave(tutorialName, DONE);
        }
        else
        {
            pPairData.SetValue(tutorialName, DONE);
        }
        return true;
    }

    /// <summary>Whether the user has completed a tutorial. An empty name counts as completed.</summary>
    public static bool TutorialComplete(string tutorialName) => tutorialName.Length == 0 || (pPairData?.KeyExists(tutorialName) ?? false);

    /// <summary>Marks a tutorial as not completed; without a name, clears the whole group.</summary>
    public static bool ResetTutorial(string? tutorialName)
    {
        if (!string.IsNullOrEmpty(tutorialName))
        {
            return pPairData?.RemoveByKey(tutorialName) ?? false;
        }
        PairDataConfig.DeleteData(GROUP);
        PairDataConfig.pInstance.Load(GROUP, PairDataEventHandler);
        return true;
    }

    /// <summary>Returns how often the user has seen a video. The device counts until the user's data is loaded.</summary>
    public static int GetNumberOfTimesMovieSeen(string movieName) =>
        pPairData?.KeyExists(movieName) ?? false ? pPairData.GetIntValue(movieName, 0) : Runtime.Current.Store.GetInt(movieName);

    public static void OnMovieSeen(string movieName)
    {
        int count = GetNumberOfTimesMovieSeen(movieName) + 1;
        if (pPairData is not null)
        {
            pPairData.SetValueAndSave(movieName, count.ToString(CultureInfo.InvariantCulture));
        }
        else
        {
            Runtime.Current.Store.SetInt(movieName, count);
        }
    }
}
