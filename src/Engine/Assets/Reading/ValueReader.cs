/*
 * Fills objects from content nodes by matching attributes and child nodes to the members of the
 * object's type. Fill passes each of them to Set, which finds the member, has Read convert the
 * text or node to the member's type, and assigns the result. Read calls Fill again for nested
 * records, so the recursion follows the tree. Attempt runs each step separately and collects its
 * faults, which are thrown together at the end; by then the steps that succeeded have already
 * changed the target.
 */
using System.Linq;
using System.Reflection;

namespace Engine;

/// <summary>
/// Reads the values of components, records and design assets from a content file. References are resolved from one object in the
/// file's tree.
/// </summary>
internal sealed class ValueReader(AssetLibrary library, ContentScope scope, SceneObject? host, Component? component = null)
{
    /// <summary>Sets every member that a node names, by an attribute or a child node; throws all faults together.</summary>
    public void Fill(object target, ContentNode node)
    {
        AuthoredType type = AuthoredType.Get(target.GetType());
        if (node.Text.Length > 0)
        {
            throw node.Error(
                $"<{node.Name}> takes no text; write its fields as attributes or nodes: {string.Join(", ", type.Members.Select(static m => m.Name))}.");
        }
        var faults = new ContentFaults();
        bool isText = target is TextElement;
        // The style goes first so that the text's own attributes overwrite its values. TextStyles
        // refuses styles that name another style, so this inner call doesn't recurse further.
        if (isText && node.Attributes.Find(TextStyles.IsStyle) is { Value: { } style })
        {
            Attempt(() => Fill(target, library.TextStyles.Find(style, node)), faults);
        }
        foreach (ContentAttribute attribute in node.Attributes)
        {
            // These two are instructions to the reader, unless the type has a member of that name,
            // which then takes precedence.
            bool isDirective = attribute.Name is "is" or "at" && type.Find(attribute.Name) is null;
            if (!isDirective && !(isText && TextStyles.IsStyle(attribute)))
            {
                Attempt(() => Set(target, type, attribute, node), faults);
            }
        }
        foreach (ContentNode child in node.Children)
        {
            Attempt(() => Set(target, type, child), faults);
        }
        faults.ThrowIfAny();
    }

    /// <summary>
    /// Runs one step and records its content fault, so that the following steps still run. Other
    /// exceptions pass through and end the reading.
    /// </summary>
    private static void Attempt(Action step, ContentFaults faults)
    {
        try
        {
            step();
        }
        catch (ContentException fault)
        {
            faults.Add(fault);
        }
    }

    private void Set(object target, AuthoredType type, ContentAttribute attribute, ContentNode node)
    {
        AuthoredMember member = FindMember(type, attribute.Name, node, attribute.Line);
        // An event needs no setter, because its calls can be put into the BoundCalls object that
        // the member already holds.
        if (!member.CanSet && !IsEvent(member.Type))
        {
            throw CreateTextError(member.Type, attribute.Name, node, attribute.Line);
        }
        Set(target, member, Read(member.Type, attribute.Value, node, attribute.Line), node);
    }

    private void Set(object target, AuthoredType type, ContentNode child)
    {
        AuthoredMember member = FindMember(type, child.Name, child, child.Line);
        // The member's current value goes along, so that a nested record can be filled in place
        // rather than replaced.
        Set(target, member, Read(member.Type, child, member.Get(target)), child);
    }

    private static AuthoredMember FindMember(AuthoredType type, string name, ContentNode node, int line) =>
        type.Find(name)
            ?? throw node.Document.Error(
                line, $"{type.Type.Name} has no field \"{name}\" that content can set.{NearestName.Suggest(name, type.Members.Select(static m => m.Name))}");

