namespace Brindlemoor.Events;

/// <summary>The week's challenges, one for each day.</summary>
public partial class CrossOverEventManager : Singleton<CrossOverEventManager>
{
    public ActiveDailyMissionTasks? pActiveMissions { get; set; }

    /// <summary>Opens the challenges.</summary>
    public void OnClickCrossOverEvent()
    {
    }
}
