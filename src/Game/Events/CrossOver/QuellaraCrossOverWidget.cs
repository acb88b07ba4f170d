/*
 * Keeps a hub widget in step with the challenge calendar. The manager's weekly timer drives it:
 * the widget subscribes when it starts, unsubscribes when it is destroyed, and on each tick picks
 * icon and title again before writing the countdown. Without a manager it shows the disabled icon,
 * the coming-soon title and no countdown.
 */
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Hub widget for the challenges, with a countdown to the end of their week.</summary>
public class QuellaraCrossOverWidget : UIWidget
{
    public UIWidget? _TitleText;
    public Sprite? _CrossOverEventChallengeIcon;
    public Sprite? _EventChallengeIcon;
    public Sprite? _DisabledEventIcon;
    public LocaleString _EventTitleText = new("Challenges");
    public LocaleString _ComingSoonText = new("Coming Soon");

    private static CrossOverEventManager? pManager => CrossOverEventManager.pInstance;

    public void SetUpIcon()
    {
        bool isActive = pManager != null && pManager.IsEventActive();
        pSprite = !isActive ? _DisabledEventIcon : pManager!.IsWumbleRewardWeek() ? _CrossOverEventChallengeIcon : _EventChallengeIcon;
        SetText(_TitleText, (isActive ? _EventTitleText : _ComingSoonText).GetLocalizedString());
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (pManager != null)
        {
            pManager.OnWeeklyTimer += OnTick;
        }
        SetUpIcon();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (pManager != null)
        {
            pManager.OnWeeklyTimer -= OnTick;
        }
    }

    private void OnTick(double seconds)
    {
        // Repeated on each tick because the first week or a reward week can begin while the widget
        // is on screen.
        SetUpIcon();
        // The manager sends -1 once the last challenge is over, which leaves the text empty.
        pText = seconds > 0 ? GameUtilities.GetTimerString(seconds, true, true, true) : "";
    }
}
