/*
 * Shows short text messages that fade out, and plays the end of a game. A message is animated
 * wholly by tweens, which ShowTextMessage restarts for each new text. The end runs in steps:
 * ShowGameOver shrinks the banner, EndScaleTo starts mGameOverTimer, and TickGameOver, called from
 * OnFrame, counts it down, hides the display and sends "OnGameOver".
 */
using Veltrix.Sounds;
using Veltrix.Tweening;

namespace Veltrix.Ui;

public partial class UIGameHUD
{
    /// <summary>Distance by which a message moves while it fades.</summary>
    public Vector2 _MessageMoveVector;

    /// <summary>Seconds before a message starts to fade and move.</summary>
    public float _MessageFadeStartTime = 5f;

    public float _MessageFadeTime = 2f;
    public Color _TextMessageColor = Color.White;
    public float _GameOverScaleTime = 1f;

    /// <summary>Seconds between the end of the banner's animation and the end of the game.</summary>
    public float _GameOverDelayTime = 2f;

    public AudioClip? _GameOverSound;

    /// <summary>
    /// Seconds left until "OnGameOver" is sent; 0 or less means that no end is pending.
    /// </summary>
    private float mGameOverTimer;

    /// <summary>
    /// The colour applies from the next message on. Its alpha is ignored, since each message starts
    /// opaque and fades to 0.
    /// </summary>
    public virtual void SetTextMessageColor(Color color) => _TextMessageColor = color;

    public virtual void SetTextMessagePosition(float x, float y)
    {
        if (_HUDItems._MessageText != null)
        {
            // A movement still running would overwrite the new position in its next step.
            Tween.Stop(_HUDItems._MessageText.Owner);
            _HUDItems._MessageText.pLocalPosition = new Vector3(x, y, 1f);
        }
    }

    /// <summary>Shows a message, which fades and moves away after a while.</summary>
    public virtual void ShowTextMessage(string text)
    {
        UIWidget? message = _HUDItems._MessageText;
        if (message == null)
        {
            return;
        }
        // The movement runs on the widget and the fade on its text object, so both must be stopped
        // before a new message can start cleanly.
        Tween.Stop(message.Owner);
        Tween.Stop(message._Text!.Owner);
        message.pVisible = true;
        message.pText = text;
        Color opaqueColor = _TextMessageColor.WithAlpha(1f);
        message.pTextColor = opaqueColor;
        // Fade and movement share these settings and so run in step: with the defaults they start
        // after 5 seconds and end after 7.
        var fade = new TweenParam(_MessageFadeTime) { _Delay = _MessageFadeStartTime };
        Tween.ColorTo(message._Text.Owner, opaqueColor, opaqueColor.WithAlpha(0f), fade);
        if (_MessageMoveVector != Vector2.Zero)
        {
            var startPosition = new Vector2(message.pLocalPosition.X, message.pLocalPosition.Y);
            Tween.MoveLocalTo(message.Owner, startPosition, startPosition + _MessageMoveVector, fade);
        }
    }

    public void ShowGameOver()
    {
        // The buttons are hidden even if there is no banner to show.
        SetVisible(_BackButton, false);
        SetVisible(_HUDItems._HelpBtn, false);
        SetVisible(_HUDItems._FireBtn, false);
        if (_HUDItems._GameOver == null)
        {
            return;
        }
        SetVisible(_HUDItems._GameOver, true);
        Vector3 scale = _HUDItems._GameOver.pLocalScale;
        Tween.ScaleTo(_HUDItems._GameOver.Owner, new Vector2(scale.X, scale.Y), Vector2.Zero, new TweenParam(_GameOverScaleTime));
        if (_GameOverSound != null)
        {
            SoundChannel.Play(_GameOverSound, inForce: true);
        }
    }

    /// <summary>Called when the banner has shrunk; the game ends after a delay.</summary>
    public void EndScaleTo(UIWidget widget) => mGameOverTimer = _GameOverDelayTime;

    private void TickGameOver(float seconds)
    {
        if (mGameOverTimer <= 0f)
        {
            return;
        }
        mGameOverTimer -= seconds;
        // This is reached only in the frame in which the timer runs out; from the next frame on,
        // the check above returns, so the message is sent once.
        if (mGameOverTimer <= 0f)
        {
            SetVisible(_HUDItems._GameOver, false);
            pVisible = false;
            NotifyGame("OnGameOver", needsReceiver: true);
        }
    }
}
