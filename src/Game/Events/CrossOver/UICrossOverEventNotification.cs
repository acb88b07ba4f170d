/*
 * Opens a notice about the week's challenges and reports through a static event when the player is
 * done with it. ShowNotification requests the screen, and Open then makes it exclusive and shows
 * the picture that fits the kind of week. Both buttons dismiss the notice and raise OnExit, which
 * is also raised if the screen can't be loaded, so a caller waiting for it can go on.
 */
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Notifies the player that a new week of challenges has begun.</summary>
public class UICrossOverEventNotification : UI
{
    private const string PATH = "RS_DATA/pfuicrossovereventnotification/PfUICrossOverEventNotification";

    public UIButton _BtnToEvent;
    public UIWidget _NormalRewardWidget;
    public UIWidget _SiteRewardWidget;

    /// <summary>Raised when the notification has closed or could not be opened.</summary>
    public static event Action? OnExit;

    public static void ShowNotification() =>
        ScreenRequest.For<UICrossOverEventNotification>(PATH, static notice => notice.Open(), onGivenUp: static () => OnExit?.Invoke()).Send();

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        // Clicks on other widgets must not reach the code below, which would close the notice.
        if (widget != _BackButton && widget != _BtnToEvent)
        {
            return;
        }
        Dismiss();
        if (widget == _BtnToEvent && CrossOverEventManager.pInstance != null)
        {
            CrossOverEventManager.pInstance.OnClickCrossOverEvent();
        }
        OnExit?.Invoke();
    }

    private void Open()
    {
        SetExclusive();
        // Without a manager the normal reward is shown.
        bool isRewardWeek = CrossOverEventManager.pInstance != null && CrossOverEventManager.pInstance.IsWumbleRewardWeek();
        _SiteRewardWidget.pVisible = isRewardWeek;
        _NormalRewardWidget.pVisible = !isRewardWeek;
    }
}
