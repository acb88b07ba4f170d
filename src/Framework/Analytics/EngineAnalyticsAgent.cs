/*
 * Translates typed game events into named reports with labelled values and hands them to a
 * ReportFile. The public methods choose which arguments matter for an event, and most of them go
 * through the WriteReport overload for enum values, which takes the report's name from the enum
 * member. Arguments that don't apply are passed as null, because ReportFile.Write leaves out null
 * and empty values. The agent receives events between OnStarted, which registers it, and
 * OnDestroyed.
 */
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, object>;

namespace Veltrix.Analytics;

/// <summary>Reports the standard events, and custom events that have parameters.</summary>
public class EngineAnalyticsAgent : Component, IAnalyticAgent
{
    public ReportFile _File;

    public string GetAgentName() => "Movara";

    public void LogEvent(string inEventName, Parameters? parameters)
    {
        // An event without parameters is dropped here, whether they are null or an empty
        // dictionary.
        if (parameters is { Count: > 0 })
        {
            WriteReport(inEventName, parameters);
        }
    }

    public void LogApplicationEvent(EngineApplicationEvent inEventID, string name, Parameters? parameters) =>
        WriteReport(inEventID, parameters, ("name", name));

    /// <summary>
    /// The step index counts for TUTORIAL_STEP alone. That event with index 3 gets "step":3; for
    /// another event the value is null, so the field is missing instead of holding a misleading
    /// number.
    /// </summary>
    public void LogOnBoardingEvent(EngineOnBoardingEvent inEventID, string ID, int stepIndex, Parameters? parameters) =>
        WriteReport(inEventID, parameters, ("id", ID), ("step", inEventID == EngineOnBoardingEvent.TUTORIAL_STEP ? stepIndex : null));

    public void LogProgressionEvent(EngineProgressionEvent inEventID, string name, Parameters? parameters) =>
        WriteReport(inEventID, parameters, ("name", inEventID == EngineProgressionEvent.GAME_START ? null : name));

    public void LogEngagementEvent(
        EngineEngagementEvent inEventID,
        string ID,
        Parameters? parameters,
        ShareKind shareType,
        SocialNetwork socialNetwork,
        string senderID,
        string receiverID,
        SocialNetwork authorizationNetwork)
    {
        // Events without a case are ignored, so a new enum member needs one here before it is
        // reported.
        switch (inEventID)
        {
            case EngineEngagementEvent.PUSH_NOTIFICATION_ENABLE or EngineEngagementEvent.CHAT_MESSAGE_SENT:
                WriteReport(inEventID, parameters);
                break;
            case EngineEngagementEvent.PUSH_NOTIFICATION_CLICK or EngineEngagementEvent.ACHIEVEMENT_UNLOCKED:
                WriteReport(inEventID, parameters, ("id", ID));
                break;
            case EngineEngagementEvent.USER_SIGNUP:
                WriteReport(inEventID, parameters, ("network", authorizationNetwork));
                break;
            case EngineEngagementEvent.SOCIAL_SHARE or EngineEngagementEvent.SOCIAL_ACCEPT:
                // Sharing and accepting get the same report name, so the file doesn't tell them
                // apart. Being a string, the name goes straight to the second WriteReport
                // overload.
                WriteReport(
                    "SOCIAL_SHARE_ACCEPT", parameters, ("share", shareType), ("network", socialNetwork), ("sender", senderID), ("receiver", receiverID));
                break;
        }
    }

    public void LogAdEvents(EngineMonetizationEvent inEventID, bool rewarded, AdNetwork network, string placementID, Parameters? parameters)
    {
        // This depends on the numeric order of the enum: members below AD_OFFER are dropped, so
        // moving one across that border changes what is reported.
        if (inEventID >= EngineMonetizationEvent.AD_OFFER)
        {
            WriteReport(inEventID, parameters, ("rewarded", rewarded), ("network", network), ("placement", placementID));
        }
    }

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
        Parameters? parameters)
    {
        switch (inEventID)
        {
            // The store type is written for this event alone; the purchase events below write the
            // currency type instead.
            case EngineMonetizationEvent.STORE_OPENED:
                WriteReport(inEventID, parameters, ("store", storeType));
                break;
            case EngineMonetizationEvent.IAP_ITEM_ACQUIRED or EngineMonetizationEvent.IAP_ITEM_SPENT:
                WriteReport(
                    inEventID,
                    parameters,
                    ("currency", currencyType),
                    ("context", transactionContext),
                    ("amount", amount),
                    ("item", itemID),
                    ("kind", itemType),
                    ("level", level),
                    ("transaction", transactionID));
                break;
        }
    }

    protected override void OnStarted() => AnalyticAgent.RegisterAgent(this);

    protected override void OnDestroyed() => AnalyticAgent.UnregisterAgent(this);

    private void WriteReport(Enum report, Parameters? parameters, params ReadOnlySpan<(string Name, object? Value)> values)
    {
        // A number without a member would give digits as the report's name, so it is dropped. This
        // also stops numbers beyond the last member that pass the comparison in LogAdEvents.
        if (Enum.IsDefined(report.GetType(), report))
        {
            WriteReport(report.ToString(), parameters, values);
        }
    }

    private void WriteReport(string report, Parameters? parameters, params ReadOnlySpan<(string Name, object? Value)> values) =>
        _File.Write(GetAgentName(), report, parameters, values);
}
