using System.Reflection;

namespace Game.Tests.Content;

/// <summary>A method that is bound to an event must be able to take what the event tells.</summary>
public sealed class BoundCallCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject made)
    {
        foreach (Component component in made is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : [])
        {
            foreach (BoundCalls bound in EventsOf(component))
            {
                Type? told = bound.GetType().IsGenericType ? bound.GetType().GenericTypeArguments[0] : null;
                foreach (BoundCall call in bound.Calls.Where(call => !call.HasArgument && call.Target != null))
                {
                    if (!MotionCheck.MethodsOf(call.Target!.GetType()).Any(method => method.Name == call.Method && CanTake(method.GetParameters(), told)))
                    {
                        yield return $"{component} calls {call.Target!.GetType().Name}.{call.Method}, which can't take {(told is null ? "a call without an argument" : "a " + told.Name)}.";
                    }
                }
            }
        }
    }

    private static IEnumerable<BoundCalls> EventsOf(Component component) =>
        component.GetType().GetFields().Select(field => field.GetValue(component))
            .Concat(component.GetType().GetProperties().Where(p => typeof(BoundCalls).IsAssignableFrom(p.PropertyType)).Select(p => p.GetValue(component)))
            .OfType<BoundCalls>();

    private static bool CanTake(ParameterInfo[] parameters, Type? told) => parameters.Length == 0
        || (parameters.Length == 1 && told is not null && (parameters[0].ParameterType.IsAssignableFrom(told) || (IsNumber(parameters[0].ParameterType) && IsNumber(told))));

    private static bool IsNumber(Type type) => type == typeof(int) || type == typeof(float) || type == typeof(double) || type == typeof(long);
}
