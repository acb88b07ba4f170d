namespace Veltrix.Core;

/// <summary>What both kinds of single managers do about their scene and about second copies.</summary>
internal static class SingleInstance
{
    public static void Keep(Component manager, bool isPersistent)
    {
        if (isPersistent)
        {
            Runtime.Current.Scenes.Keep(manager.Owner);
        }
    }

    /// <summary>Removes a manager that starts while another is there. Copies that were removed before no longer count, so one always stays.</summary>
    public static void RemoveIfSecond<T>(Component manager) where T : Component
    {
        if (Finder.AllOfType<T>().Length > 1)
        {
            EngineLog.Info(manager.Owner.Name + " has been destroyed because another object already has the same component.", manager);
            EngineObject.Destroy(manager.Owner);
        }
    }
}
