/*
 * Passes calls of the static methods on through CallAgents, which can filter by agent name, and
 * CallAgent, which contains exceptions. The agent list is static, so registration and logging work
 * without a component in the scene. The component adds the session handling: the first one started
 * becomes mInstance and ends or restarts the session on pause, resume and quit. mHasEndedSession
 * keeps these ends and restarts paired.
 */
using System.ComponentModel;
using System.Reflection;
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, object>;

namespace Veltrix.Analytics;

/// <summary>
/// Forwards analytics events to all registered agents, in the order of their registration. The component is kept across scenes and
/// ends the session while the game is paused.
/// </summary>
public class AnalyticAgent : VlxBehaviour
{
    private const string CURRENT_LOCATION = "CurrentLocation";

    private static readonly List<IAnalyticAgent> mAgents = [];
    /// <summary>
    /// The one component that may end or restart the session by itself; later copies destroy
    /// themselves in OnStarted.
    /// </summary>
    private static AnalyticAgent? mInstance;

    /// <summary>
    /// True from the end of a session by pause or quit until the resume that starts a new one.
    /// </summary>
    private bool mHasEndedSession;

    public static void RegisterAgent(IAnalyticAgent agent)
    {
        // A second registration would deliver each event twice to the same agent.
        if (!mAgents.Contains(agent))
        {
            mAgents.Add(agent);
        }
    }

    /// <summary>Ends the agent's session and unregisters it.</summary>
    public static void UnregisterAgent(IAnalyticAgent agent)
    {
        if (mAgents.Contains(agent))
        {
            // Called through CallAgent, so an agent that throws here is still removed afterwards.
            CallAgent(agent, static registeredAgent => registeredAgent.EndSession());
            mAgents.Remove(agent);
        }
    }

    public static void StartSession() => CallAgents(static agent => agent.StartSession());

    public static void EndSession() => CallAgents(static agent => agent.EndSession());

    public static void OnUserInfoChanged() => CallAgents(static agent => agent.OnUserInfoChanged());

    public static void LogEvent(AnalyticEvent inEventId) => CallAgents(agent => agent.LogEvent(inEventId, GetDescription(inEventId)));

    public static void LogEvent(AnalyticEvent inEventId, string inMessage, string inValue)
    {
        // "CurrentLocation" and "Town" become "CurrentLocation:Town"; with an empty value the
        // colon is left out too.
        string message = inValue.Length > 0 ? inMessage + ":" + inValue : inMessage;
        CallAgents(agent => agent.LogEvent(inEventId, GetDescription(inEventId), message));
    }

    public static void LogEvent(string inEventName, Parameters? parameters) => CallAgents(agent => agent.LogEvent(inEventName, parameters));

    /// <summary>Sends an event only to agents with the given name.</summary>
    public static void LogEvent(string agentName, AnalyticEvent inEventId, IReadOnlyDictionary<string, string>? parameters) =>
        CallAgents(agent => agent.LogEvent(GetDescription(inEventId), parameters), agentName);

    /// <summary>Sends an event only to agents with the given name.</summary>
    public static void LogEvent(string agentName, AnalyticEvent inEventId, Parameters? parameters) =>
        CallAgents(agent => agent.LogEvent(GetDescription(inEventId), parameters), agentName);

    public static void LogApplicationEvent(EngineApplicationEvent inEventID, string name, Parameters? parameters = null) =>
        CallAgents(agent => agent.LogApplicationEvent(inEventID, name, parameters));

    public static void LogOnBoardingEvent(EngineOnBoardingEvent inEventID, string ID, int stepIndex, Parameters? parameters = null) =>
        CallAgents(agent => agent.LogOnBoardingEvent(inEventID, ID, stepIndex, parameters));

    public static void LogProgressionEvent(EngineProgressionEvent inEventID, string name, Parameters? parameters = null) =>
        CallAgents(agent => agent.LogProgressionEvent(inEventID, name, parameters));

