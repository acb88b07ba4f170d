namespace Engine;

/// <summary>Copies living objects and templates alike.</summary>
internal static class Copier
{
    public static T Copy<T>(T original, Transform? parent, bool keepWorldPlacement) where T : EngineObject =>
        throw new NotImplementedException();
}
