namespace Veltrix.Ui;

/// <summary>How an element takes input. An element's effective state is the lowest of its own and those of its parents.</summary>
public enum WidgetState
{
    DISABLED,
    NOT_INTERACTIVE,
    INTERACTIVE,
}
