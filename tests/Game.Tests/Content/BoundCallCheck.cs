/*
 * Looks through the components of a scene object for events, and reports each bound call whose
 * target has no method that fits. GetEvents finds the events by reflection, and CanAccept compares
 * a method's parameters with the type that the event passes on. Assets of other kinds give no
 * messages.
 */
using System.Reflection;

namespace Game.Tests.Content;

/// <summary>Checks that a method bound to an event accepts the event's arguments.</summary>
public sealed class BoundCallCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject asset)
    {
        foreach (Component component in asset is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : [])
        {
            foreach (BoundCalls boundCalls in GetEvents(component))
            {
                Type? argumentType = boundCalls.GetType().IsGenericType ? boundCalls.GetType().GenericTypeArguments[0] : null;
                // A call with an argument of its own doesn't depend on the event's type, and one
                // without a target has no method to look up.
                foreach (BoundCall call in boundCalls.Calls.Where(call => !call.HasArgument && call.Target != null))
                {
                    Type target = call.Target!.GetType();
                    // One fitting overload is enough. A name that the target lacks altogether is
                    // reported as well, since nothing matches.
                    bool isPossible = MotionCheck.GetMessageMethods(target)
                        .Any(method => method.Name == call.Method && CanAccept(method.GetParameters(), argumentType));
                    if (!isPossible)
                    {
                        string argument = argumentType is null ? "a call without an argument" : "a " + argumentType.Name;
                        yield return $"{component} calls {target.Name}.{call.Method}, which can't take {argument}.";
                    }
                }
            }
        }
    }

    /// <summary>
    /// Properties are chosen by type before they are read, because a getter can run code; reading a
    /// field can't.
    /// </summary>
    private static IEnumerable<BoundCalls> GetEvents(Component component) =>
        component.GetType().GetFields().Select(field => field.GetValue(component))
            .Concat(component.GetType().GetProperties().Where(p => typeof(BoundCalls).IsAssignableFrom(p.PropertyType)).Select(p => p.GetValue(component)))
            .OfType<BoundCalls>();

    /// <summary>
    /// A method without parameters fits every event. One with a single parameter needs an event
    /// with an argument, of a matching type or number for number, so an int event can call a method
    /// that takes a float.
    /// </summary>
    private static bool CanAccept(ParameterInfo[] parameters, Type? argumentType) => parameters.Length == 0
        || (parameters.Length == 1
            && argumentType is not null
            && (parameters[0].ParameterType.IsAssignableFrom(argumentType) || (IsNumber(parameters[0].ParameterType) && IsNumber(argumentType))));

    private static bool IsNumber(Type type) => type == typeof(int) || type == typeof(float) || type == typeof(double) || type == typeof(long);
}
