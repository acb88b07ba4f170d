using System.Reflection;

namespace Game.Tests.Content;

/// <summary>A clip's events call methods that some component has, or the game waits for them forever; a graph leads nowhere unknown.</summary>
public sealed class MotionCheck : IContentCheck
{
    private readonly Lazy<HashSet<string>> methods = new(() => Runtime.Current.Assets.Types.All(typeof(Component)).SelectMany(MethodsOf).Select(static method => method.Name).ToHashSet());

    public IEnumerable<string> Check(EngineObject made)
    {
        (IEnumerable<ClipEvent> events, IEnumerable<string> faults) = made switch
        {
            MotionClip clip => (clip.Events, []),
            MotionGraph graph => (graph.States.SelectMany(state => state.Events), graph.Faults),
            _ => ((IEnumerable<ClipEvent>)[], (IEnumerable<string>)[]),
        };
        return faults.Concat(events.Where(e => !methods.Value.Contains(e.Method)).Select(e => $"no component has a method \"{e.Method}\" for the event at {e.Time} s."));
    }

    /// <summary>The methods of a component that a message can reach: also non-public and inherited ones.</summary>
    internal static IEnumerable<MethodInfo> MethodsOf(Type? type)
    {
        for (; type != typeof(Component) && type is not null; type = type.BaseType)
        {
            foreach (MethodInfo method in type.GetMethods(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                yield return method;
            }
        }
    }
}
