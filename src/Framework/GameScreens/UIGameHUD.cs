/*
 * Connects a game with its display. The game calls the setters, which store a value where needed
 * and write it to the widgets; clicks, hovering, timer, goals and health go back as named messages
 * through NotifyGame to _EventObject. OnFrame first makes sure that this object has been looked
 * up, then advances the countdown, the timer, the health bar and the end of the game with the same
 * time step. Widgets are optional, so the helpers Write and GetAnimation accept null.
 */
using Veltrix.Sounds;

namespace Veltrix.Ui;

/// <summary>Shows the state of a game and sends messages about clicks, timer and goals to the game's event object. It contains no game rules.</summary>
public partial class UIGameHUD : UI
{
    public UIGameHUDItem _HUDItems = new();

    /// <summary>Name of the object to look up if no event object is set.</summary>
    public string _EventObjectName = "";

    /// <summary>
    /// Can be set directly; otherwise FindEventObject fills it by name in the first frame. Messages
    /// sent before that are dropped.
    /// </summary>
    public SceneObject? _EventObject;

    /// <summary>The scene that the back button loads; none if empty.</summary>
    public string _ExitLevel = "";

    public List<AudioClip> _HelpVO = [];

    /// <summary>Plays one random help clip instead of all in order.</summary>
    public bool _PlayRandomHelpVO;

    /// <summary>
    /// The game's object receives these names as messages, so they must match what it handles.
    /// </summary>
    public string _BackBtnMessage = "OnExit";
    public string _HelpBtnMessage = "OnHelp";
    public string _SpeakerBtnMessage = "OnSpeakerClick";
    public string _NextBtnMessage = "OnNextClick";

    private int mScore;

    public void PlayHelpVO()
    {
        if (_HelpVO.Count == 0)
        {
            return;
        }
        // Either a queue with one random clip or a copy of the whole list, so playing doesn't work
        // on _HelpVO itself.
        List<AudioClip?> queue = _PlayRandomHelpVO ? [_HelpVO[Runtime.Current.Random.Range(0, _HelpVO.Count)]] : [.. _HelpVO];
        SoundChannel.Play(queue, "VO_Pool", 0, true, Owner);
    }

    /// <summary>
    /// The button can't be clicked while its animation plays; StopSpeakerAnimation makes it
    /// interactive again. Neither does anything if the button has no animation.
    /// </summary>
    public void PlaySpeakerAnimation()
    {
        UIAnim2D? animation = GetAnimation(_HUDItems._SpeakerBtn);
        if (animation != null)
        {
            animation.Play(animation._Anims[0]._Name);
            _HUDItems._SpeakerBtn!.pState = WidgetState.NOT_INTERACTIVE;
        }
    }

    public void StopSpeakerAnimation()
    {
        UIAnim2D? animation = GetAnimation(_HUDItems._SpeakerBtn);
        if (animation != null)
        {
            animation.Stop();
            _HUDItems._SpeakerBtn!.pState = WidgetState.INTERACTIVE;
        }
    }

    /// <summary>Stops the speaker's animation when the help clip has ended.</summary>
    public void OnSnEvent(SoundEvent soundEvent)
    {
        if (soundEvent.mType is SoundEventType.STOP or SoundEventType.END or SoundEventType.END_QUEUE)
        {
            StopSpeakerAnimation();
        }
    }

    public void Collect(SceneObject collected) => NotifyGame("OnCollect", collected);

    public int GetScore() => mScore;

    /// <summary>
    /// Shows the score's group as well, so a game that never sets a score doesn't display one.
    /// </summary>
    public virtual void SetScore(int score)
    {
        mScore = score;
        SetVisible(_HUDItems._ScoreGroup, true);
        Write(_HUDItems._ScoreItem, score);
    }

    /// <summary>
    /// Goes through SetScore, so a subclass that overrides it also handles added points.
    /// </summary>
    public virtual void AddScore(int ds) => SetScore(mScore + ds);

    public virtual void SetAccuracy(int accuracy)
    {
        // An accuracy of 0 or less leaves the previous text in place.
        if (accuracy > 0)
        {
            Write(_HUDItems._AccuracyItem, accuracy);
        }
    }

    public virtual void SetLives(int lives)
    {
        SetVisible(_HUDItems._LivesGroup, true);
        if (_HUDItems._LivesItem == null)
        {
            return;
        }
        // Each child stands for one life: with 5 children and 3 lives, those with index 0 to 2 are
        // visible. More lives than children show them all, and 0 hides them all.
        for (int i = 0; i < _HUDItems._LivesItem.pChildWidgets.Count; i++)
        {
            _HUDItems._LivesItem.pChildWidgets[i].pVisible = i < lives;
        }
    }

