/*
 * Ties the tutorial's steps to one battle, from its start until it is won or left. Once the hub
 * reports the battle, OnStateChanged stores the game manager and calls Listen, and the first
 * GAMEPLAY state sets up the screen and plays the steps. OnBattleEnded keeps the result in mIsWon,
 * by which OnRewardsReady and OnSceneLeft later decide whether the lesson is completed through
 * Exit. OnDestroyed takes back the subscriptions made in OnCreated and Listen.
 */
using System.Linq;
using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

// The lesson's way through the battle: it begins with the battle, and a victory ends it.
public partial class LevelFUEManager
{
    private const string BATTLE_SCENE = "Gameplay";

    /// <summary>
    /// Null until the battle state is seen. After that it keeps OnStateChanged from subscribing
    /// twice and tells OnSceneLeft that the battle was entered.
    /// </summary>
    private GameManager? mGame;
    private bool mHasBegun;
    private bool mIsWon;

    /// <summary>Ends the lesson for good.</summary>
    public override void Exit()
    {
        // OnDestroyed leaves the reminders scheduled, so they are taken back here, when the lesson
        // is completed.
        foreach ((string id, _) in Reminders())
        {
            NotificationData.RemoveNotification(id);
        }
        FinishStep(isLeft: true);
        End();
    }

    protected override void OnCreated()
    {
        pInstance = this;
        // ShowGuideWord takes the first record whose range holds the step, so this order decides
        // where ranges overlap: with 0 to 3 and 3 to 6, step 3 belongs to the first.
        _StepLetterData = [.. _StepLetterData.OrderBy(static record => record._StartStepIndex)];
        DateTime now = Runtime.Current.Options.TimeProvider.GetLocalNow().DateTime;
        foreach ((string id, GameData.Notification reminder) in Reminders())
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
        // Another instance may have taken the static reference by now, and that one must stay.
        if (ReferenceEquals(pInstance, this))
        {
            pInstance = null;
        }
        base.OnDestroyed();
    }

    /// <summary>
    /// The ID joins user and reminder. It has to come out the same in OnCreated and Exit, or the
    /// removal misses what was set.
    /// </summary>
    private static IEnumerable<(string Id, GameData.Notification Reminder)> Reminders() =>
        GameData.pInstance!._FTUEIncompleteAppIdleNotifications.Select(static reminder => (UserInfo.pInstance?.UserID + reminder._ID, reminder));

    private void OnStateChanged(HubState state, List<object?> parameters)
    {
        if (state != HubState.BATTLE || mGame != null || GameManager.pInstance == null)
        {
            return;
        }
        mGame = GameManager.pInstance;
        Listen(mGame);
        // Without a story the battle has begun before its state is told.
        OnGameStateChanged(mGame.pState);
    }

    private void OnGameStateChanged(GameState state)
    {
        // The state can arrive through the event as well as by the direct call in OnStateChanged,
        // so the flag lets the setup run just once.
        if (state != GameState.GAMEPLAY || mHasBegun)
        {
            return;
        }
        mHasBegun = true;
        if (mGame!._UiPowerUp != null)
        {
            mGame._UiPowerUp.SimulateCancel();
            // The player has none yet.
            mGame._UiPowerUp.pVisible = false;
        }
        pLetters._UiScrabble!.SetShuffleTrayState(WidgetState.INTERACTIVE);
        PrepareSpecials();
        // ShowStepText writes only to a visible panel, so this one must be shown before the first
        // step starts.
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
            // The victory is recorded at once, so it doesn't depend on the rewards being shown.
            UserState.AddTutorial(_TutIndexKeyName + WON);
        }
    }

    /// <summary>The player is about to see what the battle brings.</summary>
    private void OnRewardsReady()
    {
        if (mIsWon)
        {
            AnalyticAgent.LogOnBoardingEvent(EngineOnBoardingEvent.TUTORIAL_COMPLETE, _TutIndexKeyName, pStepIndex);
            Exit();
        }
    }

    /// <summary>The lesson is over with its battle. Without a victory the next one begins anew, with a lesson of its own.</summary>
    private void OnSceneLeft(string nextScene)
    {
        // A won lesson is completed here too, in case the scene changes before the rewards are
        // ready.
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
