using Veltrix.Ui;

namespace Veltrix.Core;

public abstract partial class LevelController
{
    /// <summary>The notices, in the order in which they are offered.</summary>
    public List<SceneObject?> _WaitList = [];

    /// <summary>Told "OnWaitListCompleted" when the last notice has ended.</summary>
    public List<SceneObject?> _WaitListCompletedNotifyList = [];

    private int mWaitIndex;
    private bool mIsNoticeDue;

    /// <summary>Raised when the last notice has ended.</summary>
    public static event Action? WaitListCompleted;

    public bool pWaitListCompleted => mWaitIndex >= _WaitList.Count;

    protected static bool pHasListeners => WaitListCompleted is not null;

    public bool IsWaitListCompleted() => pWaitListCompleted;

    /// <summary>Offers the next notice. It decides whether it has anything to say and ends itself.</summary>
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

    /// <summary>A notice has ended: the next one begins.</summary>
    public void OnWaitEnd()
    {
        mWaitIndex++;
        OnWaitBegin();
    }

    /// <summary>Begins anew with the first notice, as soon as somebody asks for it.</summary>
    protected void RestartNotices()
    {
        mWaitIndex = 0;
        mIsNoticeDue = false;
    }

    /// <summary>Whether there is room for a notice; one that is due waits for it.</summary>
    protected virtual bool CanBeginNotice() => true;

    /// <summary>Lets a notice begin; false when the object is none.</summary>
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
