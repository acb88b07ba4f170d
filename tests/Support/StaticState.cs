using System.Linq;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Support;

/// <summary>
/// The static fields of an assembly as they were when its types were initialised, with all that hangs on them. Games keep
/// much in static fields; restoring them lets a process play a game as if it had just been started.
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

    /// <summary>The recorded state of an assembly. The first call initialises all its types and records; it must come before the game changes anything.</summary>
    public static StaticState Of(Assembly assembly)
    {
        if (!Known.TryGetValue(assembly, out StaticState? state))
        {
            state = new StaticState(assembly);
            Known.Add(assembly, state);
        }
        return state;
    }

    /// <summary>Gives all static fields the values that they had at first, and the collections and records behind them their contents.</summary>
    public void Restore()
    {
        foreach ((FieldInfo field, object? value) in changeable)
        {
            field.SetValue(null, value);
        }
        contents.Restore();
    }

    /// <summary>All types that have one set of static fields: not the generic types themselves, but each use of them with certain types.</summary>
    private static IEnumerable<Type> TypesWithStatics(Assembly assembly, HashSet<Assembly> gameCode)
    {
        var found = new HashSet<Type>();
        foreach (Type type in assembly.GetTypes().Concat(GenericTypesUsedIn(assembly)))
        {
            for (Type? at = type; at is not null && IsOwn(at) && !at.ContainsGenericParameters && found.Add(at); at = at.BaseType)
            {
            }
        }
        // What the compiler makes for its own use (cached delegates, literal data) is no state of the game.
        return found.Where(static type => !type.Name.StartsWith('<'));

        // Another assembly's generic type has static fields of its own for each type of this one.
        bool IsOwn(Type type) => type.Assembly == assembly
            || (type.Assembly != typeof(Runtime).Assembly && gameCode.Contains(type.Assembly) && Array.Exists(type.GetGenericArguments(), argument => argument.Assembly == assembly));
    }

    /// <summary>The assembly, the engine, and what the assembly uses of code that is built on the engine.</summary>
    private static HashSet<Assembly> GameCodeUsedBy(Assembly assembly)
    {
        Assembly engine = typeof(Runtime).Assembly;
        string engineName = engine.GetName().Name!;
        return [assembly, engine, .. assembly.GetReferencedAssemblies().Select(Assembly.Load).Where(used => Array.Exists(used.GetReferencedAssemblies(), name => name.Name == engineName))];
    }

    /// <summary>The generic types with their arguments that the assembly's code names, read from its table of such types.</summary>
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
                // Depends on the type parameters of the code around it.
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
            throw new InvalidOperationException($"The static fields of {type} can't be initialised before a game runs; move what needs the game into a method.", failure.InnerException);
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
