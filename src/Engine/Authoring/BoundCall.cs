namespace Engine;

/// <summary>A call that content binds to an event: a component, the name of a method of it, and perhaps an argument.</summary>
public sealed class BoundCall
{
    private readonly object? argument;

    /// <summary>A call that hands on what the event tells.</summary>
    public BoundCall(Component? target, string method)
    {
        Target = target;
        Method = method;
    }

    /// <summary>A call that has its own argument, whatever the event tells.</summary>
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

    internal BoundCall Aimed(Component? target) => HasArgument ? new BoundCall(target, Method, argument) : new BoundCall(target, Method);

    internal void Make(object? told)
    {
        if (Target != null && !Messages.SendTo(Target!, Method, HasArgument ? argument : told))
        {
            EngineLog.Error($"{Target} has no method \"{Method}\" that can take the call which is bound to it; correct the content or the method.", Target);
        }
    }
}
