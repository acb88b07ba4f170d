namespace Veltrix.Core;

/// <summary>
/// Opens a scene: starts the managers that the game needs, reports to the load screen how far they are, and makes the
/// scene ready some frames after the last one. Then it offers the notices one after another.
/// </summary>
public abstract partial class LevelController : Component
{
    private const string LEVEL_TASK = "CommonLevel";
    private const string VOICE_POOL = "VO_Pool";
    private const string VOICE_CHANNEL = "VOChannel";
    private const float VOICE_DUCKING = 0.8f;

    /// <summary>Objects that are told "OnActivate" when a scene becomes ready, by name.</summary>
    public static List<string> _ActivateObjectsOnLoad { get; } = [];

    public bool _SaveSceneWhenVisited = true;

    private readonly Progress mProgress = new();
    private readonly List<(string Task, Func<bool> IsReady)> mTasks = [];
    private bool mIsLeaving;
    private int mReadyTasks;
    private bool mRecalcProgress;
    private int mProgressCompleteWaitFrames = 5;

    /// <summary>Whether the scene has been made ready.</summary>
    public bool pInitialized { get; private set; }

    /// <summary>What this kind of scene starts and waits for, in this order.</summary>
    protected abstract IEnumerable<Subject> pSubjects { get; }

    protected override void OnCreated()
    {
        ResourceManager.LoadLevelStarted += OnSceneLeft;
        if (WebService.pUserToken.Length == 0 && GameConfig.pLoginScene.Length > 0)
        {
            // A developer has come here past the title, which leads on as soon as somebody is signed in.
            mIsLeaving = true;
            ResourceManager.LoadLevel(GameConfig.pLoginScene);
            return;
        }
        Init();
    }

    protected override void OnStarted()
    {
        if (!Platform.IsRealTimeShadowEnabled())
        {
            Utilities.SetRealTimeShadowDisabled();
        }
        Veltrix.Sounds.SoundChannel.SetGlobalVolumeReduction(VOICE_POOL, VOICE_CHANNEL, VOICE_DUCKING);
    }

    protected override void OnDestroyed()
    {
        ResourceManager.LoadLevelStarted -= OnSceneLeft;
        Outbox.Note(all: true);
        mIsResumeDue = false;
    }

    protected override void OnFocusChanged(bool focused) => Outbox.Note(all: true);

    protected override void OnQuitting() => PairData.SaveLast();

    protected override void OnFrame()
    {
        Outbox.Note(all: false);
        BeginDueNotice();
        if (pInitialized)
        {
            ResumeWhenDue();
        }
        if (pInitialized || mIsLeaving || ResourceManager.pLevelLoading)
        {
            // Done, or on the way to another scene.
            return;
        }
        OfferRetry();
        if (mRecalcProgress)
        {
            mRecalcProgress = false;
            mProgress.Recalculate();
            ResourceManager.UpdateLoadProgress(LEVEL_TASK, mProgress.pProgress);
        }
        bool isComplete = CheckProgressCompletion();
        if (isComplete && mProgressCompleteWaitFrames <= 0)
        {
            pInitialized = true;
            OnReady();
        }
        else if (mProgress.pComplete && mProgressCompleteWaitFrames > 0)
        {
            mProgressCompleteWaitFrames--;
        }
    }

    /// <summary>Starts what the scene needs and lists what it waits for.</summary>
    protected virtual void Init()
    {
        foreach (Subject subject in pSubjects)
        {
            subject.Start?.Invoke();
        }
        InitProgress();
        mTasks.ForEach(task => mProgress.AddTask(task.Task, forceRecalculate: false));
    }

    /// <summary>Lists what the scene waits for.</summary>
    protected virtual void InitProgress()
    {
        foreach (Subject subject in pSubjects)
        {
            if (subject.IsReady is { } isReady)
            {
                AddTask(subject.Name, isReady);
            }
        }
    }

    /// <summary>Adds something to wait for; what is added later counts only when all before it is ready.</summary>
    protected void AddTask(string name, Func<bool> isReady) => mTasks.Add((name, isReady));

    protected virtual bool CheckProgressCompletion()
    {
        while (mReadyTasks < mTasks.Count && mTasks[mReadyTasks].IsReady())
        {
            mProgress.UpdateTask(mTasks[mReadyTasks].Task, 1f, forceRecalculate: false);
            mRecalcProgress = true;
            mReadyTasks++;
        }
        return mReadyTasks == mTasks.Count;
    }

    protected abstract void OnReady();

    protected static void ActivateObjects()
    {
        foreach (string name in _ActivateObjectsOnLoad)
        {
            SceneObject? found = Finder.ByName(name);
            if (found != null)
            {
                found.Send("OnActivate");
            }
        }
    }

    /// <summary>Remembers the scene, so that the player comes back to it.</summary>
    protected void SaveScene()
    {
        if (_SaveSceneWhenVisited && UserState.GetSavedScene() != ResourceManager.pCurrentLevel)
        {
            UserState.SaveScene(ResourceManager.pCurrentLevel);
        }
    }

    /// <summary>What could not be sent before gets another chance.</summary>
    private static void OnSceneLeft(string nextScene)
    {
        PairData.SaveAll();
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.SendUnsent();
        }
    }
}