    private static void Set(object target, AuthoredMember member, object? value, ContentNode node)
    {
        // An existing BoundCalls object is kept and only its calls are exchanged; a new one is
        // created and assigned only if the member is null.
        if (value is BoundCall[] calls)
        {
            var bound = (BoundCalls?)member.Get(target);
            if (bound is null)
            {
                bound = (BoundCalls)Activator.CreateInstance(member.Type)!;
                member.Set(target, bound);
            }
            bound.ReplaceCalls(calls);
        }
        else if (member.CanSet)
        {
            try
            {
                // Reflection wraps an exception from a setter, so the inner one is unwrapped to
                // report the setter's own message at the node's line.
                member.Set(target, value);
            }
            catch (TargetInvocationException failure) when (failure.InnerException is { } inner)
            {
                throw node.Error($"{target.GetType().Name} does not accept this {member.Name}: {inner.Message}", inner);
            }
        }
    }

    /// <summary>Reads a value from a node. An existing record is filled, so that members that the node doesn't name keep their values.</summary>
    private object? Read(Type type, ContentNode node, object? existing)
    {
        // Lists come before records, since their child nodes are entries and not members. A node
        // without children is read as comma-separated text, so an empty node gives an empty list.
        // The list is built anew and existing entries aren't merged.
        if (AuthoredType.FindElementType(type) is { } elementType)
        {
            return node.Text.Length > 0 || node.Children.Count == 0
                ? Read(type, node.Text, node, node.Line)
                : MakeList(type, elementType, ReadAll(node.Children, child => ReadItem(elementType, child)));
        }
        if (IsEvent(type) || IsWrittenAsText(type))
        {
            return node.Attributes.Count + node.Children.Count == 0
                ? Read(type, node.Text, node, node.Line)
                : throw node.Error($"<{node.Name}> can contain only a text: {ValueParser.Describe(type)}.");
        }
        if (node.Text.Length > 0)
        {
            return Read(type, node.Text, node, node.Line);
        }
        Type recordType = node["is"] is { } name ? library.Types.Find(name, type, out string reason) ?? throw node.Error(reason) : type;
        // The existing record is reused if the node names no type or exactly the record's own.
        // Another type needs a new object, so members that the node doesn't name start from that
        // type's defaults.
        object record = existing is not null && (node["is"] is null || existing.GetType() == recordType) ? existing : Create(recordType, node);
        Fill(record, node);
        return record;
    }

    /// <summary>
    /// Reads every entry before throwing, so that one message covers all faults. Ignorable faults
    /// aren't thrown and their entries are left out, so the result can be shorter than the input.
    /// </summary>
    private static List<object?> ReadAll<T>(IReadOnlyList<T> entries, Func<T, object?> read)
    {
        var faults = new ContentFaults();
        var values = new List<object?>(entries.Count);
        foreach (T entry in entries)
        {
            Attempt(() => values.Add(read(entry)), faults);
        }
        faults.ThrowIfAny();
        return values;
    }

    /// <summary>Reads an entry of a list. The node is named Item for the list's own type, or after a type derived from it.</summary>
    private object? ReadItem(Type elementType, ContentNode node)
    {
        if (node.Name == "Item")
        {
            return Read(elementType, node, null);
        }
        // Any other node name has to be a type that fits the list's element type, which saves
        // writing the "is" attribute.
        Type type = library.Types.Find(node.Name, elementType, out string reason)
            ?? throw node.Error($"{reason} Entries are written as <Item> or by the name of their type.");
        object record = Create(type, node);
        Fill(record, node);
        return record;
    }

    /// <summary>
    /// An abstract type can't be created, so the node has to choose a concrete one. Constructors
    /// without parameters may also be non-public.
    /// </summary>
    private static object Create(Type type, ContentNode node) => type.IsAbstract
        ? throw node.Error($"{type.Name} has several kinds: say which with is=\"...\".")
        : Activator.CreateInstance(type, nonPublic: true)!;

