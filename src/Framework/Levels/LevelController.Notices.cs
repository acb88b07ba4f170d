using Veltrix.Ui;

namespace Veltrix.Core;

public abstract partial class LevelController
{
    /// <summary>The notices, in the order in which they begin.</summary>
    public List<SceneObject?> _WaitList = [];

    /// <summary>Objects that receive "OnWaitListCompleted" when the last notice has ended.</summary>
    public List<SceneObject?> _WaitListCompletedNotifyList = [];

    private int mWaitIndex;
    private bool mIsNoticeDue;

    /// <summary>Raised when the last notice has ended.</summary>
    public static event Action? WaitListCompleted;

    public bool pWaitListCompleted => mWaitIndex >= _WaitList.Count;

    protected static bool pHasListeners => WaitListCompleted is not null;

    public bool IsWaitListCompleted() => pWaitListCompleted;

    /// <summary>Begins the next notice. The notice decides whether it has anything to show, and reports when it has ended.</summary>
    public void OnWaitBegin()
    {
        mIsNoticeDue = !CanBeginNotice();
        if (mIsNoticeDue)
        {
            return;
        }
        for (; mWaitIndex < _WaitList.Count; mWaitIndex++)
        {
            SceneObject? entry = _WaitList[mWaitIndex];
            if (entry == null)
            {
                VlxDebug.LogError("Null object in _WaitList!!! " + Name, 0);
            }
            else if (BeginNotice(entry))
            {
                return;
            }
            else
            {
                VlxDebug.LogError("Null Component in _WaitList!!! " + entry.Name, 0);
            }
        }
        UICursorManager.SetCursor("Arrow", true);
        foreach (SceneObject? listener in _WaitListCompletedNotifyList)
        {
            if (listener != null)
            {
                listener.Send("OnWaitListCompleted");
            }
        }
        WaitListCompleted?.Invoke();
        OnNoticesEnded();
    }

    /// <summary>Called when a notice has ended; begins the next one.</summary>
    public void OnWaitEnd()
    {
        mWaitIndex++;
        OnWaitBegin();
    }

    /// <summary>Makes the next call of <see cref="OnWaitBegin"/> start with the first notice again.</summary>
    protected void RestartNotices()
    {
        mWaitIndex = 0;
        mIsNoticeDue = false;
    }

    /// <summary>Whether a notice can begin now; if not, it waits.</summary>
    protected virtual bool CanBeginNotice() => true;

    /// <summary>Begins a notice; returns false if the object is not one.</summary>
    protected abstract bool BeginNotice(SceneObject entry);

    protected virtual void OnNoticesEnded()
    {
    }

    private void BeginDueNotice()
    {
        if (mIsNoticeDue)
        {
            OnWaitBegin();
        }
    }
}
