/*
 * Matches a time by hour and minute only, so the default of 1:00 matches from 01:00:00 to 01:00:59
 * on any date.
 */
namespace Brindlemoor.SceneParts;

/// <summary>A time of the day.</summary>
public class TriggerAt
{
    public int _Hour = 1;
    public int _Min;

    public bool IsTriggered(DateTime now)
    {
        bool isTriggered = IsAt(now);
        if (isTriggered)
        {
            VlxDebug.Log("IsTriggered true at : " + now, 200);
        }
        return isTriggered;
    }

    public bool IsAt(DateTime time) => time.Hour == _Hour && time.Minute == _Min;
}
