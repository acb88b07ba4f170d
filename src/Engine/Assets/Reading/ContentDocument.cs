/*
 * Parses the bytes of an XML file into a tree of ContentNode objects that remember their lines, so
 * that later steps can report a fault at its place. Read creates the document before the nodes,
 * because each node keeps a reference to it and reports through its Error method. ReadNode calls
 * itself for child elements, and all these calls advance one shared forward-only reader.
 */
using System.IO;
using System.Text;
using System.Xml;

namespace Engine;

/// <summary>A content file as a tree of nodes with their line numbers.</summary>
internal sealed class ContentDocument
{
    private ContentDocument(string file) => File = file;

    /// <summary>The file's name in error messages.</summary>
    public string File { get; }

    public ContentNode Root { get; private set; } = null!;

    public static ContentDocument Read(string file, byte[] bytes)
    {
        var document = new ContentDocument(file);
        var settings = new XmlReaderSettings
        {
            DtdProcessing = DtdProcessing.Prohibit,
            XmlResolver = null,
            IgnoreComments = true,
            IgnoreProcessingInstructions = true,
        };
        using var reader = XmlReader.Create(new MemoryStream(bytes), settings);
        try
        {
            reader.MoveToContent();
            document.Root = document.ReadNode(reader);
        }
        catch (XmlException failure)
        {
            throw new ContentException(file, failure.LineNumber, failure.Message, failure);
        }
        return document;
    }

    /// <summary>Returns the same file with another tree of nodes.</summary>
    public ContentDocument WithRoot(ContentNode root) => new(File) { Root = root };

    public ContentException Error(int line, string message, Exception? cause = null) => new(File, line, message, cause);

    private ContentNode ReadNode(XmlReader reader)
    {
        var lines = (IXmlLineInfo)reader;
        var node = new ContentNode(this, reader.Name, lines.LineNumber);
        // This must be read before the reader moves to the attributes, where it no longer
        // describes the element. An element such as <a/> has no end tag, so the loop below would
        // otherwise consume its parent's content.
        bool isEmpty = reader.IsEmptyElement;
        while (reader.MoveToNextAttribute())
        {
            node.Attributes.Add(new ContentAttribute(reader.Name, reader.Value, lines.LineNumber));
        }
        if (isEmpty)
        {
            return node;
        }
        StringBuilder? text = null;
        // A nested call stops on its child's end tag and the next Read steps past it, so the end
        // tag that ends this loop is the node's own.
        while (reader.Read() && reader.NodeType != XmlNodeType.EndElement)
        {
            if (reader.NodeType == XmlNodeType.Element)
            {
                node.Children.Add(ReadNode(reader));
            }
            else if (reader.NodeType is XmlNodeType.Text or XmlNodeType.CDATA)
            {
                (text ??= new StringBuilder()).Append(reader.Value);
            }
        }
        // Pieces of text around child nodes are joined, and only the outer ends are trimmed:
        // "a<b/>c" gives "ac".
        node.Text = text?.ToString().Trim() ?? "";
        return node;
    }
}
