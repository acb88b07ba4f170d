namespace Engine;

public sealed partial class SceneObject
{
    /// <summary>
    /// Calls a method by name on every component of this object that has it, including non-public and inherited methods. A method
    /// without parameters is called even if there is an argument. An inactive object receives nothing.
    /// </summary>
    public void Send(string message, object? argument = null, bool needsReceiver = false)
    {
        bool isReceived = false;
        // Components that are added meanwhile don't receive the message.
        int count = components.Count;
        for (int i = 0; i < count && i < components.Count && ActiveInHierarchy; i++)
        {
            isReceived |= !components[i].IsDestroyed && Messages.SendTo(components[i], message, argument);
        }
        CheckReceived(isReceived || !needsReceiver, message);
    }

    /// <summary>Sends a message to this object and all active objects below it.</summary>
    public void SendBelow(string message, object? argument = null, bool needsReceiver = false)
    {
        bool isReceived = false;
        using ComponentWalk walk = ComponentWalk.Over(this);
        foreach (Component component in walk)
        {
            isReceived |= !component.IsDestroyed && component.Owner.ActiveInHierarchy && Messages.SendTo(component, message, argument);
        }
        CheckReceived(isReceived || !needsReceiver, message);
    }

    private void CheckReceived(bool isFine, string message)
    {
        if (!isFine)
        {
            EngineLog.Error(
                ActiveInHierarchy
                    ? $"\"{Name}\" got the message \"{message}\", but none of its components has a method of that name that takes the argument."
                    : $"\"{Name}\" is not active and did not get the message \"{message}\".",
                this);
        }
    }
}
