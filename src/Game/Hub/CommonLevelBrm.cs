namespace Brindlemoor.GameFlow;

/// <summary>Opens a scene of the game; in the hub it offers the notices each time the player comes to the main place.</summary>
public partial class CommonLevelBrm : LevelController
{
    /// <summary>Objects that the scene waits for as well.</summary>
    public List<ObjectStatus?> _CheckReadyStatusList = [];

    private UserNotifyBrm? mNotice;

    protected override IEnumerable<Subject> pSubjects => Subjects.Of(LevelKinds.GAME);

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
            RewardRegistration();
            ActivateObjects();
            SaveScene();
            Screens.LevelReport.CountVictories();
            PastLessons.Settle();
            OnLevelReady?.Invoke(ResourceManager.pCurrentLevel);
        }
        finally
        {
            // Whatever fails in the scene, its controls lead on; a closed curtain doesn't. New players go on into their first
            // battle at once, and don't see the forest before.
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

    /// <summary>One thing after another: a notice waits until the screen before it has closed.</summary>
    protected override bool CanBeginNotice() => Veltrix.Ui.UI._GlobalExclusiveUI == null;

    protected override void OnNoticesEnded()
    {
        if (pHasListeners)
        {
            StopListening();
        }
    }

    /// <summary>A player who has just registered is rewarded in the first scene.</summary>
    private static void RewardRegistration()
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

    /// <summary>Nobody sees the forest before the first battle, however often it is lost.</summary>
    internal static bool IsFirstBattleNext() => StateManager.pInstance != null && StateManager.pInstance.HasState(HubState.FTUE) && !GameData.pIsFirstBattleDone;

    private void OnStateChanged(HubState state, List<object?> parameters)
    {
        RestartNotices();
        if (mNotice != null)
        {
            mNotice.Drop();
        }
        ResumeSoon();
        if (state == HubState.MAIN)
        {
            OnWaitBegin();
            Screens.UiRewardDisplay.ShowLate();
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
