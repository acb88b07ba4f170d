namespace Engine;

/// <summary>A call that content binds to an event: a component, the name of one of its methods, and an optional argument.</summary>
public sealed class BoundCall
{
    private readonly object? argument;

    /// <summary>Creates a call that passes on the event's value.</summary>
    public BoundCall(Component? target, string method)
    {
        Target = target;
        Method = method;
    }

    /// <summary>Creates a call with its own argument, which replaces the event's value.</summary>
    public BoundCall(Component? target, string method, object? argument)
        : this(target, method)
    {
        this.argument = argument;
        HasArgument = true;
    }

    public Component? Target { get; }

    public string Method { get; }

    public bool HasArgument { get; }

    public object? Argument => argument;

    internal BoundCall WithTarget(Component? target) => HasArgument ? new BoundCall(target, Method, argument) : new BoundCall(target, Method);

    internal void Invoke(object? eventValue)
    {
        if (Target != null && !Messages.SendTo(Target!, Method, HasArgument ? argument : eventValue))
        {
            EngineLog.Error(
                $"{Target} has no method \"{Method}\" that takes the argument of the event bound to it; correct the content or the method.", Target);
        }
    }
}
