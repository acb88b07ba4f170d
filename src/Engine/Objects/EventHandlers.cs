namespace Engine;

/// <summary>Finds the objects that handle a type of event and calls their handlers. Only active and enabled components count.</summary>
internal static class EventHandlers
{
    /// <summary>Returns the nearest object, from this one upwards in the hierarchy, that handles a type of event.</summary>
    public static SceneObject? FindHandler<THandler>(this SceneObject? start) where THandler : class
    {
        if (start == null)
        {
            return null;
        }
        for (Transform? current = start.Transform; current is not null; current = current.Parent)
        {
            IReadOnlyList<Component> components = current.Owner.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is THandler && components[i].IsActiveAndEnabled)
                {
                    return current.Owner;
                }
            }
        }
        return null;
    }

    /// <summary>
    /// Calls all handlers of a type on an object, which may be null or destroyed. An exception is logged, and the other handlers are
    /// still called.
    /// </summary>
    public static void CallHandlers<THandler, TEvent>(this SceneObject? target, TEvent eventData, Action<THandler, TEvent> call) where THandler : class
    {
        if (target == null)
        {
            return;
        }
        IReadOnlyList<Component> components = target.Components;
        for (int i = 0; i < components.Count; i++)
        {
            if (components[i] is THandler handler && components[i].IsActiveAndEnabled)
            {
                try
                {
                    call(handler, eventData);
                }
                catch (Exception failure)
                {
                    EngineLog.Exception(failure, target);
                }
            }
        }
    }
}
