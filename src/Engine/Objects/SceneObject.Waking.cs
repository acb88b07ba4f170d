namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>Brings several trees to life as one: all creation hooks first, then all enable hooks.</summary>
    internal static void WakeTogether(IReadOnlyList<SceneObject> roots)
    {
        foreach (SceneObject root in roots)
        {
            root.SetActiveInHierarchy(root.IsMeantActive);
        }
        foreach (SceneObject root in roots)
        {
            root.WakeCreated();
        }
        foreach (SceneObject root in roots)
        {
            root.SwitchHooks(true);
        }
    }
}
