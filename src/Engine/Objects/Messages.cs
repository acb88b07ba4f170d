namespace Engine;

/// <summary>Calls methods of components by name.</summary>
internal static class Messages
{
    /// <summary>Calls the method on one component; false when it has none that takes the argument.</summary>
    public static bool SendTo(Component receiver, string message, object? argument) => throw new NotImplementedException();
}
