/*
 * Wraps another XML writer and holds back each start tag until a later call shows whether the
 * element is an optional nil. WriteStartElement stores the tag, WriteStartAttribute recognises the
 * nil attribute, and WriteEndElement then drops the tag. Other content goes through
 * GetInnerWriter, which writes the stored tag first and so keeps the output in order.
 */
using System.Xml;
using System.Xml.Schema;

namespace Veltrix.Util;

/// <summary>
/// An XML writer for serializers that leaves out optional members without a value, which would be written as nil. Entries of a list
/// are still written as nil, and so is a whole document.
/// </summary>
internal sealed class RecordWriter(XmlWriter inner, Type record) : XmlWriter
{
    private readonly HashSet<string> mOptional = OptionalMembers.GetNames(record);
    /// <summary>A start tag that is not written yet, because only its first attribute shows whether the element is nil.</summary>
    private (string? Prefix, string Name, string? Namespace)? mPendingElement;
    /// <summary>
    /// Stays set from the nil attribute to the end of its element, so that the attribute's text and
    /// end are swallowed as well.
    /// </summary>
    private bool mIsSkippingNil;

    /// <summary>
    /// While a tag is held back the inner writer does not know of it yet, so the state after a
    /// start tag is reported in its place.
    /// </summary>
    public override WriteState WriteState => mPendingElement is null ? inner.WriteState : WriteState.Element;

    public override void WriteStartElement(string? prefix, string localName, string? ns)
    {
        // A child element proves that its parent is not nil, so the parent's tag has to go out
        // before the field is overwritten.
        WritePendingElement();
        mPendingElement = (prefix, localName, ns);
    }

    public override void WriteStartAttribute(string? prefix, string localName, string? ns)
    {
        // The inner writer is in one of these two states only inside an open element. At the root
        // it is not, which keeps the nil of a whole document.
        mIsSkippingNil = mPendingElement is { } element && localName == "nil" && ns == XmlSchema.InstanceNamespace && mOptional.Contains(element.Name)
            && inner.WriteState is WriteState.Element or WriteState.Content;
        if (!mIsSkippingNil)
        {
            WritePendingElement();
            inner.WriteStartAttribute(prefix, localName, ns);
        }
    }

    public override void WriteEndAttribute()
    {
        if (!mIsSkippingNil)
        {
            inner.WriteEndAttribute();
        }
    }

    public override void WriteString(string? text)
    {
        if (!mIsSkippingNil)
        {
            GetInnerWriter().WriteString(ReplaceInvalidCharacters(text));
        }
    }

    public override void WriteEndElement()
    {
        if (mIsSkippingNil)
        {
            // Nothing of this element has reached the inner writer, so forgetting the tag is
            // enough to leave it out.
            mIsSkippingNil = false;
            mPendingElement = null;
        }
        else
        {
            // An element without content can still be pending here; its start tag is written
            // before it is closed.
            GetInnerWriter().WriteEndElement();
        }
    }

    public override string? LookupPrefix(string ns) => GetInnerWriter().LookupPrefix(ns);

    /// <summary>
    /// Flushing writes a pending tag too, after which that element can no longer be left out.
    /// </summary>
    public override void Flush() => GetInnerWriter().Flush();

    public override void WriteFullEndElement() => GetInnerWriter().WriteFullEndElement();

    public override void WriteStartDocument() => inner.WriteStartDocument();

    public override void WriteStartDocument(bool standalone) => inner.WriteStartDocument(standalone);

    public override void WriteEndDocument() => GetInnerWriter().WriteEndDocument();

    public override void WriteDocType(string name, string? pubid, string? sysid, string? subset) => GetInnerWriter().WriteDocType(name, pubid, sysid, subset);

    public override void WriteBase64(byte[] buffer, int index, int count) => GetInnerWriter().WriteBase64(buffer, index, count);

    public override void WriteCData(string? text) => GetInnerWriter().WriteCData(text);

    public override void WriteCharEntity(char ch) => GetInnerWriter().WriteCharEntity(ch);

    public override void WriteChars(char[] buffer, int index, int count) => GetInnerWriter().WriteChars(buffer, index, count);

    public override void WriteComment(string? text) => GetInnerWriter().WriteComment(text);

    public override void WriteEntityRef(string name) => GetInnerWriter().WriteEntityRef(name);

    public override void WriteProcessingInstruction(string name, string? text) => GetInnerWriter().WriteProcessingInstruction(name, text);

    public override void WriteRaw(char[] buffer, int index, int count) => GetInnerWriter().WriteRaw(buffer, index, count);

    public override void WriteRaw(string data) => GetInnerWriter().WriteRaw(data);

    public override void WriteSurrogateCharEntity(char lowChar, char highChar) => GetInnerWriter().WriteSurrogateCharEntity(lowChar, highChar);

    public override void WriteWhitespace(string? ws) => GetInnerWriter().WriteWhitespace(ws);

    /// <summary>Replaces the characters that XML does not allow, so that the rest of the text can still be saved.</summary>
    private static string? ReplaceInvalidCharacters(string? text)
    {
        // Created only at the first invalid character, so valid text is returned as it is and null
        // stays null.
        char[]? characters = null;
        for (int i = 0; i < text?.Length; i++)
        {
            // Each half of a surrogate pair fails the check below on its own, though the pair is
            // valid, so both are skipped together. A lone half is replaced.
            if (i + 1 < text.Length && char.IsSurrogatePair(text[i], text[i + 1]))
            {
                i++;
            }
            else if (!XmlConvert.IsXmlChar(text[i]))
            {
                characters ??= text.ToCharArray();
                characters[i] = '\uFFFD';
            }
        }
        return characters is null ? text : new string(characters);
    }

    /// <summary>Returns the inner writer after writing a pending start tag.</summary>
    private XmlWriter GetInnerWriter()
    {
        WritePendingElement();
        return inner;
    }

    private void WritePendingElement()
    {
        if (mPendingElement is { } element)
        {
            // Clearing the field ensures that the tag is written only once; the local copy keeps
            // its values.
            mPendingElement = null;
            inner.WriteStartElement(element.Prefix, element.Name, element.Namespace);
        }
    }
}
