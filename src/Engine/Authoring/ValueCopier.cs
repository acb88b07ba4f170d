using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>Knows for every type of value how it is copied.</summary>
internal static class ValueCopier
{
    private static readonly Dictionary<Type, Func<object, CopyRun, object>> Known = [];

    private static class Plain<T>
    {
        public static readonly bool Is = IsPlain(typeof(T));
    }

    public static Func<object, CopyRun, object> Of(Type type)
    {
        if (!Known.TryGetValue(type, out Func<object, CopyRun, object>? copier))
        {
            copier = Make(type);
            Known.Add(type, copier);
        }
        return copier;
    }

    /// <summary>Whether an assignment copies a value wholly: nothing in it leads to a scene object or to changeable data.</summary>
    public static bool IsPlain(Type type)
    {
        if (type.IsPrimitive || type.IsEnum || type.IsPointer || type == typeof(string) || type == typeof(Type))
        {
            return true;
        }
        if (typeof(EngineObject).IsAssignableFrom(type))
        {
            return type != typeof(EngineObject) && type != typeof(SceneObject) && !typeof(Component).IsAssignableFrom(type);
        }
        return type.IsValueType
            ? type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).All(static f => IsPlain(f.FieldType))
            : IsTextual(type);
    }

    /// <summary>Whether a class is written as one text and then stays as it is.</summary>
    private static bool IsTextual(Type type) =>
        type.GetInterfaces().Any(static i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IParsable<>));

    private static Func<object, CopyRun, object> Make(Type type)
    {
        if (IsPlain(type))
        {
            return static (original, _) => original;
        }
        if (type.IsArray)
        {
            return MakeFor(nameof(CopyArray), type.GetElementType()!);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            return MakeFor(nameof(CopyList), type.GenericTypeArguments[0]);
        }
        return type.IsValueType ? CopyStruct : CopyRecord;
    }

    private static Func<object, CopyRun, object> MakeFor(string method, Type element) =>
        typeof(ValueCopier).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(element).CreateDelegate<Func<object, CopyRun, object>>();

    private static object CopyArray<T>(object original, CopyRun run)
    {
        var copy = (T[])((T[])original).Clone();
        run.Note(original, copy);
        CopyItems(copy.AsSpan(), run);
        return copy;
    }

    private static object CopyList<T>(object original, CopyRun run)
    {
        var copy = new List<T>((List<T>)original);
        run.Note(original, copy);
        CopyItems(System.Runtime.InteropServices.CollectionsMarshal.AsSpan(copy), run);
        return copy;
    }

    private static void CopyItems<T>(Span<T> items, CopyRun run)
    {
        if (Plain<T>.Is)
        {
            return;
        }
        foreach (ref T item in items)
        {
            item = (T)run.Value(item)!;
        }
    }

    private static object CopyRecord(object original, CopyRun run)
    {
        object copy = Activator.CreateInstance(original.GetType(), nonPublic: true)!;
        run.Note(original, copy);
        run.Fill(original, copy);
        return copy;
    }

    /// <summary>A boxed value is copied with all its fields; those that lead elsewhere are then copied in turn.</summary>
    private static object CopyStruct(object original, CopyRun run)
    {
        object copy = System.Runtime.CompilerServices.RuntimeHelpers.GetObjectValue(original);
        foreach (AuthoredMember member in AuthoredType.Of(original.GetType()).Members)
        {
            if (member.CanSet && !IsPlain(member.Type))
            {
                member.Set(copy, run.Value(member.Get(original)));
            }
        }
        return copy;
    }
}
