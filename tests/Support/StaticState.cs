using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Support;

/// <summary>
/// Saves the static fields of an assembly, with everything that they refer to, as they are after type initialisation. Restoring them
/// lets one process play a game as if it had just been started.
/// </summary>
public sealed class StaticState
{
    private const BindingFlags OwnStatics = BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    private static readonly Dictionary<Assembly, StaticState> Known = [];

    private readonly List<FieldInfo> fields = [];
    private readonly List<(FieldInfo Field, object? Value)> changeable = [];
    private readonly ObjectSnapshot contents;

    private StaticState(Assembly assembly)
    {
        HashSet<Assembly> gameCode = GameCodeUsedBy(assembly);
        contents = new ObjectSnapshot(type => gameCode.Contains(type.Assembly));
        foreach (Type type in TypesWithStatics(assembly, gameCode))
        {
            Initialise(type);
            foreach (FieldInfo field in type.GetFields(OwnStatics))
            {
                if (!field.IsLiteral && !field.FieldType.IsPointer)
                {
                    fields.Add(field);
                    Record(field);
                }
            }
        }
    }

    public IReadOnlyList<FieldInfo> Fields => fields;

    /// <summary>
    /// Returns the saved state of an assembly. The first call initialises all its types and saves their fields, so it must come
    /// before the game changes anything.
    /// </summary>
    public static StaticState Of(Assembly assembly)
    {
        if (!Known.TryGetValue(assembly, out StaticState? state))
        {
            state = new StaticState(assembly);
            Known.Add(assembly, state);
        }
        return state;
    }

    /// <summary>Resets all static fields to their first values, and the collections and objects that they refer to.</summary>
    public void Restore()
    {
        foreach ((FieldInfo field, object? value) in changeable)
        {
            field.SetValue(null, value);
        }
        contents.Restore();
    }

    /// <summary>Returns all types that have static fields of their own. For a generic type, these are the constructed types that the code uses.</summary>
    private static IEnumerable<Type> TypesWithStatics(Assembly assembly, HashSet<Assembly> gameCode)
    {
        var found = new HashSet<Type>();
        foreach (Type type in assembly.GetTypes().Concat(GenericTypesUsedIn(assembly)))
        {
            Type? currentType = type;
            while (currentType is not null && IsOwn(currentType) && !currentType.ContainsGenericParameters && found.Add(currentType))
            {
                currentType = currentType.BaseType;
            }
        }
        // Types that the compiler generates, such as those for cached delegates and literal data, hold no state of the game.
        return found.Where(static type => !type.Name.StartsWith('<'));

        // A generic type of another assembly has separate static fields for each type argument from this assembly.
        bool IsOwn(Type type) => type.Assembly == assembly
            || (type.Assembly != typeof(Runtime).Assembly
                && gameCode.Contains(type.Assembly)
                && Array.Exists(type.GetGenericArguments(), argument => argument.Assembly == assembly));
    }

    /// <summary>Returns the assembly, the engine, and the referenced assemblies that use the engine.</summary>
    private static HashSet<Assembly> GameCodeUsedBy(Assembly assembly)
    {
        Assembly engine = typeof(Runtime).Assembly;
        string engineName = engine.GetName().Name!;
        return [assembly, engine, .. assembly.GetReferencedAssemblies()
            .Select(Assembly.Load)
            .Where(used => Array.Exists(used.GetReferencedAssemblies(), name => name.Name == engineName))];
    }

    /// <summary>Returns the constructed generic types that the assembly's code uses, read from its metadata.</summary>
    private static IEnumerable<Type> GenericTypesUsedIn(Assembly assembly)
    {
        const int firstGenericType = 0x1B000001;
        Module module = assembly.ManifestModule;
        for (int token = firstGenericType; ; token++)
        {
            Type? type = null;
            try
            {
                type = module.ResolveType(token);
            }
            catch (ArgumentOutOfRangeException)
            {
                yield break;
            }
            catch (Exception failure) when (failure is BadImageFormatException or ArgumentException or TypeLoadException)
            {
                // The type depends on type parameters of the surrounding code, so it can't be resolved alone.
            }
            if (type is { IsGenericType: true })
            {
                yield return type;
            }
        }
    }

    private static void Initialise(Type type)
    {
        try
        {
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        }
        catch (TypeInitializationException failure)
        {
            throw new InvalidOperationException(
                $"The static fields of {type} can't be initialised before a game runs; move what needs the game into a method.", failure.InnerException);
        }
    }

    private void Record(FieldInfo field)
    {
        object? value = field.GetValue(null);
        if (!field.IsInitOnly)
        {
            changeable.Add((field, value));
        }
        contents.Take(value);
    }
}
