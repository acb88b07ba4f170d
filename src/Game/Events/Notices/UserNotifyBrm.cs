using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>
/// Base of the notices that the hub shows to the player. Each one decides whether it has something to show, and reports its end
/// exactly once: immediately, or when its screen has closed. The end is ignored if the player has gone elsewhere by then.
/// </summary>
public abstract class UserNotifyBrm : Component
{
    private CommonLevelBrm? mCommonLevel;
    private Action? mStopListening;
    private bool mIsRunning;
    private bool mHasGear;

    protected static bool pIsInMainHub => StateManager.pInstance != null && StateManager.pInstance.pState == HubState.MAIN;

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
        catch (Exception exception)
        {
            // An error in one notice must not block the player or the next notices.
            EngineLog.Exception(exception, this);
            OnWaitEnd();
        }
    }

    public void OnWaitEnd()
    {
        if (mCommonLevel != null && !mIsRunning)
        {
            return;
        }
        Cancel();
        Enabled = false;
        if (mCommonLevel == null)
        {
            VlxDebug.LogError("OnWaitEnd call without parent object or Object is corrupted!!! ");
            return;
        }
        mCommonLevel.OnWaitEnd();
    }

    /// <summary>Cancels the notice, because the hub no longer waits for it.</summary>
    public void Cancel()
    {
        mIsRunning = false;
        mStopListening?.Invoke();
        mStopListening = null;
        HideGear();
    }

    /// <summary>Whether the player has completed the tutorial that allows notices at this level. The one for summons allows them at every level.</summary>
    /// <param name="level">Index of the next level; -1 if there is none.</param>
    /// <param name="isDone">Returns whether the tutorial with this key was completed.</param>
    public static bool AreTutorialsCompleted(int level, GameData keys, Func<string, bool> isDone) =>
        isDone(keys._SummonsTutorialTutorialKey) || (level != 3 && isDone(level == 2 ? keys._EvolveTutorialKey : keys._TrainingTutorialKey));

    /// <summary>Whether the logged-in player has completed the tutorial that allows notices. Always false before the first level is won.</summary>
    protected static bool AreTutorialsCompleted() =>
        PlayerProgress.GetProgressIndices().Level is not 0 and var level && AreTutorialsCompleted(level, GameData.pInstance!, UserState.TutorialComplete);

    protected abstract void OnWaitBeginImpl();

    /// <summary>Hides the loading gear if this notice has shown it; otherwise it may belong to a screen that the player is opening.</summary>
    protected void HideGear()
    {
        if (mHasGear)
        {
            mHasGear = false;
            UICursorManager.ShowExclusiveLoadingGear(false);
        }
    }

    /// <summary>
    /// Opens a screen. When it reports that it has closed or could not be opened, <paramref name="then"/> is called; without it the
    /// notice ends.
    /// </summary>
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
