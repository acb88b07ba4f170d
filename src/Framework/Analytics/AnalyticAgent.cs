using System.ComponentModel;
using System.Reflection;
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, object>;

namespace Veltrix.Analytics;

/// <summary>Hands what happens to every registered agent, in the order in which they came. The component, kept for the whole run, closes the session while nobody plays.</summary>
public class AnalyticAgent : VlxBehaviour
{
    private const string CURRENT_LOCATION = "CurrentLocation";

    private static readonly List<IAnalyticAgent> mAgents = [];
    private static AnalyticAgent? mInstance;

    private bool mIsAway;

    public static void RegisterAgent(IAnalyticAgent agent)
    {
        if (!mAgents.Contains(agent))
        {
            mAgents.Add(agent);
        }
    }

    /// <summary>Ends the agent's session and forgets it.</summary>
    public static void UnregisterAgent(IAnalyticAgent agent)
    {
        if (mAgents.Contains(agent))
        {
            Tell(agent, static one => one.EndSession());
            mAgents.Remove(agent);
        }
    }

    public static void StartSession() => TellAll(static agent => agent.StartSession());

    public static void EndSession() => TellAll(static agent => agent.EndSession());

    public static void OnUserInfoChanged() => TellAll(static agent => agent.OnUserInfoChanged());

    public static void LogEvent(AnalyticEvent inEventId) => TellAll(agent => agent.LogEvent(inEventId, GetDescription(inEventId)));

    public static void LogEvent(AnalyticEvent inEventId, string inMessage, string inValue)
    {
        string message = inValue.Length > 0 ? inMessage + ":" + inValue : inMessage;
        TellAll(agent => agent.LogEvent(inEventId, GetDescription(inEventId), message));
    }

    public static void LogEvent(string inEventName, Parameters? parameters) => TellAll(agent => agent.LogEvent(inEventName, parameters));

    /// <summary>Tells only the agents of a name.</summary>
    public static void LogEvent(string agentName, AnalyticEvent inEventId, IReadOnlyDictionary<string, string>? parameters) =>
        TellAll(agent => agent.LogEvent(GetDescription(inEventId), parameters), agentName);

    /// <summary>Tells only the agents of a name.</summary>
    public static void LogEvent(string agentName, AnalyticEvent inEventId, Parameters? parameters) =>
        TellAll(agent => agent.LogEvent(GetDescription(inEventId), parameters), agentName);

    public static void LogApplicationEvent(EngineApplicationEvent inEventID, string name, Parameters? parameters = null) =>
        TellAll(agent => agent.LogApplicationEvent(inEventID, name, parameters));

    public static void LogOnBoardingEvent(EngineOnBoardingEvent inEventID, string ID, int stepIndex, Parameters? parameters = null) =>
        TellAll(agent => agent.LogOnBoardingEvent(inEventID, ID, stepIndex, parameters));

    public static void LogProgressionEvent(EngineProgressionEvent inEventID, string name, Parameters? parameters = null) =>
        TellAll(agent => agent.LogProgressionEvent(inEventID, name, parameters));

    public static void LogEngagementEvent(
        EngineEngagementEvent inEventID,
        string ID,
        Parameters? parameters = null,
        ShareKind shareType = ShareKind.None,
        SocialNetwork socialNetwork = SocialNetwork.None,
        string senderID = "",
        string receiverID = "",
        SocialNetwork authorizationNetwork = SocialNetwork.None) =>
        TellAll(agent => agent.LogEngagementEvent(inEventID, ID, parameters, shareType, socialNetwork, senderID, receiverID, authorizationNetwork));

    public static void LogAdEvents(EngineMonetizationEvent inEventID, bool rewarded, AdNetwork network, string placementID, Parameters? parameters = null) =>
        TellAll(agent => agent.LogAdEvents(inEventID, rewarded, network, placementID, parameters));

    public static void LogMonetizationEvent(
        EngineMonetizationEvent inEventID,
        CurrencyKind storeType,
        CurrencyKind currencyType,
        string transactionContext,
        float amount,
        string itemID,
        string itemType,
        string level,
        string transactionID,
        Parameters? parameters = null) =>
        TellAll(agent => agent.LogMonetizationEvent(inEventID, storeType, currencyType, transactionContext, amount, itemID, itemType, level, transactionID, parameters));

    /// <summary>The description that a value of an enumeration bears, else its name.</summary>
    public static string GetDescription(Enum value)
    {
        string name = value.ToString();
        return value.GetType().GetField(name)?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? name;
    }

    protected override void OnStarted()
    {
        if (mInstance == null)
        {
            mInstance = this;
            Runtime.Current.Scenes.Keep(Owner);
        }
        else if (mInstance != this)
        {
            Destroy(Owner);
        }
    }

    protected override void OnPaused(bool paused)
    {
        if (paused)
        {
            Leave();
        }
        else if (mIsAway && mInstance == this)
        {
            mIsAway = false;
            StartSession();
            LogEvent(AnalyticEvent.APP_SESSION_RESUME, CURRENT_LOCATION, ResourceManager.pCurrentLevel);
        }
    }

    protected override void OnQuitting() => Leave();

    protected override void OnDestroyed()
    {
        if (mInstance == this)
        {
            mInstance = null;
        }
    }

    private static void TellAll(Action<IAnalyticAgent> message, string? name = null)
    {
        // An agent may come or go while the others are told.
        for (int i = 0; i < mAgents.Count; i++)
        {
            if (name is null || mAgents[i].GetAgentName() == name)
            {
                Tell(mAgents[i], message);
            }
        }
    }

    /// <summary>An agent that fails harms neither the game nor the other agents.</summary>
    private static void Tell(IAnalyticAgent agent, Action<IAnalyticAgent> message)
    {
        try
        {
            message(agent);
        }
        catch (Exception failure)
        {
            EngineLog.Exception(failure);
        }
    }

    /// <summary>Ends the session: once, though a game that closes is often paused before.</summary>
    private void Leave()
    {
        if (mIsAway || mInstance != this)
        {
            return;
        }
        mIsAway = true;
        LogEvent(AnalyticEvent.APP_SESSION_ENDED, CURRENT_LOCATION, ResourceManager.pCurrentLevel);
        EndSession();
    }
}
