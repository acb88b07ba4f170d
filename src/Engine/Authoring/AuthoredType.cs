using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// The members of a type that content sets and copies take over: public fields but for delegates, constants and those
/// marked as run-time state, and properties (or non-public fields) marked as authored.
/// </summary>
internal sealed class AuthoredType
{
    private static readonly Dictionary<Type, AuthoredType> Known = [];

    /// <summary>Compiling takes as long as hundreds of slow copies; most types of a screen are copied only once or twice.</summary>
    private const int CopiesBeforeCompiling = 8;

    private readonly Dictionary<string, AuthoredMember> byName = [];
    private MemberCopier? compiled;
    private int copies;

    private AuthoredType(Type type)
    {
        Type = type;
        Collect(type);
        Members = [.. byName.Values];
    }

    public Type Type { get; }

    public IReadOnlyList<AuthoredMember> Members { get; }

    /// <summary>Copies all authored members from one instance to another.</summary>
    public void Copy(object original, object copy, CopyRun run)
    {
        if (compiled is null && ++copies > CopiesBeforeCompiling)
        {
            compiled = MemberCopierBuilder.Build(this);
        }
        if (compiled is not null)
        {
            compiled(original, copy, run);
            return;
        }
        foreach (AuthoredMember member in Members)
        {
            if (member.CanSet)
            {
                member.Set(copy, run.Value(member.Get(original)));
            }
            else
            {
                run.Fill(member.Get(original), member.Get(copy));
            }
        }
    }

    public static AuthoredType Of(Type type)
    {
        lock (Known)
        {
            if (!Known.TryGetValue(type, out AuthoredType? authored))
            {
                authored = new AuthoredType(type);
                Known.Add(type, authored);
            }
            return authored;
        }
    }

    /// <summary>The member of a name; one that differs in letter case only will do.</summary>
    public AuthoredMember? Find(string name) =>
        byName.GetValueOrDefault(name) ?? Members.FirstOrDefault(member => member.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>The type of an array's or a list's entries; none for other types.</summary>
    public static Type? ElementOf(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0] : null;

    /// <summary>Whether values of a type can be written in content and copied. What cannot is state of the running game.</summary>
    public static bool IsAuthorable(Type type)
    {
        if (type.IsArray)
        {
            return type.GetArrayRank() == 1 && IsAuthorable(type.GetElementType()!);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            return IsAuthorable(type.GenericTypeArguments[0]);
        }
        if (type.IsPointer || type.IsByRefLike || type.IsInterface || type == typeof(object) || typeof(Delegate).IsAssignableFrom(type))
        {
            return false;
        }
        return type.IsValueType || type == typeof(string) || typeof(EngineObject).IsAssignableFrom(type) || typeof(BoundCalls).IsAssignableFrom(type) || IsRecord(type);
    }

    /// <summary>Whether a class is a plain bundle of values that can be made empty and then filled.</summary>
    private static bool IsRecord(Type type) =>
        type.Namespace?.StartsWith("System", StringComparison.Ordinal) != true && !typeof(IEnumerable).IsAssignableFrom(type)
        && (type.IsAbstract || type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes) is not null);

    private void Collect(Type type)
    {
        if (type.BaseType is { } above && above != typeof(object) && above != typeof(ValueType))
        {
            Collect(above);
        }
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (FieldInfo field in type.GetFields(own))
        {
            bool isWanted = (field.IsPublic && !field.IsInitOnly && !field.IsDefined(typeof(RunTimeAttribute))) || field.IsDefined(typeof(AuthoredAttribute));
            if (isWanted && IsAuthorable(field.FieldType))
            {
                Add(new AuthoredMember(field));
            }
        }
        foreach (PropertyInfo property in type.GetProperties(own))
        {
            if (property.GetCustomAttribute<AuthoredAttribute>(inherit: true) is { } mark)
            {
                Add(new AuthoredMember(property, mark));
            }
        }
    }

    private void Add(AuthoredMember member) => byName[member.Name] = member;
}
