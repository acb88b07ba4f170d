using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// The types that content can use by their short names: those of the engine and of the assemblies that were added. If several types
/// have the same short name, content must add as much of the namespace as is needed to tell them apart.
/// </summary>
public sealed class ContentTypes
{
    private readonly Dictionary<string, List<Type>> byName = new(StringComparer.Ordinal);
    private readonly HashSet<Assembly> assemblies = [];

    internal ContentTypes() => Add(typeof(ContentTypes).Assembly);

    /// <summary>The engine's assembly and those that were added.</summary>
    public IReadOnlyCollection<Assembly> Assemblies => assemblies;

    /// <summary>Allows content to use the component, asset and record types of assemblies.</summary>
    public void Add(params ReadOnlySpan<Assembly> added)
    {
        foreach (Assembly assembly in added)
        {
            if (assemblies.Add(assembly))
            {
                AddTypes(assembly);
            }
        }
    }

    /// <summary>Returns all types of a kind that content can use.</summary>
    public IEnumerable<Type> GetAll(Type kind) => byName.Values.SelectMany(static t => t).Where(kind.IsAssignableFrom);

    /// <summary>Returns the type with a name and kind, or null unless there is exactly one.</summary>
    internal Type? Find(string name, Type kind) => FindAll(name, kind) is [var only] ? only : null;

    /// <summary>Returns the type with a name and kind. If there is none, or more than one, it returns null and the reason.</summary>
    internal Type? Find(string name, Type kind, out string reason)
    {
        List<Type> found = FindAll(name, kind);
        reason = found.Count switch
        {
            1 => "",
            0 => $"There is no {Describe(kind)} \"{name}\".{NearestName.Suggest(name, GetAll(kind).Select(static t => t.Name))}",
            _ => $"\"{name}\" can mean {string.Join(" or ", found.Select(GetFullName))}: write more of the name.",
        };
        return found.Count == 1 ? found[0] : null;
    }

    private List<Type> FindAll(string name, Type kind)
    {
        string shortName = name[(name.LastIndexOf('.') + 1)..];
        return byName.GetValueOrDefault(shortName)?
            .FindAll(type =>
                kind.IsAssignableFrom(type) && (name.Length == shortName.Length || ("." + GetFullName(type)).EndsWith("." + name, StringComparison.Ordinal)))
            ?? [];
    }

    private void AddTypes(Assembly assembly)
    {
        foreach (Type type in assembly.GetTypes())
        {
            if (type.IsClass && !type.IsAbstract && !type.IsGenericTypeDefinition && !type.Name.StartsWith('<'))
            {
                if (!byName.TryGetValue(type.Name, out List<Type>? sameName))
                {
                    byName.Add(type.Name, sameName = []);
                }
                sameName.Add(type);
            }
        }
    }

    private static string GetFullName(Type type) => type.FullName!.Replace('+', '.');

    private static string Describe(Type kind) => kind == typeof(Component) ? "component" : kind.Name;
}
