/*
 * Holds one element of a content file with its attributes, children, text and line. Lookup by
 * attribute name gives null for a missing one, which Require turns into an exception. Error builds
 * that exception through the document, so that it names both file and line.
 */
namespace Engine;

/// <summary>One node of a content file.</summary>
internal sealed class ContentNode(ContentDocument document, string name, int line)
{
    public ContentDocument Document { get; } = document;

    public string Name { get; } = name;

    public int Line { get; } = line;

    public List<ContentAttribute> Attributes { get; } = [];

    public List<ContentNode> Children { get; } = [];

    public string Text { get; set; } = "";

    public string? this[string attribute]
    {
        get
        {
            foreach (ContentAttribute candidate in Attributes)
            {
                if (candidate.Name == attribute)
                {
                    return candidate.Value;
                }
            }
            return null;
        }
    }

    public ContentException Error(string message, Exception? cause = null) => Document.Error(Line, message, cause);

    /// <summary>
    /// Only a missing attribute throws; one that is present but empty is returned as "".
    /// </summary>
    public string Require(string attribute) => this[attribute] ?? throw Error($"<{Name}> needs {attribute}=\"...\".");
}

internal readonly record struct ContentAttribute(string Name, string Value, int Line);
