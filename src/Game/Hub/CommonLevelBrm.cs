namespace Brindlemoor.GameFlow;

/// <summary>Controls a scene of the game. In the hub it offers the notices each time the player enters the main state.</summary>
public partial class CommonLevelBrm : LevelController
{
    /// <summary>Further objects that the scene waits for.</summary>
    public List<ObjectStatus?> _CheckReadyStatusList = [];

    private UserNotifyBrm? mNotice;

    protected override IEnumerable<DataLifecycle> pDataLifecycles => DataLifecycles.Of(LevelKinds.GAME);

    protected override void InitProgress()
    {
        foreach (ObjectStatus? status in _CheckReadyStatusList)
        {
            if (status != null)
            {
                AddTask(status.Name, () => status.pIsReady);
            }
        }
        base.InitProgress();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged += OnStateChanged;
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        StopListening();
    }

    protected override void OnReady()
    {
        try
        {
            ReportRegistration();
            ActivateObjects();
            SaveScene();
            Screens.LevelReport.RecordMissedVictories();
            PassedTutorials.MarkCompleted();
            OnLevelReady?.Invoke(ResourceManager.pCurrentLevel);
        }
        finally
        {
            // The loading screen is removed even after an error, because the player can still use the scene's controls. It stays if
            // another scene is already loading, so that new players enter their first battle without seeing the hub.
            if (!ResourceManager.pLevelLoading)
            {
                ResourceManager.DestroyLoadScreen();
            }
        }
    }

    protected override void AskForRetry(Action retry) => Screens.RetryDialog.Ask(retry, goBack: null);

    protected override bool BeginNotice(SceneObject entry)
    {
        if (!entry.TryGet(out UserNotifyBrm? notice))
        {
            return false;
        }
        mNotice = notice;
        notice.OnWaitBegin(Owner);
        return true;
    }

    /// <summary>Whether the next notice can begin; it waits until the previous screen has closed.</summary>
    protected override bool CanBeginNotice() => Veltrix.Ui.UI._GlobalExclusiveUI == null;

    protected override void OnNoticesEnded()
    {
        // If code listens to the end of the notices, they are offered only once.
        if (pHasListeners)
        {
            StopListening();
        }
    }

    /// <summary>Reports the achievement for registering, in the first scene after the registration.</summary>
    private static void ReportRegistration()
    {
        if (LoginManager.pInstance == null || !LoginManager.pInstance.pAchievementOnRegister)
        {
            return;
        }
        LoginManager.pInstance.pAchievementOnRegister = false;
        if (AchievementManager.pInstance != null)
        {
            AchievementManager.pInstance.SetAchievement(AchievementType.REGISTER);
        }
    }

    /// <summary>Whether the player has to play the first battle next. The hub isn't shown before it is complete.</summary>
    internal static bool IsFirstBattleNext() =>
        StateManager.pInstance != null && StateManager.pInstance.HasState(HubState.FTUE) && !GameData.pIsFirstBattleDone;

    private void OnStateChanged(HubState state, List<object?> parameters)
    {
        RestartNotices();
        if (mNotice != null)
        {
            mNotice.Cancel();
        }
        ResumeSoon();
        if (state == HubState.MAIN)
        {
            OnWaitBegin();
            Screens.UiRewardDisplay.ShowDelayedRewards();
        }
    }

    private void StopListening()
    {
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnStateChanged;
        }
    }
}
