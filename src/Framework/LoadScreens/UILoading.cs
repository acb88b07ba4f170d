using Veltrix.Ui;

namespace Veltrix.LoadScreens;

/// <summary>The load screen, with an image, a progress bar and hints. The resource manager sends it messages about its tasks.</summary>
public partial class UILoading : UI
{
    private const string LEVEL_LOAD = "LevelLoad";

    public UIProgressBar? _ProgressBar;

    private Progress mProgress = new();
    private bool mProgressDirty;
    private UIWidget? mTxtLoading;
    private List<LocaleString> mLoadingTexts = [];
    private float mDelayBwLoadTextsInSecs;
    private Routine? mHints;

    public void AddTask(string task)
    {
        if (task == LEVEL_LOAD)
        {
            ShowHints();
            // The next scene may load while the same screen is still shown, so the progress starts again.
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
        UpdatePicture();
        if (pClickable)
        {
            UpdateAreas();
        }
        if (_ProgressBar != null && mProgressDirty)
        {
            mProgressDirty = false;
            mProgress.Recalculate();
            _ProgressBar.pProgress = mProgress.pProgress;
        }
    }

    protected override void OnDestroyed()
    {
        UnloadPicture();
        base.OnDestroyed();
    }

    private void ShowHints()
    {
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
        foreach (LocaleString text in mLoadingTexts)
        {
            label.pText = text.GetLocalizedString();
            yield return Wait.Seconds(mDelayBwLoadTextsInSecs);
        }
    }
}
