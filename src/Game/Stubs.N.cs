/*
 * Turns a static call into an exit event for any subscribers.
 */
using Veltrix.Ui;

namespace Brindlemoor.Events;

public class UISoloTitanEventNotification : UI
{
    public static event Action? OnExit;

    public static void ShowSoloTitanEventNotification() => OnExit?.Invoke();
}
