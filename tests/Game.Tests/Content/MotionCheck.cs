using System.Reflection;

namespace Game.Tests.Content;

/// <summary>
/// Checks that the events of clips call methods that some component has, since the game would otherwise wait for them forever, and
/// that graphs refer to nothing unknown.
/// </summary>
public sealed class MotionCheck : IContentCheck
{
    private readonly Lazy<HashSet<string>> methodNames =
        new(() => Runtime.Current.Assets.Types.GetAll(typeof(Component)).SelectMany(GetMessageMethods).Select(static method => method.Name).ToHashSet());

    public IEnumerable<string> Check(EngineObject asset)
    {
        (IEnumerable<ClipEvent> events, IEnumerable<string> faults) = asset switch
        {
            MotionClip clip => (clip.Events, []),
            MotionGraph graph => (graph.States.SelectMany(state => state.Events), graph.Faults),
            _ => ((IEnumerable<ClipEvent>)[], (IEnumerable<string>)[]),
        };
        return faults.Concat(events
            .Where(e => !methodNames.Value.Contains(e.Method))
            .Select(e => $"no component has a method \"{e.Method}\" for the event at {e.Time} s."));
    }

    /// <summary>Returns the methods of a component that a message can call, including non-public and inherited ones.</summary>
    internal static IEnumerable<MethodInfo> GetMessageMethods(Type? type)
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
