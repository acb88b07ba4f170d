using System.Reflection;

namespace Support;

/// <summary>Remembers what objects hold, with all that hangs on them, and gives it back to them: the items of collections, the fields of the chosen types.</summary>
internal sealed class ObjectSnapshot(Func<Type, bool> isOpen)
{
    private readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    private readonly List<Action> restorers = [];

    public void Take(object? value)
    {
        if (EngineObject.IsGone(value) || value is string or EngineObject or Delegate or Type || value.GetType().IsPrimitive)
        {
            return;
        }
        Type type = value.GetType();
        if (!type.IsValueType && !seen.Add(value))
        {
            return;
        }
        if (value is Array array)
        {
            Array copy = (Array)array.Clone();
            restorers.Add(() => Array.Copy(copy, array, copy.Length));
            TakeItems(array);
        }
        else if (Collections.RestorerOf(value) is { } restorer)
        {
            restorers.Add(restorer);
            TakeItems((IEnumerable)value);
        }
        else if (isOpen(type) || type.IsValueType)
        {
            TakeFields(value, type);
        }
    }

    public void Restore() => restorers.ForEach(static restore => restore());

    private void TakeItems(IEnumerable items)
    {
        foreach (object? item in items)
        {
            Take(item);
        }
    }

    private void TakeFields(object owner, Type type)
    {
        for (Type? at = type; at is not null && at != typeof(object); at = at.BaseType)
        {
            foreach (FieldInfo field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (field.FieldType.IsPointer)
                {
                    continue;
                }
                object? value = field.GetValue(owner);
                if (!type.IsValueType && !field.IsInitOnly)
                {
                    restorers.Add(() => field.SetValue(owner, value));
                }
                Take(value);
            }
        }
    }

    /// <summary>Knows how collections of the platform are filled anew.</summary>
    private static class Collections
    {
        public static Action? RestorerOf(object value)
        {
            string? library = value.GetType().Namespace;
            // What threads share are caches, and one may be at work with them right now.
            if (library?.StartsWith("System.Collections", StringComparison.Ordinal) != true || library == "System.Collections.Concurrent")
            {
                return null;
            }
            foreach (Type candidate in value.GetType().GetInterfaces())
            {
                if (candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(ICollection<>))
                {
                    return (Action?)typeof(Collections).GetMethod(nameof(OfCollection), BindingFlags.Static | BindingFlags.NonPublic)!
                        .MakeGenericMethod(candidate.GenericTypeArguments).Invoke(null, [value]);
                }
            }
            return value.GetType() is { IsGenericType: true } type
                && (type.GetMethod("Enqueue", type.GenericTypeArguments) ?? type.GetMethod("Push", type.GenericTypeArguments)) is { } add
                ? OfQueueOrStack(value, type, add)
                : null;
        }

        private static Action? OfCollection<T>(ICollection<T> collection)
        {
            if (collection.IsReadOnly)
            {
                return null;
            }
            T[] items = [.. collection];
            return () =>
            {
                collection.Clear();
                foreach (T item in items)
                {
                    collection.Add(item);
                }
            };
        }

        private static Action OfQueueOrStack(object value, Type type, MethodInfo add)
        {
            List<object?> items = [];
            foreach (object? item in (IEnumerable)value)
            {
                items.Add(item);
            }
            if (add.Name == "Push")
            {
                items.Reverse();
            }
            MethodInfo clear = type.GetMethod("Clear", Type.EmptyTypes)!;
            return () =>
            {
                clear.Invoke(value, null);
                items.ForEach(item => add.Invoke(value, [item]));
            };
        }
    }
}
