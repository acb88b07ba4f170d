/*
 * Turns the text of an event's call into a BoundCall with its target component, method name and
 * optional argument. Read splits the text with CallPattern, then looks for the target: FindBelow
 * if an object is named, otherwise FindAbove, which climbs from the host. Both use FindOn to
 * search one object's components. Failures become errors of the document at the given line, partly
 * with a suggestion of a similar name.
 */
using System.Linq;
using System.Reflection;
using System.Text.RegularExpressions;

namespace Engine;

/// <summary>
/// Reads a call that is bound to an event: "#Object.Method(argument)". Without an object, it means the nearest component with such a
/// method, on the event's own object or above it, except the component that raises the event.
/// </summary>
internal sealed partial class CallReader(AssetLibrary library, ContentScope scope, SceneObject? host, Component? raiser)
{
    public BoundCall Read(string text, ContentNode node, int line, ValueReader values)
    {
        Match match = CallPattern().Match(text);
        if (!match.Success)
        {
            throw node.Document.Error(line, $"\"{text}\" is no call: write \"OnPlay\", \"#Menu.OnPlay\" or \"#Menu.OnTab(2)\".");
        }
        string name = match.Groups["method"].Value;
        (Component target, MethodInfo method) = match.Groups["object"].Success
            ? FindBelow(match.Groups["object"].Value, name, node, line)
            : FindAbove(name) ?? throw node.Document.Error(line, $"No component at or above \"{host?.Name}\" has a method \"{name}\".");
        // Without parentheses, the method's parameters are not looked at. Empty parentheses do
        // count as an argument, with an empty text.
        if (!match.Groups["argument"].Success)
        {
            return new BoundCall(target, name);
        }
        ParameterInfo[] parameters = method.GetParameters();
        // The first parameter decides the type as which the text is read.
        return parameters.Length == 0
            ? throw node.Document.Error(line, $"{target.GetType().Name}.{name} takes no argument.")
            : new BoundCall(target, name, values.ReadArgument(parameters[0].ParameterType, match.Groups["argument"].Value, node, line));
    }

    private (Component Target, MethodInfo Method) FindBelow(string path, string name, ContentNode node, int line)
    {
        var references = new ReferenceReader(library, scope, host);
        (string objectPath, string? type) = ReferenceReader.Split(path);
        SceneObject target = references.FindObject(objectPath, node, line);
        // Without a type, the object's components are searched in order and the raiser is skipped.
        // With a type, that component is taken as it is, even if it is the raiser.
        if (type is null)
        {
            return FindOn(target, name)
                ?? throw node.Document.Error(
                    line,
                    $"No component of \"{target.Name}\" has a method \"{name}\"."
                    + NearestName.Suggest(name, target.Components.SelectMany(GetMethods).Select(static m => m.Name)));
        }
        var component = (Component)references.GetObjectOrComponent(target, typeof(Component), type, node, line);
        return FindMethod(component, name) is { } method
            ? (component, method)
            : throw node.Document.Error(
                line, $"{component.GetType().Name} has no method \"{name}\".{NearestName.Suggest(name, GetMethods(component).Select(static m => m.Name))}");
    }

    private (Component Target, MethodInfo Method)? FindAbove(string name)
    {
        // The nearest object wins, as the search stops at the first match. Without a host there is
        // nothing to search, and Read reports the error.
        for (SceneObject? current = host; current is not null; current = current.Transform.Parent?.Owner)
        {
            if (FindOn(current, name) is { } found)
            {
                return found;
            }
        }
        return null;
    }

    private (Component Target, MethodInfo Method)? FindOn(SceneObject target, string name)
    {
        foreach (Component component in target.Components)
        {
            // Skipping the raiser keeps an event from being bound to a method of the same name on
            // its own component.
            if (!ReferenceEquals(component, raiser) && FindMethod(component, name) is { } method)
            {
                return (component, method);
            }
        }
        return null;
    }

    /// <summary>Returns the method that a message with this name would try first.</summary>
    private static MethodInfo? FindMethod(Component component, string name) => Messages.FindMethods(component.GetType(), name).FirstOrDefault();

    private static IEnumerable<MethodInfo> GetMethods(Component component) => Messages.FindMethods(component.GetType());

    /// <summary>
    /// The object can't contain parentheses, so a dot in the argument doesn't split it:
    /// "#Menu.OnTab(2.5)" gives "Menu", "OnTab" and "2.5". Of several dots before the method, the
    /// last one separates it, so "#Menu.Tabs.OnPlay" gives "Menu.Tabs" and "OnPlay".
    /// </summary>
    [GeneratedRegex(@"^(#(?<object>[^()]+)\.)?(?<method>\w+)(\((?<argument>.*)\))?$")]
    private static partial Regex CallPattern();
}
