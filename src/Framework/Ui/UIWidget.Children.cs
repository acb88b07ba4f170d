namespace Veltrix.Ui;

public partial class UIWidget
{
    /// <summary>Takes a widget over from its former owner.</summary>
    public void AddWidget(UIWidget widget)
    {
        widget.LeaveOwner();
        pChildWidgets.Add(widget);
        widget.Transform.SetParent(_ProxyTransform);
        widget.pEventTarget = pEventTarget;
        widget.Initialize(pParentUI, this);
    }

    public void RemoveWidget(UIWidget widget, bool destroy = true, bool removeReferences = true)
    {
        if (widget.pParentWidget == this && pChildWidgets.Remove(widget))
        {
            widget.pParentWidget = null;
            widget.LetGo(destroy, removeReferences);
        }
    }

    public void ClearChildren()
    {
        pChildWidgets.ForEach(widget => Destroy(widget.Owner));
        pChildWidgets.Clear();
    }

    /// <summary>A copy with the same content, added to the same owner or left without one.</summary>
    public UIWidget Duplicate(bool autoAdd = false)
    {
        UIWidget copy = Instantiate(this, autoAdd ? Transform.Parent : null);
        copy.Transform.LocalPosition = Transform.LocalPosition;
        copy.Transform.LocalRotation = Transform.LocalRotation;
        copy.Transform.LocalScale = Transform.LocalScale;
        if (!autoAdd)
        {
            copy.pEventTarget = null;
            copy.Initialize(null, null);
        }
        else if (pParentWidget != null)
        {
            pParentWidget.AddWidget(copy);
        }
        else if (pParentUI != null)
        {
            pParentUI.AddWidget(copy);
        }
        return copy;
    }

    /// <summary>Takes the widget off its owner's list; everything else about it stays until the next owner changes it.</summary>
    internal void LeaveOwner()
    {
        if (pParentWidget != null)
        {
            pParentWidget.RemoveWidget(this, destroy: false, removeReferences: false);
        }
        else if (pParentUI != null)
        {
            pParentUI.HandOver(this);
        }
    }

    /// <summary>Destroys a widget that left its owner, or sets it free.</summary>
    internal void LetGo(bool destroy, bool removeReferences)
    {
        if (destroy)
        {
            Destroy(Owner);
        }
        else if (removeReferences)
        {
            Transform.SetParent(null);
            pEventTarget = null;
            Initialize(null, null);
        }
    }
}