    /// <summary>
    /// Icon and text are independent: a null sprite hides the icon, an empty text hides the text
    /// field, and the group is shown in either case.
    /// </summary>
    public virtual void SetQuestion(Sprite? sprite, string text)
    {
        SetVisible(_HUDItems._QuestionGroup, true);
        SetVisible(_HUDItems._QuestionIcon, sprite != null);
        if (sprite != null && _HUDItems._QuestionIcon != null)
        {
            _HUDItems._QuestionIcon.pSprite = sprite;
        }
        SetVisible(_HUDItems._QuestionText, text.Length > 0);
        Write(_HUDItems._QuestionText, text);
    }

    public void StartPowerUp() => PlayPowerUp("Still");

    public virtual void FlashPowerUp(string itemName) => PlayPowerUp("Flash");

    public virtual void StopPowerUp(string itemName)
    {
        SetVisible(_HUDItems._PowerUpItem, false);
        UIAnim2D? animation = GetAnimation(_HUDItems._PowerUpItem);
        if (animation != null)
        {
            animation.Stop();
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Nothing advances in the frame in which the lookup fails. That happens once, because the
        // failed name is cleared and later frames carry on without a receiver.
        if (!FindEventObject())
        {
            return;
        }
        float seconds = Runtime.Current.Time.Delta;
        TickCountDown(seconds);
        TickTimer(seconds);
        MoveHealthBar(seconds);
        TickGameOver(seconds);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        // The game gets its message before the exit level is requested, so it can still react
        // while its scene is there.
        if (widget == _BackButton)
        {
            pVisible = false;
            NotifyGame(_BackBtnMessage);
            if (_ExitLevel.Length > 0)
            {
                ResourceManager.LoadLevel(_ExitLevel);
            }
        }
        else if (widget == _HUDItems._HelpBtn)
        {
            NotifyGame(_HelpBtnMessage);
        }
        else if (widget == _HUDItems._SpeakerBtn)
        {
            NotifyGame(_SpeakerBtnMessage);
        }
        else if (widget == _HUDItems._NextBtn)
        {
            NotifyGame(_NextBtnMessage);
        }
        base.OnClick(widget, eventData);
    }

    protected override void OnHover(UIWidget widget, bool isHovering, PointerEvent eventData)
    {
        base.OnHover(widget, isHovering, eventData);
        // The widget goes along as the argument, so the game can tell which one the pointer
        // entered or left.
        NotifyGame(isHovering ? "ProcessHoverEnter" : "ProcessHoverExit", widget);
    }

    private static UIAnim2D? GetAnimation(UIWidget? widget) => widget == null ? null : widget.pAnim2D;

    private static void Write(UIWidget? widget, string text)
    {
        if (widget != null)
        {
            widget.pText = text;
        }
    }

    /// <summary>
    /// The invariant culture keeps the digits and the minus sign the same for each player's system
    /// language.
    /// </summary>
    private static void Write(UIWidget? widget, int number) => Write(widget, number.ToString(System.Globalization.CultureInfo.InvariantCulture));

    private void PlayPowerUp(string animationName)
    {
        SetVisible(_HUDItems._PowerUpItem, true);
        UIAnim2D? animation = GetAnimation(_HUDItems._PowerUpItem);
        if (animation != null)
        {
            animation.Play(animationName, -1);
        }
    }

    private void NotifyGame(string message, object? argument = null, bool needsReceiver = false)
    {
        // Without an event object the message is dropped silently, even if it needs a receiver.
        if (_EventObject != null)
        {
            _EventObject.Send(message, argument, needsReceiver);
        }
    }

    /// <summary>Looks for the object that receives events. Returns false if it is missing, but true if none is configured.</summary>
    private bool FindEventObject()
    {
        // An empty name means that the display is meant to work without a receiver, which is not
        // an error.
        if (_EventObject != null || _EventObjectName.Length == 0)
        {
            return true;
        }
        _EventObject = Finder.ByName(_EventObjectName);
        if (_EventObject != null)
        {
            return true;
        }
        VlxDebug.LogError("Message object " + _EventObjectName + " not found.", 0);
        // Without this, the search and the error would be repeated in each frame.
        _EventObjectName = "";
        return false;
    }
}
