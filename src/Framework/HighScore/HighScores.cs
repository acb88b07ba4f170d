using System.Linq;
using System.Text;

namespace Veltrix.HighScore;

/// <summary>Collects the user's results in a game, sends them, and opens the high score screen.</summary>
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

    /// <summary>The high score screen; null until it was opened once.</summary>
    public static SceneObject? pHighScoresInterface => mHighScoresInterface;

    public string ModuleName { get; private set; } = "";

    public int GameID { get; private set; }

    public bool IsMultiPlayer { get; private set; }

    public int Difficulty { get; private set; }

    public int Level { get; private set; }

    public bool Win { get; private set; }

    public bool Loss { get; private set; }

    /// <summary>The values in the order in which they were added.</summary>
    public List<GameDataUserData> UserDataList { get; } = [];

    /// <summary>Sets the game to which the following values belong, and clears the values of the previous one.</summary>
    public static void SetCurrentGameSettings(string moduleName, int gameID, bool isMultiPlayer, int difficulty, int level)
    {
        VlxDebug.Assert(level > 0, "The levels of high scores begin with 1.");
        ClearGameData();
        (mInstance.ModuleName, mInstance.GameID, mInstance.IsMultiPlayer, mInstance.Difficulty, mInstance.Level) =
            (moduleName, gameID, isMultiPlayer, difficulty, level);
        (mInstance.Win, mInstance.Loss) = (false, false);
    }

    /// <summary>Sets whether the game was won or lost; a tie counts as both.</summary>
    public static void SetGameState(eGameState state)
    {
        mInstance.Win |= state is eGameState.EWIN or eGameState.ETIE;
        mInstance.Loss |= state is eGameState.ELOSS or eGameState.ETIE;
    }

    /// <summary>Adds a value, or replaces the value with the same name.</summary>
    public static void AddGameData(string inDataName, string inDataValue)
    {
        if (GetGameData(inDataName) is { } existing)
        {
            existing.Item = inDataValue;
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

    /// <summary>Returns the values as XML for the web service. Names and values are the game's own words and numbers, which need no escaping.</summary>
    public static string GetXMLString()
    {
        var text = new StringBuilder("<data>\n");
        mInstance.UserDataList.ForEach(value => text.Append("<" + value.Name + ">" + value.Item + "</" + value.Name + ">"));
        return text.Append("\n</data>").ToString();
    }

    /// <summary>Sends the values and clears them.</summary>
    public static void SendGameData()
    {
        if (mInstance.Send(null))
        {
            ClearGameData();
        }
    }

    /// <summary>Creates the request that sends the values, for callers that store it until the server has responded, and clears the values.</summary>
    public static ServiceRequest CreateScoreRequest()
    {
        ServiceRequest request = HighScoreService.NewGameDataRequest(
            UserInfo.pInstance?.UserID ?? "",
            mInstance.GameID,
            mInstance.IsMultiPlayer,
            mInstance.Difficulty,
            mInstance.Level,
            GetXMLString(),
            mInstance.Win,
            mInstance.Loss);
        ClearGameData();
        return request;
    }

    /// <summary>Sends the values and opens the high score screen. The object receives "OnHighScoresClosed" when the player closes it.</summary>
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

    /// <summary>Called when the high score screen closes.</summary>
    internal static void OnInterfaceClosed()
    {
        if (mInstance.mMessageObject != null)
        {
            mInstance.mMessageObject.Send("OnHighScoresClosed");
        }
        mInstance.mMessageObject = null;
    }

    /// <summary>Tells the screen to reload its list, which it may have loaded before the score was saved.</summary>
    private static void OnSent(ServiceEvent serviceEvent)
    {
        if (serviceEvent == ServiceEvent.COMPLETE && mHighScoresInterface != null)
        {
            mHighScoresInterface.SendBelow("OnScoreSent");
        }
    }

    /// <summary>Sends the values, if there are any. Returns false if no user is logged in.</summary>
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

/// <summary>A named value from a game.</summary>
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

/// <summary>The list with which the high score screen opens.</summary>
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
