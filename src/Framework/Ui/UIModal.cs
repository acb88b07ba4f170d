namespace Veltrix.Ui;

/// <summary>A screen that is modal while it is visible.</summary>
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
