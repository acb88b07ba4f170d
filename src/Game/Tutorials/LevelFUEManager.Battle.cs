using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// How the tutorial runs through the battle: it starts with the battle and ends with a victory.
public partial class LevelFUEManager
{
    private const string BATTLE_SCENE = "Gameplay";

    private GameManager? mGame;
    private bool mHasBegun;
    private bool mIsWon;

    /// <summary>Completes the tutorial and removes its reminders.</summary>
    public override void Exit()
    {
        foreach ((string id, _) in GetReminders())
        {
            NotificationData.RemoveNotification(id);
        }
        FinishStep(isLeft: true);
        End();
    }

    protected override void OnCreated()
    {
        pInstance = this;
        _StepLetterData = [.. _StepLetterData.OrderBy(static record => record._StartStepIndex)];
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        foreach ((string id, GameData.Notification reminder) in GetReminders())
        {
            NotificationData.SetNotification(now.AddMinutes(reminder._NotificationTime), id, reminder._Message.GetLocalizedString());
        }
        GameUtilities.OnLogout += OnLogout;
        ResourceManager.LoadLevelStarted += OnSceneLeft;
        StateManager.pInstance!.OnStateChanged += OnStateChanged;
    }

    protected override void OnDestroyed()
    {
        GameUtilities.OnLogout -= OnLogout;
        ResourceManager.LoadLevelStarted -= OnSceneLeft;
        if (StateManager.pInstance != null)
        {
            StateManager.pInstance.OnStateChanged -= OnStateChanged;
        }
        StopListening();
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
        base.OnDestroyed();
    }

    private static IEnumerable<(string Id, GameData.Notification Reminder)> GetReminders() =>
        GameData.pInstance!._FTUEIncompleteAppIdleNotifications.Select(static reminder => (UserInfo.pInstance?.UserID + reminder._ID, reminder));

    private void OnStateChanged(HubState state, List<object?> parameters)
    {
        if (state != HubState.BATTLE || mGame != null || GameManager.pInstance == null)
        {
            return;
        }
        mGame = GameManager.pInstance;
        Listen(mGame);
        // If there is no story, the battle has begun before the hub's state changes.
        OnGameStateChanged(mGame.pState);
    }

    private void OnGameStateChanged(GameState state)
    {
        if (state != GameState.GAMEPLAY || mHasBegun)
        {
            return;
        }
        mHasBegun = true;
        if (mGame!._UiPowerUp != null)
        {
            mGame._UiPowerUp.SimulateCancel();
            // A new player doesn't own any power-ups yet.
            mGame._UiPowerUp.pVisible = false;
        }
        pBoardManager._UiScrabble!.SetShuffleTrayState(WidgetState.INTERACTIVE);
        PrepareSpecials();
        _UIScrabbleTutorPanel.pVisible = true;
        _UIScrabbleBottomContainer.Owner.IsActive = true;
        AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_START, _TutIndexKeyName, 0);
        PlayTutorial();
    }

    private void OnBattleEnded(bool won)
    {
        mIsWon = won;
        if (won)
        {
            _UIScrabbleTutorPanel.pVisible = false;
            _UIBattleTutorPanel.pVisible = false;
            PointAt(null);
            UserState.AddTutorial(_TutIndexKeyName + WON_SUFFIX);
        }
    }

    /// <summary>Completes the tutorial when the rewards of the won battle are about to be shown.</summary>
    private void OnRewardsReady()
    {
        if (mIsWon)
        {
            AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, _TutIndexKeyName, pStepIndex);
            Exit();
        }
    }

    /// <summary>Ends the tutorial with its battle. If the player hasn't won, the next battle starts with a new tutorial.</summary>
    private void OnSceneLeft(string nextScene)
    {
        if (mIsWon)
        {
            Exit();
        }
        else if (mGame != null || nextScene != BATTLE_SCENE)
        {
            DeleteInstance();
        }
    }

    private void OnLogout(bool fullReset) => DeleteInstance();
}
