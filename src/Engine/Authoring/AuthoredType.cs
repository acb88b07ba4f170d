using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// The members of a type that content can set and that are copied: public fields, except delegates, read-only fields and those marked
/// as run-time state, and properties or non-public fields marked as authored.
/// </summary>
internal sealed class AuthoredType
{
    private static readonly Dictionary<Type, AuthoredType> Cache = [];

    /// <summary>
    /// The number of slow copies after which copying is compiled. Compiling takes as long as hundreds of them, and most types are
    /// copied only once or twice.
    /// </summary>
    private const int CopiesBeforeCompiling = 8;

    private readonly Dictionary<string, AuthoredMember> byName = [];
    private MemberCopier? compiledCopier;
    private int slowCopyCount;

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
        if (compiledCopier is null && ++slowCopyCount > CopiesBeforeCompiling)
        {
            compiledCopier = MemberCopierBuilder.Build(this);
        }
        if (compiledCopier is not null)
        {
            compiledCopier(original, copy, run);
            return;
        }
        foreach (AuthoredMember member in Members)
        {
            if (member.CanSet)
            {
                member.Set(copy, run.CopyValue(member.Get(original)));
            }
            else
            {
                run.Fill(member.Get(original), member.Get(copy));
            }
        }
    }

    public static AuthoredType Get(Type type)
    {
        lock (Cache)
        {
            if (!Cache.TryGetValue(type, out AuthoredType? authored))
            {
                authored = new AuthoredType(type);
                Cache.Add(type, authored);
            }
            return authored;
        }
    }

    /// <summary>Finds a member by its name. If there is no exact match, letter case is ignored.</summary>
    public AuthoredMember? Find(string name) =>
        byName.GetValueOrDefault(name) ?? Members.FirstOrDefault(member => member.Name.Equals(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Returns the type of an array's or a list's elements; null for other types.</summary>
    public static Type? FindElementType(Type type) => type.IsArray ? type.GetElementType()
        : type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>) ? type.GenericTypeArguments[0] : null;

    /// <summary>Whether values of a type can be written in content and copied. Other types hold the state of the running game.</summary>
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
        return type.IsValueType
            || type == typeof(string)
            || typeof(EngineObject).IsAssignableFrom(type)
            || typeof(BoundCalls).IsAssignableFrom(type)
            || IsRecord(type);
    }

    /// <summary>Whether a class is a simple record that can be created empty and then filled.</summary>
    private static bool IsRecord(Type type) =>
        type.Namespace?.StartsWith("System", StringComparison.Ordinal) != true && !typeof(IEnumerable).IsAssignableFrom(type)
        && (type.IsAbstract || type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes) is not null);

    private void Collect(Type type)
    {
        if (type.BaseType is { } baseType && baseType != typeof(object) && baseType != typeof(ValueType))
        {
            Collect(baseType);
        }
        const BindingFlags declaredMembers = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        foreach (FieldInfo field in type.GetFields(declaredMembers))
        {
            bool isAuthored = (field.IsPublic && !field.IsInitOnly && !field.IsDefined(typeof(RunTimeAttribute))) || field.IsDefined(typeof(AuthoredAttribute));
            if (isAuthored && IsAuthorable(field.FieldType))
            {
                Add(new AuthoredMember(field));
            }
        }
        foreach (PropertyInfo property in type.GetProperties(declaredMembers))
        {
            if (property.GetCustomAttribute<AuthoredAttribute>(inherit: true) is { } attribute)
            {
                Add(new AuthoredMember(property, attribute));
            }
        }
    }

    private void Add(AuthoredMember member) => byName[member.Name] = member;
}
