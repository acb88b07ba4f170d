using System.Globalization;

namespace Veltrix.Accounts;

/// <summary>What is kept of the user across all games of the product: the scene left last, the tutorials done, the films seen.</summary>
public sealed class UserState : UserPairs<UserState>, IUserPairs
{
    public const string LAST_SCENE_NAME_KEY = "sceneName";

    private const string GROUP = "Global";
    private const string DONE = "1";

    static string IUserPairs.GroupName => GROUP;

    public static string? GetSavedScene() => pPairData?.FindByKey(LAST_SCENE_NAME_KEY)?.PairValue;

    public static void SaveScene(string sceneName) => pPairData?.SetValueAndSave(LAST_SCENE_NAME_KEY, sceneName);

    /// <summary>Notes a tutorial as done; false when it was already, or can't be noted.</summary>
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

    /// <summary>Whether the user has done a tutorial. One without a name is none, so nobody has to do it.</summary>
    public static bool TutorialComplete(string tutorialName) => tutorialName.Length == 0 || (pPairData?.KeyExists(tutorialName) ?? false);

    /// <summary>Forgets that a tutorial was done; without a name, everything in the group.</summary>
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

    /// <summary>Counted on the device as long as the user's group isn't there.</summary>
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
