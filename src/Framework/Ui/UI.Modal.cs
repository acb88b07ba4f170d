namespace Veltrix.Ui;

public partial class UI
{
    /// <summary>The topmost modal screen, or null if there is none.</summary>
    public static UI? _GlobalExclusiveUI;

    /// <summary>Whether the screen is a dialog with a message or a question, which the player may leave open for a while.</summary>
    public virtual bool pIsDialog => false;

    /// <summary>Makes the screen modal and darkens everything behind it.</summary>
    public virtual void SetExclusive() => SetExclusive(new Color(0f, 0f, 0f, 0.5f));

    /// <summary>Makes the screen modal: it is shown above all others, and a plain colour behind it catches all pointer input.</summary>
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
            UIManager.RemoveModal(this);
        }
    }

    /// <summary>Closes and destroys the screen. If it is modal, it stops blocking others at once.</summary>
    public void Dismiss()
    {
        UIManager.RemoveModal(this);
        Destroy(Owner);
    }
}
