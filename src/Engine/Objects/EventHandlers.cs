namespace Engine;

/// <summary>Finds the objects that handle a kind of event and tells them. Only components that are at work count.</summary>
internal static class EventHandlers
{
    /// <summary>The nearest object at or above a place in the tree that handles a kind of event.</summary>
    public static SceneObject? FindHandler<THandler>(this SceneObject? from) where THandler : class
    {
        if (from == null)
        {
            return null;
        }
        for (Transform? at = from.Transform; at is not null; at = at.Parent)
        {
            IReadOnlyList<Component> components = at.Owner.Components;
            for (int i = 0; i < components.Count; i++)
            {
                if (components[i] is THandler && components[i].IsActiveAndEnabled)
                {
                    return at.Owner;
                }
            }
        }
        return null;
    }

    /// <summary>Calls the handlers of a kind on one object; it may be none or gone. A failure is logged and the others still hear of it.</summary>
    public static void Send<THandler, TWhat>(this SceneObject? target, TWhat what, Action<THandler, TWhat> call) where THandler : class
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
                    call(handler, what);
                }
                catch (Exception failure)
                {
                    EngineLog.Exception(failure, target);
                }
            }
        }
    }
}
