using System.Globalization;
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>Calls methods of components by name. The methods of each type are looked up only once.</summary>
internal static class Messages
{
    private static readonly Dictionary<(Type, string), MessageMethod[]> Cache = [];

    /// <summary>
    /// Calls the method on one component; returns false if it has no method of that name that accepts the argument. Exceptions are
    /// logged. A method that returns an iterator runs as a routine.
    /// </summary>
    public static bool SendTo(Component receiver, string message, object? argument)
    {
        foreach (MessageMethod method in GetCachedMethods(receiver.GetType(), message))
        {
            if (method.Accepts(argument))
            {
                try
                {
                    if (method.Call(receiver, argument) is IEnumerator steps)
                    {
                        receiver.StartRoutine(steps);
                    }
                }
                catch (Exception failure)
                {
                    EngineLog.Exception(failure, receiver);
                }
                return true;
            }
        }
        return false;
    }

    /// <summary>
    /// Returns the methods of a type that a message can call, including non-public and inherited ones, in the order in which they are
    /// tried: those with a parameter first, a type's own before inherited ones.
    /// </summary>
    public static IEnumerable<MethodInfo> FindMethods(Type type, string message) =>
        FindMethods(type).Where(method => method.Name == message).OrderByDescending(static method => method.GetParameters().Length);

    /// <summary>Returns all methods of a type that messages can call.</summary>
    public static IEnumerable<MethodInfo> FindMethods(Type type)
    {
        const BindingFlags declaredMembers = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (Type? current = type; current is not null && current != typeof(Component); current = current.BaseType)
        {
            foreach (MethodInfo method in current.GetMethods(declaredMembers))
            {
                if (!method.IsGenericMethodDefinition && method.GetParameters().Length <= 1)
                {
                    yield return method;
                }
            }
        }
    }

    private static MessageMethod[] GetCachedMethods(Type type, string message)
    {
        if (!Cache.TryGetValue((type, message), out MessageMethod[]? methods))
        {
            methods = FindMethods(type, message).Select(static method => new MessageMethod(method)).ToArray();
            Cache.Add((type, message), methods);
        }
        return methods;
    }

    /// <summary>A method that a message can call.</summary>
    private sealed class MessageMethod(MethodInfo method)
    {
        private readonly MethodInvoker invoker = MethodInvoker.Create(method);
        private readonly Type? parameterType = method.GetParameters() is [var only] ? only.ParameterType : null;

        public bool Accepts(object? argument)
        {
            if (parameterType is null)
            {
                return true;
            }
            if (argument is null)
            {
                return !parameterType.IsValueType || Nullable.GetUnderlyingType(parameterType) is not null;
            }
            return parameterType.IsInstanceOfType(argument)
                || (IsNumber(parameterType) && IsNumber(argument.GetType()))
                || argument is IMessageRecord values && values.HasArgumentFor(parameterType);
        }

        public object? Call(Component receiver, object? argument)
        {
            if (parameterType is null)
            {
                return invoker.Invoke(receiver);
            }
            if (argument is IMessageRecord values && !parameterType.IsInstanceOfType(values))
            {
                argument = values.GetArgumentFor(parameterType);
            }
            return invoker.Invoke(receiver, argument is null || parameterType.IsInstanceOfType(argument) ? argument : Convert(argument));
        }

        private static bool IsNumber(Type type) => type.IsEnum || Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;

        /// <summary>Converts a number to the parameter's type as a cast would; throws if it is too large.</summary>
        private object Convert(object number)
        {
            Type targetType = parameterType!.IsEnum ? parameterType.GetEnumUnderlyingType() : parameterType;
            bool isWhole = Type.GetTypeCode(targetType) < TypeCode.Single;
            object whole = number is float or double or decimal && isWhole
                ? Math.Truncate(System.Convert.ToDecimal(number, CultureInfo.InvariantCulture))
                : number;
            object converted = System.Convert.ChangeType(whole, targetType, CultureInfo.InvariantCulture);
            return parameterType.IsEnum ? Enum.ToObject(parameterType, converted) : converted;
        }
    }
}

/// <summary>A message argument with several values. It can be passed to methods that take one of the values, or the whole record.</summary>
internal interface IMessageRecord
{
    bool HasArgumentFor(Type parameter);

    object? GetArgumentFor(Type parameter);
}
