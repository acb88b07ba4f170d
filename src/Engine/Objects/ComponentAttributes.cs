namespace Engine;

/// <summary>Components that are added to the same object before this one.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequiresAttribute(params Type[] types) : Attribute
{
    public Type[] Types { get; } = types;
}

/// <summary>The type's place among the frame hooks: lower numbers run first, 0 is usual.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class FrameOrderAttribute(int order) : Attribute
{
    public int Order { get; } = order;
}

/// <summary>Marks a property that content sets and copies take over. Public fields are authored without it.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class AuthoredAttribute : Attribute
{
    /// <summary>The name in content files, where it differs from the member's.</summary>
    public string? Name { get; init; }
}

/// <summary>Marks a public field that is state of the running game: content can't set it and copies start without it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class RunTimeAttribute : Attribute;
