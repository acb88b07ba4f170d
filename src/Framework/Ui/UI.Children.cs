/*
 * Moves widgets and child screens into and out of a screen. Adding takes the part from its former
 * owner, lists it, puts it below the proxy transform, points its events at this screen's receiver
 * and then initializes it, so that it picks up this screen's visibility and state.
 */
namespace Veltrix.Ui;

public partial class UI
{
    /// <summary>Adds a widget and removes it from its former owner.</summary>
    public virtual void AddWidget(UIWidget widget)
    {
        widget.UnregisterFromOwner();
        pChildWidgets.Add(widget);
        widget.Transform.SetParent(_ProxyTransform);
        widget.pEventTarget = pEventReceiver;
        widget.Initialize(this, null);
    }

    public virtual void RemoveWidget(UIWidget widget, bool destroy = true, bool removeReferences = true)
    {
        // Accepts direct children only: a widget nested in another widget has a pParentWidget and
        // is left alone.
        if (widget.pParentWidget == null && widget.pParentUI == this && pChildWidgets.Remove(widget))
        {
            widget.DestroyOrDetach(destroy, removeReferences);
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
        // Comes after Initialize, when the parts below are collected. A screen that already had
        // its OnInitialize call does not get it again when it moves here.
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

    /// <summary>
    /// An index past the end gives null, but a negative one throws.
    /// </summary>
    public UI? GetUIAt(int index) => index < pChildUIs.Count ? pChildUIs[index] : null;

    /// <summary>Removes a widget that moves to another owner. Unlike <see cref="RemoveWidget"/>, does not destroy, detach or reuse it.</summary>
    internal virtual void UnregisterWidget(UIWidget widget) => pChildWidgets.Remove(widget);
}
