namespace Veltrix.Ui;

public partial class UI
{
    /// <summary>Takes a widget over from its former owner.</summary>
    public virtual void AddWidget(UIWidget widget)
    {
        widget.LeaveOwner();
        pChildWidgets.Add(widget);
        widget.Transform.SetParent(_ProxyTransform);
        widget.pEventTarget = pEventReceiver;
        widget.Initialize(this, null);
    }

    public virtual void RemoveWidget(UIWidget widget, bool destroy = true, bool removeReferences = true)
    {
        if (widget.pParentWidget == null && widget.pParentUI == this && pChildWidgets.Remove(widget))
        {
            widget.LetGo(destroy, removeReferences);
        }
    }

    public virtual void ClearChildren()
    {
        pChildWidgets.ForEach(widget => Destroy(widget.Owner));
        pChildWidgets.Clear();
        pChildUIs.ForEach(ui => Destroy(ui.Owner));
        pChildUIs.Clear();
    }

    public void AddUI(UI ui)
    {
        if (ui.pParentUI != null)
        {
            ui.pParentUI.RemoveUI(ui, destroy: false);
        }
        pChildUIs.Add(ui);
        ui.Transform.SetParent(_ProxyTransform);
        ui.pEventTarget = pEventReceiver;
        ui.Initialize(this);
        ui.TriggerOnInitializeRecursive();
    }

    public void RemoveUI(UI ui, bool destroy = true)
    {
        if (ui.pParentUI != this || !pChildUIs.Remove(ui))
        {
            return;
        }
        if (destroy)
        {
            Destroy(ui.Owner);
            return;
        }
        ui.Transform.SetParent(null);
        ui.pEventTarget = null;
        ui.Initialize(null);
    }

    public int FindUIIndex(UI ui) => pChildUIs.IndexOf(ui);

    public UI? GetUIAt(int index) => index < pChildUIs.Count ? pChildUIs[index] : null;

    /// <summary>Lets a widget go to its next owner, whatever removing does in this kind of screen.</summary>
    internal virtual void HandOver(UIWidget widget) => pChildWidgets.Remove(widget);
}
