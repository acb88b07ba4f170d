using System.Reflection;

namespace Engine;

/// <summary>A field or property that content sets and that copies take over.</summary>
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

    public AuthoredMember(PropertyInfo property, AuthoredAttribute mark)
    {
        member = property;
        Type = property.PropertyType;
        CanSet = property.SetMethod is not null;
        Name = mark.Name ?? property.Name;
    }

    /// <summary>The name in content files.</summary>
    public string Name { get; }

    public Type Type { get; }

    /// <summary>False for a property that always holds the same object; content and copies fill that.</summary>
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
