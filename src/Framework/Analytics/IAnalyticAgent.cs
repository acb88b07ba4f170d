/*
 * Defines the calls through which game events reach an analytics service. Apart from GetAgentName,
 * the methods have empty bodies, so an event that an agent doesn't implement is silently ignored.
 * An implementation must be public and match the signature exactly; otherwise the empty body still
 * runs when the agent is called through this interface.
 */
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, object>;

namespace Veltrix.Analytics;

/// <summary>Receives the game's analytics events for one service. An agent implements only the events that its service needs.</summary>
public interface IAnalyticAgent
{
    /// <summary>The name by which events can be sent to this agent alone.</summary>
    string GetAgentName();

    void LogApplicationEvent(EngineApplicationEvent inEventID, string name, Parameters? parameters)
    {
    }

    void LogOnBoardingEvent(EngineOnBoardingEvent inEventID, string ID, int stepIndex, Parameters? parameters)
    {
    }

    void LogProgressionEvent(EngineProgressionEvent inEventID, string name, Parameters? parameters)
    {
    }

    void LogEngagementEvent(
        EngineEngagementEvent inEventID,
        string ID,
        Parameters? parameters,
        ShareKind shareType,
        SocialNetwork socialNetwork,
        string senderID,
        string receiverID,
        SocialNetwork authorizationNetwork)
    {
    }

    /// <summary>
    /// Ad events share their enum with LogMonetizationEvent, so an agent may have to sort out the
    /// values that belong here.
    /// </summary>
    void LogAdEvents(EngineMonetizationEvent inEventID, bool rewarded, AdNetwork network, string placementID, Parameters? parameters)
    {
    }

    void LogMonetizationEvent(
        EngineMonetizationEvent inEventID,
        CurrencyKind storeType,
        CurrencyKind currencyType,
        string transactionContext,
        float amount,
        string itemID,
        string itemType,
        string level,
        string transactionID,
        Parameters? parameters)
    {
    }

    void LogEvent(AnalyticEvent inEventID, string description)
    {
    }

    void LogEvent(AnalyticEvent inEventID, string description, string inMessage)
    {
    }

    void LogEvent(AnalyticEvent inEventID, Parameters? parameters)
    {
    }

    void LogEvent(string inEventName, Parameters? parameters)
    {
    }

    /// <summary>
    /// Separate from the overload with object values: an agent that implements one of them ignores
    /// calls to the other. A bare null argument fits both, so callers through the interface must
    /// give its type.
    /// </summary>
    void LogEvent(string inEventName, IReadOnlyDictionary<string, string>? parameters)
    {
    }

    void StartSession()
    {
    }

    void EndSession()
    {
    }

    void OnUserInfoChanged()
    {
    }
}
