using System.Xml;
using System.Xml.Schema;

namespace Veltrix.Util;

/// <summary>
/// Hands on what a serializer writes, but leaves out the members without a value, which it would write as nil. Entries of a
/// list stay nil, as does a document as a whole.
/// </summary>
internal sealed class RecordWriter(XmlWriter inner, Type record) : XmlWriter
{
    private readonly HashSet<string> mOptional = OptionalMembers.Of(record);
    private (string? Prefix, string Name, string? Namespace)? mStarted;
    private bool mIsLeftOut;

    public override WriteState WriteState => mStarted is null ? inner.WriteState : WriteState.Element;

    public override void WriteStartElement(string? prefix, string localName, string? ns)
    {
        WriteStarted();
        mStarted = (prefix, localName, ns);
    }

    public override void WriteStartAttribute(string? prefix, string localName, string? ns)
    {
        mIsLeftOut = mStarted is { } element && localName == "nil" && ns == XmlSchema.InstanceNamespace && mOptional.Contains(element.Name)
            && inner.WriteState is WriteState.Element or WriteState.Content;
        if (!mIsLeftOut)
        {
            WriteStarted();
            inner.WriteStartAttribute(prefix, localName, ns);
        }
    }

    public override void WriteEndAttribute()
    {
        if (!mIsLeftOut)
        {
            inner.WriteEndAttribute();
        }
    }

    public override void WriteString(string? text)
    {
        if (!mIsLeftOut)
        {
            Next().WriteString(Writable(text));
        }
    }

    public override void WriteEndElement()
    {
        if (mIsLeftOut)
        {
            mIsLeftOut = false;
            mStarted = null;
        }
        else
        {
            Next().WriteEndElement();
        }
    }

    public override string? LookupPrefix(string ns) => Next().LookupPrefix(ns);

    public override void Flush() => Next().Flush();

    public override void WriteFullEndElement() => Next().WriteFullEndElement();

    public override void WriteStartDocument() => inner.WriteStartDocument();

    public override void WriteStartDocument(bool standalone) => inner.WriteStartDocument(standalone);

    public override void WriteEndDocument() => Next().WriteEndDocument();

    public override void WriteDocType(string name, string? pubid, string? sysid, string? subset) => Next().WriteDocType(name, pubid, sysid, subset);

    public override void WriteBase64(byte[] buffer, int index, int count) => Next().WriteBase64(buffer, index, count);

    public override void WriteCData(string? text) => Next().WriteCData(text);

    public override void WriteCharEntity(char ch) => Next().WriteCharEntity(ch);

    public override void WriteChars(char[] buffer, int index, int count) => Next().WriteChars(buffer, index, count);

    public override void WriteComment(string? text) => Next().WriteComment(text);

    public override void WriteEntityRef(string name) => Next().WriteEntityRef(name);

    public override void WriteProcessingInstruction(string name, string? text) => Next().WriteProcessingInstruction(name, text);

    public override void WriteRaw(char[] buffer, int index, int count) => Next().WriteRaw(buffer, index, count);

    public override void WriteRaw(string data) => Next().WriteRaw(data);

    public override void WriteSurrogateCharEntity(char lowChar, char highChar) => Next().WriteSurrogateCharEntity(lowChar, highChar);

    public override void WriteWhitespace(string? ws) => Next().WriteWhitespace(ws);

    /// <summary>Puts a mark in the place of each character that no document can hold, so that the rest can still be saved.</summary>
    private static string? Writable(string? text)
    {
        char[]? marked = null;
        for (int i = 0; i < text?.Length; i++)
        {
            if (i + 1 < text.Length && char.IsSurrogatePair(text[i], text[i + 1]))
            {
                i++;
            }
            else if (!XmlConvert.IsXmlChar(text[i]))
            {
                marked ??= text.ToCharArray();
                marked[i] = '\uFFFD';
            }
        }
        return marked is null ? text : new string(marked);
    }

    private XmlWriter Next()
    {
        WriteStarted();
        return inner;
    }

    private void WriteStarted()
    {
        if (mStarted is { } element)
        {
            mStarted = null;
            inner.WriteStartElement(element.Prefix, element.Name, element.Namespace);
        }
    }
}
