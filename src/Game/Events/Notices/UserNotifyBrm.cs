using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// A notice that the hub offers the player. It decides itself whether it has anything to say, and ends once: at once, or when
/// its screen has closed. What ends after the player has gone elsewhere no longer counts.
/// </summary>
public abstract class UserNotifyBrm : Component
{
    private CommonLevelBrm? mCommonLevel;
    private Action? mStopListening;
    private bool mIsRunning;
    private bool mHasGear;

    protected static bool pIsAtHome => StateManager.pInstance != null && StateManager.pInstance.pState == HubState.MAIN;

    public void OnWaitBegin(SceneObject parentObj)
    {
        mCommonLevel = parentObj.Get<CommonLevelBrm>();
        mIsRunning = true;
        mHasGear = true;
        UICursorManager.ShowExclusiveLoadingGear(true);
        try
        {
            OnWaitBeginImpl();
        }
        catch (Exception failure)
        {
            // What is wrong with one notice keeps neither the player nor the next ones waiting.
            EngineLog.Exception(failure, this);
            OnWaitEnd();
        }
    }

    public void OnWaitEnd()
    {
        if (mCommonLevel != null && !mIsRunning)
        {
            return;
        }
        Drop();
        Enabled = false;
        if (mCommonLevel == null)
        {
            VlxDebug.LogError("OnWaitEnd call without parent object or Object is corrupted!!! ");
            return;
        }
        mCommonLevel.OnWaitEnd();
    }

    /// <summary>Nobody waits for the notice any longer.</summary>
    public void Drop()
    {
        mIsRunning = false;
        mStopListening?.Invoke();
        mStopListening = null;
        HideGear();
    }

    /// <summary>Whether the player has learnt enough not to be disturbed by news at this level of the first land.</summary>
    /// <param name="level">The level that is next; -1 for none.</param>
    /// <param name="isDone">Tells whether a tutorial was done, by its key.</param>
    public static bool AreTutorialsCompleted(int level, GameData keys, Func<string, bool> isDone) =>
        isDone(keys._SummonsTutorialTutorialKey) || (level != 3 && isDone(level == 2 ? keys._EvolveTutorialKey : keys._TrainingTutorialKey));

    /// <summary>Before the first level is won there is enough to see, whatever was learnt.</summary>
    protected static bool AreTutorialsCompleted() => PlayerProgress.FindPlace().Level is not 0 and var level && AreTutorialsCompleted(level, GameData.pInstance!, UserState.TutorialComplete);

    protected abstract void OnWaitBeginImpl();

    /// <summary>Takes the gear of the notice away; another one may be that of a screen to which the player is on the way.</summary>
    protected void HideGear()
    {
        if (mHasGear)
        {
            mHasGear = false;
            UICursorManager.ShowExclusiveLoadingGear(false);
        }
    }

    /// <summary>Opens a screen. When that tells that it has closed, or could not be opened, something else follows or the notice ends.</summary>
    protected void Open(Action open, Action<Action> listen, Action<Action> stopListening, Action? then = null)
    {
        HideGear();
        then ??= OnWaitEnd;
        mStopListening?.Invoke();
        listen(then);
        mStopListening = () => stopListening(then);
        ScreenRequest.Offer(open);
    }
}
