namespace Veltrix.Ui;

public partial class UIWidget
{
    /// <summary>Adds a widget and removes it from its former owner.</summary>
    public void AddWidget(UIWidget widget)
    {
        widget.UnregisterFromOwner();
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
            widget.DestroyOrDetach(destroy, removeReferences);
        }
    }

    public void ClearChildren()
    {
        pChildWidgets.ForEach(widget => Destroy(widget.Owner));
        pChildWidgets.Clear();
    }

    /// <summary>Copies the widget with its content. With <paramref name="autoAdd"/>, the copy is added to the same owner.</summary>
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

    /// <summary>Removes the widget from its owner's list. Everything else stays the same until the next owner changes it.</summary>
    internal void UnregisterFromOwner()
    {
        if (pParentWidget != null)
        {
            pParentWidget.RemoveWidget(this, destroy: false, removeReferences: false);
        }
        else if (pParentUI != null)
        {
            pParentUI.UnregisterWidget(this);
        }
    }

    /// <summary>Destroys a widget that was removed from its owner, or detaches it, depending on the parameters.</summary>
    internal void DestroyOrDetach(bool destroy, bool removeReferences)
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
