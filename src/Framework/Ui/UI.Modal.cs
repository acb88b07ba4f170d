namespace Veltrix.Ui;

public partial class UI
{
    /// <summary>The screen on top of the modal stack, none when no modal screen is up.</summary>
    public static UI? _GlobalExclusiveUI;

    /// <summary>Makes the screen modal above a half-transparent black.</summary>
    public virtual void SetExclusive() => SetExclusive(new Color(0f, 0f, 0f, 0.5f));

    /// <summary>Makes the screen modal: a plain colour behind it catches every pointer, and it lies above all others.</summary>
    public void SetExclusive(Color color)
    {
        ImageElement? blocker = Get<ImageElement>();
        if (blocker == null)
        {
            blocker = Owner.Add<ImageElement>();
        }
        blocker.Sprite = null;
        blocker.Color = color;
        blocker.CatchesPointer = true;
        UIManager? manager = UIManager.pInstance;
        if (manager != null)
        {
            manager.AddToExclusiveListOnTop(this);
        }
    }

    public void RemoveExclusive()
    {
        Destroy(Get<ImageElement>());
        UIManager? manager = UIManager.pInstance;
        if (manager != null)
        {
            manager.RemoveFromExclusiveList(this);
        }
        else
        {
            UIManager.Forget(this);
        }
    }

    /// <summary>Takes the screen away for good. A modal one is off the stack at once.</summary>
    public void Dismiss()
    {
        UIManager.Forget(this);
        Destroy(Owner);
    }
}
