namespace Veltrix.Ui;

/// <summary>A screen that keeps taps from all others while it is shown.</summary>
public abstract class UIModal : UI
{
    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (newVisible)
        {
            SetExclusive();
        }
        else
        {
            RemoveExclusive();
        }
    }
}
