/*
 * Shows RecentReports as a numbered list that is rebuilt whenever a report is added. Clicking a
 * button sends a group of analytics events chosen by the widget's name, and the list changes when
 * RecentReports raises Added.
 */
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Lists the latest analytics events, and sends some that the game itself never sends.</summary>
public class ReportsPage : UI
{
    public UIMenu _Reports;

    protected override void OnStarted()
    {
        base.OnStarted();
        // Fills the list with reports made before the page opened, for which Added will not be
        // raised again.
        Show("");
        RecentReports.Added += Show;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The event is static and would otherwise keep calling Show on the destroyed page.
        RecentReports.Added -= Show;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // Shared by the events below that carry parameters; the values are a number and a string,
        // so both kinds get sent.
        var parameters = new Dictionary<string, object> { ["Letters"] = 7, ["Weather"] = "fog" };
        // The cases must match the names of the buttons in the scene; a click on any other widget
        // sends nothing.
        switch (widget.Name)
        {
            case "Session":
                AnalyticAgent.EndSession();
                AnalyticAgent.StartSession();
                AnalyticAgent.OnUserInfoChanged();
                break;
            case "Social":
                AnalyticAgent.LogEngagementEvent(EngineEngagementEvent.ACHIEVEMENT_STEP, "FirstChapter");
                AnalyticAgent.LogEngagementEvent(EngineEngagementEvent.SOCIAL_SHARE, "", null, ShareKind.Picture, SocialNetwork.Forest, "owl", "bear");
                AnalyticAgent.LogApplicationEvent(EngineApplicationEvent.CUTSCENE_SKIP, "Ending");
                break;
            case "Money":
                AnalyticAgent.LogMonetizationEvent(
                    EngineMonetizationEvent.IAP_ITEM_SPENT, CurrencyKind.Soft, CurrencyKind.Soft, "Acorns", 12f, "17351", "Seal", "3", "1", parameters);
                AnalyticAgent.LogAdEvents(EngineMonetizationEvent.POST_AD_ACTION, rewarded: true, AdNetwork.AdMob, "Crystal", parameters);
                break;
            case "Named":
                AnalyticAgent.LogEvent("Weather", parameters);
                AnalyticAgent.LogEvent("AppsFlyer", AnalyticEvent.GENERIC, new Dictionary<string, string> { ["Only"] = "one agent hears of this" });
                AnalyticAgent.LogEvent("Recent", AnalyticEvent.GENERIC, parameters);
                break;
        }
    }

    /// <summary>
    /// The argument is there to fit the event and isn't read, which is why OnStarted can pass an
    /// empty string.
    /// </summary>
    private void Show(string newest)
    {
        _Reports.ClearChildren();
        // Counts down while the reports are walked from last to first: with three reports, the
        // last one added stands on top as number 3 and the first one at the bottom as number 1.
        int number = RecentReports.pReports.Count;
        foreach (string report in RecentReports.pReports.Reverse())
        {
            _Reports.AddWidget(report)!.pText = $"{number--}. {report}";
        }
    }
}
