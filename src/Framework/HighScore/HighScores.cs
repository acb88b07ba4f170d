using System.Linq;
using System.Text;

namespace Veltrix.HighScore;

/// <summary>Collects what the user has reached in one game, sends it, and opens the list of the best.</summary>
public class HighScores
{
    private static readonly HighScores mInstance = new();
    private static SceneObject? mHighScoresInterface;

    private SceneObject? mMessageObject;
    private eLaunchPage mDisplayType = eLaunchPage.BUDDYSCORE;

    private HighScores()
    {
    }

    public static HighScores pInstance => mInstance;

    /// <summary>The screen with the list, once it was opened.</summary>
    public static SceneObject? pHighScoresInterface => mHighScoresInterface;

    public string ModuleName { get; private set; } = "";

    public int GameID { get; private set; }

    public bool IsMultiPlayer { get; private set; }

    public int Difficulty { get; private set; }

    public int Level { get; private set; }

    public bool Win { get; private set; }

    public bool Loss { get; private set; }

    /// <summary>The values in the order in which they came.</summary>
    public List<GameDataUserData> UserDataList { get; } = [];

    /// <summary>Chooses the game whose values follow, and drops those of the game before.</summary>
    public static void SetCurrentGameSettings(string moduleName, int gameID, bool isMultiPlayer, int difficulty, int level)
    {
        VlxDebug.Assert(level > 0, "The levels of high scores begin with 1.");
        ClearGameData();
        (mInstance.ModuleName, mInstance.GameID, mInstance.IsMultiPlayer, mInstance.Difficulty, mInstance.Level) = (moduleName, gameID, isMultiPlayer, difficulty, level);
        (mInstance.Win, mInstance.Loss) = (false, false);
    }

    /// <summary>A tie counts as both won and lost.</summary>
    public static void SetGameState(eGameState state)
    {
        mInstance.Win |= state is eGameState.EWIN or eGameState.ETIE;
        mInstance.Loss |= state is eGameState.ELOSS or eGameState.ETIE;
    }

    /// <summary>Adds a value, or replaces the one of that name.</summary>
    public static void AddGameData(string inDataName, string inDataValue)
    {
        if (GetGameData(inDataName) is { } known)
        {
            known.Item = inDataValue;
        }
        else
        {
            mInstance.UserDataList.Add(new GameDataUserData { Name = inDataName, Item = inDataValue });
        }
    }

    public static GameDataUserData? GetGameData(int index)
    {
        if (index < 0)
        {
            EngineLog.Error("Array Out of Range");
        }
        return mInstance.UserDataList.ElementAtOrDefault(index);
    }

    public static GameDataUserData? GetGameData(string name) => mInstance.UserDataList.Find(value => value.Name == name);

    public static void ClearGameData() => mInstance.UserDataList.Clear();

    /// <summary>The values as the service takes them. Names and values are the game's own words and numbers, which need no escaping.</summary>
    public static string GetXMLString()
    {
        var text = new StringBuilder("<data>\n");
        mInstance.UserDataList.ForEach(value => text.Append("<" + value.Name + ">" + value.Item + "</" + value.Name + ">"));
        return text.Append("\n</data>").ToString();
    }

    /// <summary>Sends the values, once.</summary>
    public static void SendGameData()
    {
        if (mInstance.Send(null))
        {
            ClearGameData();
        }
    }

    /// <summary>The sending of the values, for who keeps the call until it is answered.</summary>
    public static ServiceRequest TakeReport()
    {
        ServiceRequest report = HighScoreService.NewGameData(
            UserInfo.pInstance?.UserID ?? "", mInstance.GameID, mInstance.IsMultiPlayer, mInstance.Difficulty, mInstance.Level, GetXMLString(), mInstance.Win, mInstance.Loss);
        ClearGameData();
        return report;
    }

    /// <summary>Sends the values and shows the list of the best. The object is told when the player closes it.</summary>
    public static void LaunchHighScoresMenu(eLaunchPage dispType, SceneObject? messageObject)
    {
        if (mInstance.Send(static (_, serviceEvent, _, _, _) => OnSent(serviceEvent)))
        {
            mInstance.mMessageObject = messageObject;
            mInstance.mDisplayType = dispType;
            LaunchInterface();
        }
    }

    public static void LaunchInterface()
    {
        if (ResourceManager.LoadAssetFromResources("PfUiHighScores", typeof(SceneObject)) is SceneObject template)
        {
            mHighScoresInterface = Instantiate(template);
            mHighScoresInterface.SendBelow("LaunchInterface", mInstance.mDisplayType, needsReceiver: true);
        }
    }

    /// <summary>Has no effect: the screen fits itself to the display.</summary>
    public static void SetUIDimension(int width, int height)
    {
    }

    /// <summary>Has no effect, like <see cref="SetUIDimension"/>.</summary>
    public static void SetUIPosition(int x, int y)
    {
    }

    public static eLaunchPage GetDisplayLaunchPage() => mInstance.mDisplayType;

    /// <summary>The screen closes.</summary>
    internal static void OnInterfaceClosed()
    {
        if (mInstance.mMessageObject != null)
        {
            mInstance.mMessageObject.Send("OnHighScoresClosed");
        }
        mInstance.mMessageObject = null;
    }

    /// <summary>The screen may have read its list before the score was in it.</summary>
    private static void OnSent(ServiceEvent serviceEvent)
    {
        if (serviceEvent == ServiceEvent.COMPLETE && mHighScoresInterface != null)
        {
            mHighScoresInterface.SendBelow("OnScoreSent");
        }
    }

    /// <summary>False when there is no user whose scores these could be.</summary>
    private bool Send(ServiceEventHandler? callback)
    {
        if (UserInfo.pInstance is not { UserID.Length: > 0 } user)
        {
            EngineLog.Error("UserID is null");
            return false;
        }
        if (UserDataList.Count > 0)
        {
            HighScoreService.SetGameData(user.UserID, GameID, IsMultiPlayer, Difficulty, Level, GetXMLString(), Win, Loss, callback, null);
        }
        return true;
    }
}

/// <summary>One value that a game has brought.</summary>
public class GameDataUserData
{
    public string Name = "";
    public string Item = "";
}

public enum eGameState
{
    EWIN,
    ELOSS,
    ETIE,
}

/// <summary>With which list the screen opens.</summary>
public enum eLaunchPage
{
    PAYOUT,
    HIGHSCORE,
    BUDDYSCORE,
    CLANSCORE,
    FBBUDDYSCORE,
}

public enum HighScoresDifficulty
{
    UNKNOWN,
    EASY,
    MEDIUM,
    HARD,
    ARCADE,
    WEAPONS,
}