    private object? Read(Type type, string text, ContentNode node, int line)
    {
        if (ValueParser.CanRead(type))
        {
            return ValueParser.TryRead(type, text, out object? value)
                ? value
                : throw node.Document.Error(line, $"\"{text}\" is not {ValueParser.Describe(type)}.{SuggestNearest(type, text)}");
        }
        if (IsEvent(type))
        {
            string[] calls = text.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            // Calls are separated by semicolons, and empty parts are dropped. The result has to be
            // a BoundCall array, because Set recognizes events by that type.
            return ReadAll(calls, call => ReadReferenceOrCall(type, call, node, line)).Cast<BoundCall>().ToArray();
        }
        if (typeof(EngineObject).IsAssignableFrom(type))
        {
            return ReadReferenceOrCall(type, text, node, line);
        }
        if (AuthoredType.FindElementType(type) is { } elementType)
        {
            // The text is cut at each comma before the entries are read, so "1, 2, 3" gives three
            // entries. Entries that contain commas themselves have to be written as child nodes.
            string[] parts = text.Split(',', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
            return MakeList(type, elementType, ReadAll(parts, part => Read(elementType, part, node, line)));
        }
        // A record that can be created from a single text is written as that text.
        return type.GetConstructor([typeof(string)])?.Invoke([text]) ?? throw CreateTextError(type, text, node, line);
    }

    /// <summary>Reads a reference, or one call of an event. If something in the file is missing, a reference that leads nowhere may be correct.</summary>
    private object? ReadReferenceOrCall(Type type, string text, ContentNode node, int line)
    {
        bool isCall = IsEvent(type);
        try
        {
            return isCall
                ? new CallReader(library, scope, host, component).Read(text, node, line, this)
                : new ReferenceReader(library, scope, host).Read(type, text, node, line);
        }
        catch (ContentException fault) when (scope.IsIncomplete && (isCall || text.StartsWith('#')))
        {
            // ContentFaults drops a fault with this mark, so the member keeps its value and the
            // rest is still read. Asset names don't begin with "#", so a missing asset stays a
            // serious fault even in an incomplete file.
            fault.IsIgnorable = true;
            throw;
        }
    }

    /// <summary>Reads the argument of a bound call as the type of the method's parameter.</summary>
    public object? ReadArgument(Type type, string text, ContentNode node, int line) => Read(type == typeof(object) ? typeof(string) : type, text, node, line);

    private static ContentException CreateTextError(Type type, string text, ContentNode node, int line) =>
        node.Document.Error(
            line,
            $"\"{text}\": a {type.Name} has fields of its own; write it as a node with these as attributes: "
            + $"{string.Join(", ", AuthoredType.Get(type).Members.Select(static m => m.Name))}.");

    /// <summary>
    /// Enum names are suggested from the type itself; colour names come from the palette of the
    /// running game, so without one there is no suggestion.
    /// </summary>
    private static string SuggestNearest(Type type, string text) => type.IsEnum ? NearestName.Suggest(text, Enum.GetNames(type))
        : type == typeof(Color) && Runtime.CurrentOrNull is { } game ? NearestName.Suggest(text, game.Assets.Palette.Colors.Keys) : "";

    private static bool IsWrittenAsText(Type type) => ValueParser.CanRead(type) || typeof(EngineObject).IsAssignableFrom(type);

    private static bool IsEvent(Type type) => typeof(BoundCalls).IsAssignableFrom(type);

    private static object MakeList(Type type, Type elementType, List<object?> items)
    {
        // An array gets its final length here and is filled by index, while other lists start
        // empty and grow through Add. Such a list type needs a public constructor without
        // parameters.
        var list = type.IsArray ? Array.CreateInstance(elementType, items.Count) : (IList)Activator.CreateInstance(type)!;
        for (int i = 0; i < items.Count; i++)
        {
            if (type.IsArray)
            {
                list[i] = items[i];
            }
            else
            {
                list.Add(items[i]);
            }
        }
        return list;
    }
}
