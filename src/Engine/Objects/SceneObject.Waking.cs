namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>Activates several object hierarchies together: runs all creation hooks first, then all enable hooks.</summary>
    internal static void ActivateTogether(IReadOnlyList<SceneObject> roots)
    {
        foreach (SceneObject root in roots)
        {
            root.SetActiveInHierarchy(root.ShouldBeActive);
        }
        foreach (SceneObject root in roots)
        {
            root.RunCreatedHooks();
        }
        foreach (SceneObject root in roots)
        {
            root.RunEnabledHooks(true);
        }
    }
}
