using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>Provides the function that copies values of a type.</summary>
internal static class ValueCopier
{
    private static readonly Dictionary<Type, Func<object, CopyRun, object>> Cache = [];

    /// <summary>Caches <see cref="IsPlain"/> for each type.</summary>
    private static class Plain<T>
    {
        public static readonly bool Is = IsPlain(typeof(T));
    }

    public static Func<object, CopyRun, object> GetCopier(Type type)
    {
        if (!Cache.TryGetValue(type, out Func<object, CopyRun, object>? copier))
        {
            copier = CreateCopier(type);
            Cache.Add(type, copier);
        }
        return copier;
    }

    /// <summary>Whether an assignment copies a value completely: nothing in it refers to a scene object or to mutable data.</summary>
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

    /// <summary>Whether values of a class are written as one text and never change afterwards.</summary>
    private static bool IsTextual(Type type) =>
        type.GetInterfaces().Any(static i => i.IsGenericType && i.GetGenericTypeDefinition() == typeof(IParsable<>));

    private static Func<object, CopyRun, object> CreateCopier(Type type)
    {
        if (IsPlain(type))
        {
            return static (original, _) => original;
        }
        if (type.IsArray)
        {
            return CreateGenericCopier(nameof(CopyArray), type.GetElementType()!);
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(List<>))
        {
            return CreateGenericCopier(nameof(CopyList), type.GenericTypeArguments[0]);
        }
        return type.IsValueType ? CopyStruct : CopyRecord;
    }

    private static Func<object, CopyRun, object> CreateGenericCopier(string method, Type element) =>
        typeof(ValueCopier).GetMethod(method, BindingFlags.Static | BindingFlags.NonPublic)!
            .MakeGenericMethod(element).CreateDelegate<Func<object, CopyRun, object>>();

    private static object CopyArray<T>(object original, CopyRun run)
    {
        var copy = (T[])((T[])original).Clone();
        run.Register(original, copy);
        CopyItems(copy.AsSpan(), run);
        return copy;
    }

    private static object CopyList<T>(object original, CopyRun run)
    {
        var copy = new List<T>((List<T>)original);
        run.Register(original, copy);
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
            item = (T)run.CopyValue(item)!;
        }
    }

    private static object CopyRecord(object original, CopyRun run)
    {
        object copy = Activator.CreateInstance(original.GetType(), nonPublic: true)!;
        run.Register(original, copy);
        run.Fill(original, copy);
        return copy;
    }

    /// <summary>Copies a boxed struct with all its fields, and then the values to which these refer.</summary>
    private static object CopyStruct(object original, CopyRun run)
    {
        object copy = System.Runtime.CompilerServices.RuntimeHelpers.GetObjectValue(original);
        foreach (AuthoredMember member in AuthoredType.Get(original.GetType()).Members)
        {
            if (member.CanSet && !IsPlain(member.Type))
            {
                member.Set(copy, run.CopyValue(member.Get(original)));
            }
        }
        return copy;
    }
}
