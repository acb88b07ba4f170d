/*
 * Announces turns with a copy of a text template. ShowUserTurnText runs ShowTurnText to its end,
 * waits as long as the text exists and only then raises the event.
 */
using Brindlemoor.SceneParts;
using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>Announcement of a turn; it destroys itself.</summary>
    public SceneObject? _TurnTextTemplate;
    public LocaleString _UserTurnText = new("YOUR TURN");
    public LocaleString _EnemyTurnText = new("ENEMY TURN");

    /// <summary>Raised when the player's next turn has been announced.</summary>
    public event Action? OnUserTurnTextShown;

    public IEnumerator ShowTurnText(string text, float wait)
    {
        yield return Wait.Seconds(wait);
        // The screen accepts input again after the wait, even if there is no template to show.
        pState = WidgetState.INTERACTIVE;
        if (_TurnTextTemplate != null && _BattleArea != null)
        {
            Instantiate(_TurnTextTemplate, _BattleArea).GetBelow<TextElement>()!.Text = text;
        }
    }

    private IEnumerator ShowUserTurnText()
    {
        yield return ShowTurnText(_UserTurnText.GetLocalizedString(), BattleManager.pInstance!._TimeBetweenTeamAttacks);
        // The lifetime is read from the template. Without a timer the wait is 0 seconds, and the
        // event is still raised.
        DestroyAfterSeconds? timer = _TurnTextTemplate == null ? null : _TurnTextTemplate.Get<DestroyAfterSeconds>();
        yield return Wait.Seconds(timer == null ? 0f : timer._DestroyTimer);
        OnUserTurnTextShown?.Invoke();
    }
}
