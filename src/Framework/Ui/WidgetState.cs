namespace Veltrix.Ui;

/// <summary>How an element takes input; along the tree the lowest value wins.</summary>
public enum WidgetState
{
    DISABLED,
    NOT_INTERACTIVE,
    INTERACTIVE,
}
