/*
 * Turns analytics events into single lines of text and keeps the latest in a queue. The event
 * methods pass their arguments to AddReport, which builds the line, makes room in the queue,
 * stores the line and then raises Added. The queue and the event are static, so they outlast a
 * component and are shared by all instances. An instance receives events from OnStarted, where it
 * registers, until OnDestroyed.
 */
using System.Linq;
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, object>;

namespace Veltrix.Analytics;

/// <summary>Keeps the latest analytics events of all types in memory, for developers to read.</summary>
public class RecentReports : Component, IAnalyticAgent
{
    /// <summary>
    /// A further report pushes out the oldest: number 201 removes number 1.
    /// </summary>
    private const int MAX_REPORTS = 200;

    /// <summary>Raised for each new report.</summary>
    public static event Action<string>? Added;

    /// <summary>The last reports, the oldest first.</summary>
    public static Queue<string> pReports { get; } = [];

    public string GetAgentName() => "Recent";

    public void LogApplicationEvent(EngineApplicationEvent inEventID, string name, Parameters? parameters) => AddReport(inEventID, parameters, name);

    public void LogOnBoardingEvent(EngineOnBoardingEvent inEventID, string ID, int stepIndex, Parameters? parameters) =>
        AddReport(inEventID, parameters, ID, stepIndex);

    public void LogProgressionEvent(EngineProgressionEvent inEventID, string name, Parameters? parameters) => AddReport(inEventID, parameters, name);

    public void LogEngagementEvent(
        EngineEngagementEvent inEventID,
        string ID,
        Parameters? parameters,
        ShareKind shareType,
        SocialNetwork socialNetwork,
        string senderID,
        string receiverID,
        SocialNetwork authorizationNetwork) =>
        AddReport(inEventID, parameters, ID, shareType, socialNetwork, senderID, receiverID, authorizationNetwork);

    /// <summary>
    /// The flag becomes a word or an empty text, which AddReport skips; a plain false would show up
    /// as "False".
    /// </summary>
    public void LogAdEvents(EngineMonetizationEvent inEventID, bool rewarded, AdNetwork network, string placementID, Parameters? parameters) =>
        AddReport(inEventID, parameters, rewarded ? "rewarded" : "", network, placementID);

    public void LogMonetizationEvent(
        EngineMonetizationEvent inEventID,
        CurrencyKind storeType,
        CurrencyKind currencyType,
        string transactionContext,
        float amount,
        string itemID,
        string itemType,
        string level,
        string transactionID,
        Parameters? parameters) =>
        AddReport(inEventID, parameters, currencyType, transactionContext, amount, itemID, itemType, level, transactionID);

    /// <summary>
    /// The description stands for the event here and in the next overload; the event's ID isn't
    /// shown.
    /// </summary>
    public void LogEvent(AnalyticEvent inEventID, string description) => AddReport(description, parameters: null);

    public void LogEvent(AnalyticEvent inEventID, string description, string inMessage) => AddReport(description, parameters: null, inMessage);

    public void LogEvent(AnalyticEvent inEventID, Parameters? parameters) => AddReport(inEventID, parameters);

    public void LogEvent(string inEventName, Parameters? parameters) => AddReport(inEventName, parameters);

    /// <summary>
    /// Text parameters don't fit the parameter type of AddReport, so they are joined first and
    /// passed as one value. Null or empty ones give an empty text, which is skipped.
    /// </summary>
    public void LogEvent(string inEventName, IReadOnlyDictionary<string, string>? parameters) => AddReport(inEventName, parameters: null, Join(parameters));

    public void StartSession() => AddReport("The session begins", parameters: null);

    public void EndSession() => AddReport("The session ends", parameters: null);

    public void OnUserInfoChanged() => AddReport("The player has changed", parameters: null);

    protected override void OnStarted() => AnalyticAgent.RegisterAgent(this);

    protected override void OnDestroyed() => AnalyticAgent.UnregisterAgent(this);

    /// <summary>
    /// Level 3 and Speed 1.5 become "Level 3, Speed 1.5". The invariant culture keeps the decimal
    /// point on every machine, and null pairs give an empty text.
    /// </summary>
    private static string Join<T>(IEnumerable<KeyValuePair<string, T>>? pairs) =>
        string.Join(", ", (pairs ?? []).Select(static pair => FormattableString.Invariant($"{pair.Key} {pair.Value}")));

    private static void AddReport(object report, Parameters? parameters, params ReadOnlySpan<object> values)
    {
        string text = report.ToString()!;
        foreach (object value in values)
        {
            // Null formats as an empty text, so it is skipped like "" and "None". Zero is kept:
            // TUTORIAL_STEP with the ID "Intro" and step 0 gives "TUTORIAL_STEP · Intro · 0".
            string valueText = FormattableString.Invariant($"{value}");
            text += valueText is "" or "None" ? "" : " · " + valueText;
        }
        if (parameters is { Count: > 0 })
        {
            text += " · " + Join(parameters);
        }
        // Testing for equality is enough as long as reports are added here alone, since one leaves
        // for each that enters a full queue.
        if (pReports.Count == MAX_REPORTS)
        {
            pReports.Dequeue();
        }
        pReports.Enqueue(text);
        // Raised last, so a handler that reads pReports already finds the new line there.
        Added?.Invoke(text);
    }
}