    public static void LogEngagementEvent(
        EngineEngagementEvent inEventID,
        string ID,
        Parameters? parameters = null,
        ShareKind shareType = ShareKind.None,
        SocialNetwork socialNetwork = SocialNetwork.None,
        string senderID = "",
        string receiverID = "",
        SocialNetwork authorizationNetwork = SocialNetwork.None) =>
        CallAgents(agent => agent.LogEngagementEvent(inEventID, ID, parameters, shareType, socialNetwork, senderID, receiverID, authorizationNetwork));

    public static void LogAdEvents(EngineMonetizationEvent inEventID, bool rewarded, AdNetwork network, string placementID, Parameters? parameters = null) =>
        CallAgents(agent => agent.LogAdEvents(inEventID, rewarded, network, placementID, parameters));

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
        CallAgents(agent =>
            agent.LogMonetizationEvent(inEventID, storeType, currencyType, transactionContext, amount, itemID, itemType, level, transactionID, parameters));

    /// <summary>Returns the description attribute of an enum value, or its name if it has none.</summary>
    public static string GetDescription(Enum value)
    {
        // APP_SESSION_ENDED gives "App_SessionEnded"; GENERIC has no attribute and gives
        // "GENERIC". A number without a member, such as 5, has no field and gives "5".
        string name = value.ToString();
        return value.GetType().GetField(name)?.GetCustomAttribute<DescriptionAttribute>()?.Description ?? name;
    }

    protected override void OnStarted()
    {
        if (mInstance == null)
        {
            mInstance = this;
            Runtime.Current.Scenes.KeepOnSceneChange(Owner);
        }
        else if (mInstance != this)
        {
            // The copy's OnDestroyed leaves mInstance alone, because that still refers to the
            // first component.
            Destroy(Owner);
        }
    }

    protected override void OnPaused(bool paused)
    {
        if (paused)
        {
            EndSessionOnce();
        }
        else if (mHasEndedSession && mInstance == this)
        {
            // Reached only if a pause ended the session before, so an unpause without one starts
            // nothing.
            mHasEndedSession = false;
            // Started before the resume event is logged, so that the event falls into the new
            // session.
            StartSession();
            LogEvent(AnalyticEvent.APP_SESSION_RESUME, CURRENT_LOCATION, ResourceManager.pCurrentLevel);
        }
    }

    protected override void OnQuitting() => EndSessionOnce();

    protected override void OnDestroyed()
    {
        if (mInstance == this)
        {
            // Lets a component started later take over. The registered agents stay in the static
            // list.
            mInstance = null;
        }
    }

    private static void CallAgents(Action<IAnalyticAgent> message, string? name = null)
    {
        // An agent may be added or removed while the others are called.
        for (int i = 0; i < mAgents.Count; i++)
        {
            // A null name addresses all agents. Otherwise the match is exact, including case, and
            // agents that share the name are all called; if none matches, nothing is sent.
            if (name is null || mAgents[i].GetAgentName() == name)
            {
                CallAgent(mAgents[i], message);
            }
        }
    }

    /// <summary>Calls one agent. Its exceptions are logged, so that they affect neither the game nor the other agents.</summary>
    private static void CallAgent(IAnalyticAgent agent, Action<IAnalyticAgent> message)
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

    /// <summary>Ends the session, but only once: the game is often paused before it quits.</summary>
    private void EndSessionOnce()
    {
        if (mHasEndedSession || mInstance != this)
        {
            return;
        }
        // On pause and then quit, the pause sets the flag and the quit returns above. On pause,
        // resume and quit, the resume clears it, so the quit ends the second session.
        mHasEndedSession = true;
        // Logged while the session is still open; after EndSession the event would come too late
        // for it.
        LogEvent(AnalyticEvent.APP_SESSION_ENDED, CURRENT_LOCATION, ResourceManager.pCurrentLevel);
        EndSession();
    }
}
