/*
 * Drives the load screen from task messages and frame ticks. AddTask and UpdateTask only record
 * changes in mProgress and mark them dirty; OnFrame then recalculates once and moves the bar. A
 * LevelLoad task starts a new round, with a fresh Progress and new hints. The picture and its
 * clickable areas advance in the same OnFrame, and the cursor is hidden while the screen is
 * enabled.
 */
using Veltrix.Ui;

namespace Veltrix.LoadScreens;

/// <summary>The load screen, with an image, a progress bar and hints. The resource manager sends it messages about its tasks.</summary>
public partial class UILoading : UI
{
    private const string LEVEL_LOAD = "LevelLoad";

    public UIProgressBar? _ProgressBar;

    private Progress mProgress = new();

    /// <summary>What the bar showed when the current scene began to load.</summary>
    private float mStartProgress;
    private bool mProgressDirty;
    private UIWidget? mTxtLoading;
    private List<LocaleString> mLoadingTexts = [];
    private float mDelayBwLoadTextsInSecs;
    private Routine? mHints;

    /// <summary>
    /// Maps the current round onto what was left of the bar: with a start of 0.4 and a round half
    /// done, it gives 0.4 + 0.6 * 0.5 = 0.7.
    /// </summary>
    private float pTotalProgress => float.Lerp(mStartProgress, 1f, mProgress.pProgress);

    public void AddTask(string task)
    {
        if (task == LEVEL_LOAD)
        {
            ShowHints();
            // The next scene may load while the same screen is still shown. The bar then goes on, unless it is already full.
            mStartProgress = mProgress.pComplete ? 0f : pTotalProgress;
            // Must follow the line above, which still reads the old round through pTotalProgress.
            mProgress = new Progress();
        }
        mProgress.AddTask(task, forceRecalculate: false);
        mProgressDirty = true;
    }

    public void UpdateTask(KeyValuePair<string, float> task)
    {
        mProgress.UpdateTask(task.Key, task.Value, forceRecalculate: false);
        mProgressDirty = true;
    }

    protected override void OnEnabled() => UICursorManager.pVisibility = false;

    protected override void OnDisabled() => UICursorManager.pVisibility = true;

    protected override void OnStarted()
    {
        base.OnStarted();
        LoadScreenData.Init(_LoadScreenDataFileName, _GetGenderFromUserInfo);
        ShowFirstPicture();
        if (_ProgressBar != null)
        {
            _ProgressBar.pProgress = 0f;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Comes before the area check because it may set new areas, which then work in this same
        // frame.
        UpdatePicture();
        if (pClickable)
        {
            UpdateAreas();
        }
        if (_ProgressBar != null && mProgressDirty)
        {
            mProgressDirty = false;
            mProgress.Recalculate();
            _ProgressBar.pProgress = pTotalProgress;
        }
    }

    protected override void OnDestroyed()
    {
        UnloadPicture();
        base.OnDestroyed();
    }

    private void ShowHints()
    {
        // Otherwise the previous rotation would go on writing to the same label.
        StopRoutine(mHints);
        mLoadingTexts = [];
        LoadingTextData.pInstance.GetLoadTextData(LoadingTextType.SCENE_LOAD, ResourceManager.pLevelToLoad, ref mLoadingTexts, ref mDelayBwLoadTextsInSecs);
        Utilities.Shuffle(mLoadingTexts);
        if (mTxtLoading == null)
        {
            mTxtLoading = FindWidget("TxtLoading");
        }
        if (mTxtLoading != null)
        {
            mHints = StartRoutine(RotateHints(mTxtLoading));
        }
    }

    private IEnumerator RotateHints(UIWidget label)
    {
        // Goes through the shuffled hints once; the last one then stays on the label.
        foreach (LocaleString text in mLoadingTexts)
        {
            label.pText = text.GetLocalizedString();
            yield return Wait.Seconds(mDelayBwLoadTextsInSecs);
        }
    }
}
