/*
 * Builds the lesson data that the content tests feed to the parsers. Read turns the children of
 * the XML root into fields of one Data, ReadNode does the same recursively for nested nodes, and
 * SetValue picks the type of each attribute by its name. Write serialises the result and fails the
 * calling test on any status but NO_ERROR; Load reads those bytes back, so tests also pass through
 * the binary format.
 */
using System.Globalization;
using System.Xml.Linq;
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

/// <summary>
/// Converts readable XML into a lesson file: each element named "ts..." is a node, each element in it a record, whose attributes are
/// its values.
/// </summary>
internal static class LessonSource
{
    /// <summary>
    /// These attributes are stored as uint; a negative or non-numeric text makes uint.Parse throw.
    /// </summary>
    private static readonly string[] UnsignedFields =
    [
        "SubLevelID",
        "Level",
        "BasicContentID",
        "AnswerSequence",
        "CorrectAnswer",
        "ContentItemID",
        "SequenceNum",
    ];

    public static Data Read(string xml)
    {
        var lesson = new Data();
        lesson.Resolve();
        foreach (XElement node in XElement.Parse(xml).Elements())
        {
            lesson.SetValue(null, node.Name.LocalName, ReadNode(node));
        }
        return lesson;
    }

    /// <summary>Returns the lesson as the game loads it.</summary>
    public static Data Load(string xml) => new(Write(xml), readOnly: true);

    public static byte[] Write(string xml)
    {
        Assert.Equal(Status.NO_ERROR, Read(xml).WriteToResource(out byte[]? bytes));
        return bytes!;
    }

    private static Data ReadNode(XElement node)
    {
        var data = new Data();
        data.Resolve();
        // Position among the siblings is the record index. It rises even for an element without
        // attributes, so its nested nodes still land in a record of their own.
        int record = 0;
        foreach (XElement element in node.Elements())
        {
            foreach (XAttribute attribute in element.Attributes())
            {
                SetValue(data, attribute.Name.LocalName, attribute.Value, record);
            }
            foreach (XElement inner in element.Elements())
            {
                data.SetValue(null, inner.Name.LocalName, ReadNode(inner), record);
            }
            record++;
        }
        return data;
    }

    private static void SetValue(Data data, string field, string text, int record)
    {
        if (UnsignedFields.Contains(field))
        {
            data.SetValue(null, field, uint.Parse(text, CultureInfo.InvariantCulture), record);
        }
        else if (field == "ValueNumber")
        {
            data.SetValue(null, field, float.Parse(text, CultureInfo.InvariantCulture), record);
        }
        else if (field.StartsWith("CP", StringComparison.Ordinal) && int.TryParse(text, CultureInfo.InvariantCulture, out int number))
        {
            data.SetValue(null, field, number, record);
        }
        else
        {
            data.SetValue(null, field, text, record);
        }
    }
}
