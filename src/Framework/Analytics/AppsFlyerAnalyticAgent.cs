/*
 * Turns a small choice of game events into lines of a ReportFile: a completed tutorial,
 * progression events that carry a certain parameter, and events logged by name with text
 * parameters. The milestone methods filter first, then share LogEvent for the writing. OnStarted
 * registers the agent, and OnDestroyed withdraws it.
 */
using System.Linq;
using Parameters = System.Collections.Generic.IReadOnlyDictionary<string, object>;

namespace Veltrix.Analytics;

/// <summary>Reports only the few milestones that show which advertising brings good players.</summary>
public class AppsFlyerAnalyticAgent : Component, IAnalyticAgent
{
    /// <summary>Identifier of the program, sent with the START report.</summary>
    public string _BundleIdentifier;

    public ReportFile _File;

    public string GetAgentName() => "AppsFlyer";

    public void LogEvent(string inEventName, IReadOnlyDictionary<string, string>? parameters)
    {
        try
        {
            // The values are copied as objects because a dictionary of strings doesn't convert to
            // the type that Write takes. Null stays null.
            _File.Write(GetAgentName(), inEventName, parameters?.ToDictionary(static pair => pair.Key, static object (pair) => pair.Value));
        }
        catch (Exception failure) when (failure is ArgumentException or InvalidOperationException)
        {
            VlxDebug.LogError("There was an exception with AppsFlyer event: " + failure.Message);
        }
    }

    public void LogOnBoardingEvent(EngineOnBoardingEvent inEventID, string ID, int stepIndex, Parameters? parameters)
    {
        if (inEventID == EngineOnBoardingEvent.TUTORIAL_COMPLETE)
        {
            LogEvent(ID, parameters: null);
        }
    }

    public void LogProgressionEvent(EngineProgressionEvent inEventID, string name, Parameters? parameters)
    {
        // An event passes if its parameters contain this key; the value isn't read or written.
        // LEVEL_UP with TierStart 2 writes just the name, and with null parameters nothing.
        string requiredParameter = inEventID switch
        {
            EngineProgressionEvent.LEVEL_COMPLETE => "Level",
            EngineProgressionEvent.LEVEL_UP => "TierStart",
            _ => "",
        };
        if (requiredParameter.Length > 0 && parameters?.ContainsKey(requiredParameter) == true)
        {
            LogEvent(name, parameters: null);
        }
    }

    protected override void OnStarted()
    {
        AnalyticAgent.RegisterAgent(this);
        // Without a key START is left out, but the agent stays registered.
        if (ProductSettings.pInstance != null && ProductSettings.pInstance.GetCustomKeyValue("AppsFlyerKey") is { Length: > 0 })
        {
            _File.Write(GetAgentName(), "START", parameters: null, ("application", _BundleIdentifier));
        }
    }

    protected override void OnDestroyed() => AnalyticAgent.UnregisterAgent(this);
}
