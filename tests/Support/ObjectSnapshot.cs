/*
 * Walks an object graph with reflection and records how to put it back. Take calls itself for
 * array items, collection items and field values, and adds a closure to a shared list for whatever
 * can be written back. Restore runs these closures in the order in which they were recorded. The
 * objects keep their identity, because their contents are replaced in place. Changes made before
 * Take reaches an object become part of its saved state.
 */
using System.Reflection;

namespace Support;

/// <summary>
/// Saves the contents of objects and of everything that they refer to, and restores them later: the items of collections, and the
/// fields of types for which <paramref name="isOpen"/> returns true.
/// </summary>
internal sealed class ObjectSnapshot(Func<Type, bool> isOpen)
{
    /// <summary>
    /// Compares by reference, so that equal but distinct objects are both saved, and cycles end.
    /// </summary>
    private readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    private readonly List<Action> restorers = [];

    public void Take(object? value)
    {
        // These values are leaves: they are neither saved nor searched. The reference to them is
        // still restored by the field or collection that holds it.
        if (EngineObject.IsNullOrDestroyed(value) || value is string or EngineObject or Delegate or Type || value.GetType().IsPrimitive)
        {
            return;
        }
        Type type = value.GetType();
        // A boxed struct is a fresh copy, so remembering its reference would be pointless.
        if (!type.IsValueType && !seen.Add(value))
        {
            return;
        }
        if (value is Array array)
        {
            // The clone is shallow and keeps only the references; TakeItems saves what the items
            // contain.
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
            // Structs are searched even if their type isn't open, because they can refer to
            // objects that change.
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
        // Reflection doesn't return the private fields of base classes for a derived type, so each
        // level is asked for its own.
        for (Type? currentType = type; currentType is not null && currentType != typeof(object); currentType = currentType.BaseType)
        {
            foreach (FieldInfo field in currentType.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                if (field.FieldType.IsPointer)
                {
                    continue;
                }
                object? value = field.GetValue(owner);
                // A struct's owner here is a boxed copy, and writing to it wouldn't reach the real
                // one; whatever holds the struct restores it whole. Readonly fields aren't written
                // either, but the objects behind them are still saved.
                if (!type.IsValueType && !field.IsInitOnly)
                {
                    restorers.Add(() => field.SetValue(owner, value));
                }
                Take(value);
            }
        }
    }

    /// <summary>Restores the items of .NET collections.</summary>
    private static class Collections
    {
        /// <summary>
        /// Returns null for anything it can't refill, and Take then considers the fields instead.
        /// </summary>
        public static Action? RestorerOf(object value)
        {
            string? library = value.GetType().Namespace;
            // Concurrent collections are caches, and another thread may be using them right now.
            if (library?.StartsWith("System.Collections", StringComparison.Ordinal) != true || library == "System.Collections.Concurrent")
            {
                return null;
            }
            foreach (Type candidate in value.GetType().GetInterfaces())
            {
                // The item type is known only at run time, so the generic method is built from the
                // interface. For a dictionary, T is the key and value pair.
                if (candidate.IsGenericType && candidate.GetGenericTypeDefinition() == typeof(ICollection<>))
                {
                    return (Action?)typeof(Collections).GetMethod(nameof(OfCollection), BindingFlags.Static | BindingFlags.NonPublic)!
                        .MakeGenericMethod(candidate.GenericTypeArguments).Invoke(null, [value]);
                }
            }
            // Queue and Stack don't implement the generic ICollection, so they are recognised by
            // their methods.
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
            // A stack enumerates from the top: after pushing 1, 2, 3 it yields 3, 2, 1. Reversing
            // makes the later pushes rebuild the same order.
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
