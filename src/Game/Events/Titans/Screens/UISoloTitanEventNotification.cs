using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells the player that a new titan has come, and lets the player join its event.</summary>
public class UISoloTitanEventNotification : TitanScreen
{
    public const string _SoloTitanEventNotificationPath = "RS_DATA/pfuisolotitaneventnotification/PfUISoloTitanEventNotification";

    public UIWidget _TimeRemaining;
    public UIButton _BtnGoToEvent;

    /// <summary>Raised when the notification has closed or could not be opened.</summary>
    public static event Action? OnExit;

    public static void ShowSoloTitanEventNotification() => ScreenRequest.For<UISoloTitanEventNotification>(
        _SoloTitanEventNotificationPath,
        static notice => notice.Open(),
        onGivenUp: static () => OnExit?.Invoke()).Send();

    /// <summary>Called by the dialog's button after the player has read that the event has ended.</summary>
    public void EventEnd() => Close();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (pEvents.CanFightTitan())
        {
            _TimeRemaining.pText = pEvents.GetBossBattleTimeLeft() ?? "";
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            Close();
        }
        else if (widget == _BtnGoToEvent && pEvents.CanFightTitan())
        {
            StateManager.pInstance!.SetState(HubState.SOLO_TITAN);
            Close();
        }
        else if (widget == _BtnGoToEvent)
        {
            GameUtilities.DisplayGenericDB("PfUIGenericDB", pEvents._EventEndDBText.GetLocalizedString(), "", Owner, nameof(EventEnd));
        }
    }

    private void Open()
    {
        // Only now: if this screen can't be loaded, the titan is announced again on the next occasion.
        if (pEvents.ShouldTriggerNewEvent())
        {
            pEvents.SetupNewSoloTitanEvent();
        }
        if (!pEvents.CanFightTitan())
        {
            // The titan has left while this screen was loading.
            Close();
            return;
        }
        SetExclusive();
        ShowTitan();
    }

    private void Close()
    {
        Dismiss();
        OnExit?.Invoke();
    }
}
