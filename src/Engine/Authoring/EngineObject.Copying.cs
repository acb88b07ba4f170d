namespace Engine;

public abstract partial class EngineObject
{
    /// <summary>
    /// Copies a scene object, a component with its object, or an asset. References inside the copied tree point into
    /// the copy; assets stay shared. Creation and enable hooks of an active copy run before this returns.
    /// </summary>
    public static T Instantiate<T>(T original, Transform? parent = null, bool keepWorldPlacement = false)
        where T : EngineObject => Copier.Copy(original, parent, keepWorldPlacement);
}
