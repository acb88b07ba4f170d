namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// Calls a method by name on every component of this object that has it, also a non-public or inherited one. A method
    /// without parameters takes a message with an argument too. An inactive object receives nothing.
    /// </summary>
    public void Send(string message, object? argument = null, bool needsReceiver = false)
    {
    }

    /// <summary>Sends a message to this object and all active ones below it.</summary>
    public void SendBelow(string message, object? argument = null, bool needsReceiver = false)
    {
    }
}
