using Brindlemoor.Battles;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A picture story: an animated sequence of frames that the player taps through or skips.</summary>
public class StorySequenceController : VlxBehaviour
{
    /// <summary>What leads on from each frame. The last one is fired again by every further tap.</summary>
    public string[] _FrameTriggers = [];

    /// <summary>Appears a while after a frame has ended.</summary>
    public UIWidget? _HintText;
    public float _HintDelay = 1.5f;

    /// <summary>A tap completes a frame that is still in motion; otherwise it has to wait.</summary>
    public bool _AllowSkip;

    private GraphPlayer mAnimator;
    private UIWidget? mSkipButton;
    private Action? mOnSequenceComplete;
    private Action? mOnSkip;
    private Routine? mHint;
    private int mNextTriggerIndex;
    private bool mDestroyOnCompletion;
    private bool mFrameEnded;
    private bool mIsOver;

    /// <summary>Loads a story from a bundle and shows it; the callback hears when it was seen to its end.</summary>
    public static void Load(string assetPath, Action onSequenceComplete)
    {
        if (assetPath.Length == 0)
        {
            return;
        }
        string[] parts = assetPath.Split('/');
        if (parts.Length != 3)
        {
            VlxDebug.LogError($"There can be no story at \"{assetPath}\".");
            return;
        }
        ResourceManager.LoadAssetFromBundle(parts[0] + "/" + parts[1], parts[2], OnLoaded, typeof(SceneObject), inUserData: onSequenceComplete);

        void OnLoaded(string path, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
        {
            if (loadEvent == ResourceLoadEvent.COMPLETE && loaded is SceneObject template)
            {
                SceneObject copy = Instantiate(template);
                BundleUser.Add(copy, assetPath);
                copy.Get<StorySequenceController>()!.Show((Action)userData!, null, destroyOnCompletion: true);
            }
        }
    }

    /// <summary>Shows the story; one of the two is called when it has ended or was skipped.</summary>
    public void Show(Action? onSequenceComplete, Action? onSkip, bool destroyOnCompletion)
    {
        mOnSequenceComplete = onSequenceComplete;
        mOnSkip = onSkip;
        mDestroyOnCompletion = destroyOnCompletion;
        mIsOver = false;
        Owner.IsActive = true;
    }

    /// <summary>Called by the frames' motions.</summary>
    public void OnFrameEnd(int frameIndex)
    {
        mFrameEnded = true;
        if (_HintText != null)
        {
            StopHint();
            mHint = StartRoutine(ShowHint());
        }
    }

    /// <summary>Called by the last motion.</summary>
    public void OnSequenceEnd() => Finish(mOnSequenceComplete);

    protected override void OnCreated()
    {
        mAnimator = GetBelow<GraphPlayer>()!;
        TouchManager.OnFingerUpEvent += OnFingerUp;
        StopHint();
        if (GameManager.pInstance != null && GameManager.pInstance._StorySkipBtn != null)
        {
            mSkipButton = Instantiate(GameManager.pInstance._StorySkipBtn!, Transform);
            UI? screen = Get<UI>();
            if (screen != null)
            {
                screen.AddWidget(mSkipButton);
            }
        }
    }

    protected override void OnDestroyed() => TouchManager.OnFingerUpEvent -= OnFingerUp;

    private void OnFingerUp(int fingerID, Vector2 position)
    {
        Vector2 point = TouchManager.ConvertToScreenPoint(position);
        if (mSkipButton != null && IsAt(mSkipButton, point))
        {
            Finish(mOnSkip);
        }
        else if (_AllowSkip || mFrameEnded)
        {
            NextFrame();
        }
    }

    private bool IsAt(UIWidget button, Vector2 point)
    {
        Vector3 place = button.GetAbove<Canvas>()!.ScreenToWorld(point);
        return button.Owner.Element!.WorldRect.Contains(new Vector2(place.X, place.Y));
    }

    private void NextFrame()
    {
        if (mAnimator.NormalizedTime < 1f)
        {
            mAnimator.Play(mAnimator.CurrentState, 1f);
            return;
        }
        StopHint();
        mFrameEnded = false;
        if (_FrameTriggers.Length > 0)
        {
            mAnimator.SetTrigger(_FrameTriggers[mNextTriggerIndex]);
            mNextTriggerIndex = Math.Min(mNextTriggerIndex + 1, _FrameTriggers.Length - 1);
        }
    }

    private IEnumerator ShowHint()
    {
        yield return Wait.Seconds(_HintDelay);
        _HintText!.Owner.IsActive = true;
    }

    private void StopHint()
    {
        StopRoutine(mHint);
        if (_HintText != null)
        {
            _HintText.Owner.IsActive = false;
        }
    }

    /// <summary>Ends the story once, however many fingers have asked for it.</summary>
    private void Finish(Action? told)
    {
        if (mIsOver)
        {
            return;
        }
        mIsOver = true;
        if (mDestroyOnCompletion)
        {
            Destroy(Owner);
        }
        told?.Invoke();
    }
}
