using System.Reflection;

namespace Engine;

/// <summary>A field or property that content can set and that is copied with its object.</summary>
internal sealed class AuthoredMember
{
    private readonly MemberInfo member;

    public AuthoredMember(FieldInfo field)
    {
        member = field;
        Type = field.FieldType;
        CanSet = true;
        Name = field.GetCustomAttribute<AuthoredAttribute>()?.Name ?? field.Name;
    }

    public AuthoredMember(PropertyInfo property, AuthoredAttribute attribute)
    {
        member = property;
        Type = property.PropertyType;
        CanSet = property.SetMethod is not null;
        Name = attribute.Name ?? property.Name;
    }

    /// <summary>The member's name in content files.</summary>
    public string Name { get; }

    public Type Type { get; }

    /// <summary>False for a property that always has the same object. Content and copies then fill that object.</summary>
    public bool CanSet { get; }

    public MemberInfo Info => member;

    public object? Get(object owner) => member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)member).GetValue(owner);

    public void Set(object owner, object? value)
    {
        if (member is FieldInfo field)
        {
            field.SetValue(owner, value);
        }
        else
        {
            ((PropertyInfo)member).SetValue(owner, value);
        }
    }
}
