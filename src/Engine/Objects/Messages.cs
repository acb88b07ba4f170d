using System.Globalization;
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>Calls methods of components by name. What a type answers to is looked up once.</summary>
internal static class Messages
{
    private static readonly Dictionary<(Type, string), MessageMethod[]> Known = [];

    /// <summary>
    /// Calls the method on one component; false when it has none that takes the argument. Its failure is logged. A method
    /// that returns an iterator runs as a routine.
    /// </summary>
    public static bool SendTo(Component receiver, string message, object? argument)
    {
        foreach (MessageMethod method in MethodsOf(receiver.GetType(), message))
        {
            if (method.Takes(argument))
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
    /// The methods of a type that messages of a name can call, non-public and inherited ones too, in the order in which they
    /// are tried: those with a parameter first, a type's own before inherited ones.
    /// </summary>
    public static IEnumerable<MethodInfo> Receivers(Type type, string message) =>
        Receivers(type).Where(method => method.Name == message).OrderByDescending(static method => method.GetParameters().Length);

    /// <summary>All methods of a type that messages can call.</summary>
    public static IEnumerable<MethodInfo> Receivers(Type type)
    {
        const BindingFlags own = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        for (Type? at = type; at is not null && at != typeof(Component); at = at.BaseType)
        {
            foreach (MethodInfo method in at.GetMethods(own))
            {
                if (!method.IsGenericMethodDefinition && method.GetParameters().Length <= 1)
                {
                    yield return method;
                }
            }
        }
    }

    private static MessageMethod[] MethodsOf(Type type, string message)
    {
        if (!Known.TryGetValue((type, message), out MessageMethod[]? methods))
        {
            methods = Receivers(type, message).Select(static method => new MessageMethod(method)).ToArray();
            Known.Add((type, message), methods);
        }
        return methods;
    }

    /// <summary>A method that a message can call.</summary>
    private sealed class MessageMethod(MethodInfo method)
    {
        private readonly MethodInvoker invoker = MethodInvoker.Create(method);
        private readonly Type? parameter = method.GetParameters() is [var only] ? only.ParameterType : null;

        public bool Takes(object? argument)
        {
            if (parameter is null)
            {
                return true;
            }
            if (argument is null)
            {
                return !parameter.IsValueType || Nullable.GetUnderlyingType(parameter) is not null;
            }
            return parameter.IsInstanceOfType(argument)
                || (IsNumber(parameter) && IsNumber(argument.GetType()))
                || argument is IMessageRecord values && values.Suits(parameter);
        }

        public object? Call(Component receiver, object? argument)
        {
            if (parameter is null)
            {
                return invoker.Invoke(receiver);
            }
            if (argument is IMessageRecord values && !parameter.IsInstanceOfType(values))
            {
                argument = values.ArgumentFor(parameter);
            }
            return invoker.Invoke(receiver, argument is null || parameter.IsInstanceOfType(argument) ? argument : Convert(argument));
        }

        private static bool IsNumber(Type type) => type.IsEnum || Type.GetTypeCode(type) is >= TypeCode.SByte and <= TypeCode.Decimal;

        /// <summary>Numbers take the parameter's type as a cast would; what is too large for it fails.</summary>
        private object Convert(object number)
        {
            Type wanted = parameter!.IsEnum ? parameter.GetEnumUnderlyingType() : parameter;
            bool isWhole = Type.GetTypeCode(wanted) < TypeCode.Single;
            object whole = number is float or double or decimal && isWhole
                ? Math.Truncate(System.Convert.ToDecimal(number, CultureInfo.InvariantCulture))
                : number;
            object converted = System.Convert.ChangeType(whole, wanted, CultureInfo.InvariantCulture);
            return parameter.IsEnum ? Enum.ToObject(parameter, converted) : converted;
        }
    }
}

/// <summary>An argument of several values: it fits methods that take one of them, or all of it.</summary>
internal interface IMessageRecord
{
    bool Suits(Type parameter);

    object? ArgumentFor(Type parameter);
}
