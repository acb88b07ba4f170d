using Brindlemoor.SceneParts;
using Veltrix.Sounds;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// Reveals a summoned character. A bubble rises from the crystal and pops when it is at the top and the server has returned the
/// character, who then appears in a burst of light. Events in SummonBubbleMotion, SummonHeroMotion and SummonBurstMotion trigger the
/// steps. A tap opens the character's details; the reveal closes together with them.
/// </summary>
public partial class SummonCharacterEffect : UI
{
    public UIWidget _Bubble;
    public Vector3 _BubbleInitialScale;
    public Vector3 _BubbleTargetScale = Vector3.One;
    public float _BubbleLerpTime = 2f;
    public GraphPlayer? _BubbleAnimController;
    public string _BubblePopAnimTrigger = "pop";
    public string _TriggerBubbleEvent = "TriggerBubble";
    public string _BubblePopEndedEvent = "BubblePopEnded";
    public string _BurstCompletedEvent = "BurstCompleted";
    public ImageElement? _FadeImage;
    public float _FadeTime = 0.2f;
    public GraphPlayer _SummonEffectAnimController;
    public string _BeginAnimTrigger = "begin";
    public string _SummonCharacterAnimation = "CharacterSummon";
    public AudioClip? _BubbleSFX;
    public AudioClip? _PopSFX;
    public AudioClip? _CharacterSFX;

    /// <summary>Played for an epic or legendary character.</summary>
    public AudioClip? _RareCharacterSFX;

    /// <summary>Animation event at which the character cheers.</summary>
    public string _CheerEvent = "Cheer";

    private MoveLerp? mBubbleMoveLerp;
    private CharacterData? mCharacterData;
    private bool mCharacterDataReady;
    private bool mSummonBubbleMoveComplete;

    /// <summary>Raised when the player has seen the character and taps to continue.</summary>
    public static event Action? OnSummonEffectFinished;

    /// <summary>Sets the character to reveal. Returns false if the game has no data for it; then there is nothing to reveal.</summary>
    public bool Init(UserItemData? userItemData)
    {
        mCharacterData = CharacterData.GetDataForInventoryItem(userItemData);
        if (mCharacterData is null)
        {
            return false;
        }
        Show(mCharacterData);
        mCharacterDataReady = true;
        return true;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        mBubbleMoveLerp = _Bubble.Get<MoveLerp>();
        AnimationEventManager.OnAnimationEventTriggered += OnAnimationEvent;
        UICharacterDetails.OnHandleClose += Close;
        // Taps on the reveal must not reach the screen below.
        SetExclusive(Color.Clear);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        AnimationEventManager.OnAnimationEventTriggered -= OnAnimationEvent;
        UICharacterDetails.OnHandleClose -= Close;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mCharacterDataReady && mSummonBubbleMoveComplete)
        {
            mCharacterDataReady = mSummonBubbleMoveComplete = false;
            SoundChannel.Play(_PopSFX, SOUND_POOL);
            if (_BubbleAnimController != null)
            {
                _BubbleAnimController.SetTrigger(_BubblePopAnimTrigger);
            }
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (_SummonEffectAnimController.CurrentState != _SummonCharacterAnimation)
        {
            return;
        }
        if (_SummonEffectAnimController.NormalizedTime < 1f)
        {
            _SummonEffectAnimController.Play(_SummonCharacterAnimation, 1f);
        }
        UICharacterDetails? details = CharacterTrainingManager.pInstance == null ? null : CharacterTrainingManager.pInstance.pCharacterDetailsUI;
        if (details != null)
        {
            details.ShowEffect(popUpAnim: false);
        }
        else
        {
            OnSummonEffectFinished?.Invoke();
        }
    }

    private void Close() => Destroy(Owner);

    private void OnAnimationEvent(ClipEvent animationEvent)
    {
        if (animationEvent.Text == _TriggerBubbleEvent)
        {
            LetBubbleRise();
        }
        else if (animationEvent.Text == _BubblePopEndedEvent && mCharacterData is not null)
        {
            ShowBurst(mCharacterData.pElementType);
            SoundChannel.Play(mCharacterData.pRarityType >= RarityType.EPIC ? _RareCharacterSFX : _CharacterSFX, SOUND_POOL);
            _SummonEffectAnimController.SetTrigger(_BeginAnimTrigger);
        }
        else if (animationEvent.Text == _BurstCompletedEvent)
        {
            ShowBurst(ElementType.ALL);
        }
        else if (animationEvent.Text == _CheerEvent)
        {
            _CharacterImage.SetAnimationTrigger("tCheer");
        }
    }

    private void LetBubbleRise()
    {
        if (mBubbleMoveLerp == null)
        {
            return;
        }
        SoundChannel.Play(_BubbleSFX, SOUND_POOL);
        _Bubble.pVisible = true;
        Vector3 start = _Bubble.pPosition;
        mBubbleMoveLerp.MoveComplete = () => mSummonBubbleMoveComplete = true;
        mBubbleMoveLerp.SetLerp(start, start with { Y = pRectTransform.WorldRect.Center.Y }, _BubbleLerpTime);
        mBubbleMoveLerp.BeginLerp();
        Tween.ScaleTo(_Bubble.Owner, _BubbleInitialScale, _BubbleTargetScale, new TweenParam(_BubbleLerpTime));
        if (_FadeImage != null)
        {
            Tween.ColorTo(_FadeImage.Owner, _FadeImage.Color, _FadeImage.Color.WithAlpha(1f), new TweenParam(_FadeTime));
        }
    }
}
