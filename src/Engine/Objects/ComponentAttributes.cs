namespace Engine;

/// <summary>Names component types that are added to the same object before this one.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(params Type[] types) : Attribute
{
    public Type[] Types { get; } = types;
}

/// <summary>The order in which the frame hooks of component types run: lower numbers first; the default is 0.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}

/// <summary>Marks a property that content files can set and that copies of the object take over. Public fields don't need it.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class AuthoredAttribute : Attribute
{
    /// <summary>The name in content files, if it differs from the member's name.</summary>
    public string? Name { get; init; }
}

/// <summary>Marks a public field as state of the running game: content files can't set it, and copies of the object start without it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RunTimeAttribute : Attribute;
