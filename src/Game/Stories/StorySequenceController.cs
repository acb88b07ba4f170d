using Brindlemoor.Battles;
using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A picture story: an animated sequence of frames that the player taps through or skips.</summary>
public class StorySequenceController : VlxBehaviour
{
    /// <summary>The animation triggers that lead from one frame to the next. The last one is used again at each further tap.</summary>
    public string[] _FrameTriggers = [];

    /// <summary>Shown some time after a frame has ended.</summary>
    public UIWidget? _HintText;
    public float _HintDelay = 1.5f;

    /// <summary>Whether a tap completes a frame that is still moving. Otherwise the player has to wait until the frame has ended.</summary>
    public bool _AllowSkip;

    private GraphPlayer mAnimator;
    private UIWidget? mSkipButton;
    private Action? mOnSequenceComplete;
    private Action? mOnSkip;
    private Routine? mHint;
    private int mNextTriggerIndex;
    private bool mDestroyOnCompletion;
    private bool mFrameEnded;
    private bool mHasEnded;

    /// <summary>Loads a story from a bundle and shows it. The callback is called when the player has watched it to the end.</summary>
    public static void Load(string assetPath, Action onSequenceComplete)
    {
        if (assetPath.Length == 0)
        {
            return;
        }
        string[] parts = assetPath.Split('/');
        if (parts.Length != 3)
        {
            VlxDebug.LogError($"The path of a story must be \"folder/bundle/asset\", not \"{assetPath}\".");
            return;
        }
        ResourceManager.LoadAssetFromBundle(parts[0] + "/" + parts[1], parts[2], OnLoaded, typeof(SceneObject), inUserData: onSequenceComplete);

        void OnLoaded(string path, ResourceLoadEvent loadEvent, float progress, object? loaded, object? userData)
        {
            if (loadEvent == ResourceLoadEvent.COMPLETE && loaded is SceneObject template)
            {
                SceneObject copy = Instantiate(template);
                BundleReference.Add(copy, assetPath);
                copy.Get<StorySequenceController>()!.Show((Action)userData!, null, destroyOnCompletion: true);
            }
        }
    }

    /// <summary>Shows the story. One of the two callbacks is called when it has ended or was skipped.</summary>
    public void Show(Action? onSequenceComplete, Action? onSkip, bool destroyOnCompletion)
    {
        mOnSequenceComplete = onSequenceComplete;
        mOnSkip = onSkip;
        mDestroyOnCompletion = destroyOnCompletion;
        mHasEnded = false;
        Owner.IsActive = true;
    }

    /// <summary>Called by the animation at the end of each frame.</summary>
    public void OnFrameEnd(int frameIndex)
    {
        mFrameEnded = true;
        if (_HintText != null)
        {
            StopHint();
            mHint = StartRoutine(ShowHint());
        }
    }

    /// <summary>Called by the animation at the end of the story.</summary>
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
        Vector3 worldPosition = button.GetAbove<Canvas>()!.ScreenToWorld(point);
        return button.Owner.Element!.WorldRect.Contains(new Vector2(worldPosition.X, worldPosition.Y));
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

    /// <summary>Ends the story. Several fingers can trigger this at once, so only the first call has an effect.</summary>
    private void Finish(Action? callback)
    {
        if (mHasEnded)
        {
            return;
        }
        mHasEnded = true;
        if (mDestroyOnCompletion)
        {
            Destroy(Owner);
        }
        callback?.Invoke();
    }
}
