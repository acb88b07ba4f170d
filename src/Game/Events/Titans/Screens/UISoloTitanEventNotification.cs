using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Tells that a titan has come.</summary>
public class UISoloTitanEventNotification : TitanScreen
{
    public const string _SoloTitanEventNotificationPath = "RS_DATA/pfuisolotitaneventnotification/PfUISoloTitanEventNotification";

    public UIWidget _TimeRemaining;
    public UIButton _BtnGoToEvent;

    /// <summary>The notice has closed, or could not be opened.</summary>
    public static event Action? OnExit;

    public static void ShowSoloTitanEventNotification() => ScreenRequest.For<UISoloTitanEventNotification>(
        _SoloTitanEventNotificationPath,
        static notice => notice.Open(),
        onGivenUp: static () => OnExit?.Invoke()).Send();

    /// <summary>The player has read that it is too late; called by the dialog's button.</summary>
    public void EventEnd() => Close();

    protected override void OnFrame()
    {
        base.OnFrame();
        if (pEvents.IsHuntOpen())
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
        else if (widget == _BtnGoToEvent && pEvents.IsHuntOpen())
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
        SetExclusive();
        ShowTitan();
    }

    private void Close()
    {
        Dismiss();
        OnExit?.Invoke();
    }
}
