namespace Veltrix.Core;

/// <summary>
/// Opens a scene: starts the managers that it needs, reports their progress to the load screen, and makes the scene ready some frames
/// after the last one is. Then the notices follow one after another.
/// </summary>
public abstract partial class LevelController : Component
{
    private const string LEVEL_TASK = "CommonLevel";
    private const string VOICE_POOL = "VO_Pool";
    private const string VOICE_CHANNEL = "VOChannel";
    private const float VOICE_DUCKING = 0.8f;

    /// <summary>Names of the objects that receive "OnActivate" when a scene becomes ready.</summary>
    public static List<string> _ActivateObjectsOnLoad { get; } = [];

    public bool _SaveSceneWhenVisited = true;

    /// <summary>Data that a scene may contain; this game does not use it.</summary>
    public AchievementOnVisit? _VisitAchievementData;
    public List<NPCStartData>? _NPCStartData;

    private readonly Progress mProgress = new();
    private readonly List<(string Task, Func<bool> IsReady)> mTasks = [];
    private bool mIsLeaving;
    private int mReadyTaskCount;
    private bool mRecalcProgress;
    private int mProgressCompleteWaitFrames = 5;

    /// <summary>Whether the scene is ready.</summary>
    public bool pInitialized { get; private set; }

    /// <summary>What this kind of scene starts and waits for, in order.</summary>
    protected abstract IEnumerable<DataLifecycle> pDataLifecycles { get; }

    protected override void OnCreated()
    {
        ResourceManager.LoadLevelStarted += OnSceneLeft;
        if (WebService.pUserToken.Length == 0 && GameConfig.pLoginScene.Length > 0)
        {
            // A developer has started this scene directly. The login scene leads to the game as soon as a player is logged in.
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
        Outbox.Store(all: true);
        mIsResumeDue = false;
    }

    protected override void OnFocusChanged(bool focused) => Outbox.Store(all: true);

    protected override void OnQuitting() => PairData.SaveOnExit();

    protected override void OnFrame()
    {
        Outbox.Store(all: false);
        BeginDueNotice();
        if (pInitialized)
        {
            ResumeWhenDue();
        }
        if (pInitialized || mIsLeaving || ResourceManager.pLevelLoading)
        {
            // The scene is ready, or another one is being loaded.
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

    /// <summary>Starts what the scene needs and adds the tasks that it waits for.</summary>
    protected virtual void Init()
    {
        foreach (DataLifecycle lifecycle in pDataLifecycles)
        {
            lifecycle.Start?.Invoke();
        }
        InitProgress();
        mTasks.ForEach(task => mProgress.AddTask(task.Task, forceRecalculate: false));
    }

    /// <summary>Adds the tasks that the scene waits for.</summary>
    protected virtual void InitProgress()
    {
        foreach (DataLifecycle lifecycle in pDataLifecycles)
        {
            if (lifecycle.IsReady is { } isReady)
            {
                AddTask(lifecycle.Name, isReady);
            }
        }
    }

    /// <summary>Adds a task that the scene waits for; it is only checked when all tasks before it are ready.</summary>
    protected void AddTask(string name, Func<bool> isReady) => mTasks.Add((name, isReady));

    protected virtual bool CheckProgressCompletion()
    {
        while (mReadyTaskCount < mTasks.Count && mTasks[mReadyTaskCount].IsReady())
        {
            mProgress.UpdateTask(mTasks[mReadyTaskCount].Task, 1f, forceRecalculate: false);
            mRecalcProgress = true;
            mReadyTaskCount++;
        }
        return mReadyTaskCount == mTasks.Count;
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

    /// <summary>Saves the scene as the one to which the player returns.</summary>
    protected void SaveScene()
    {
        if (_SaveSceneWhenVisited && UserState.GetSavedScene() != ResourceManager.pCurrentLevel)
        {
            UserState.SaveScene(ResourceManager.pCurrentLevel);
        }
    }

    /// <summary>Sends changes that have not reached the server yet.</summary>
    private static void OnSceneLeft(string nextScene)
    {
        PairData.SaveAll();
        if (CommonInventoryData.pIsReady)
        {
            CommonInventoryData.pInstance.SendUnsent();
        }
    }
}
