using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>The event's screen: the titan, the party against it, the ladder of rewards and the list of scores.</summary>
public partial class UISoloTitanEventSummary : UI
{
    public enum SummaryTab
    {
        NONE,
        MAIN,
        INVENTORY,
        LADDER,
        LEADER_BOARDS,
    }

    public void SetContent(SummaryTab tab)
    {
    }
}
