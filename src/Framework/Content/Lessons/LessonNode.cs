using Veltrix.Content.Util;

namespace Veltrix.Content;

/// <summary>Reads the records of a lesson's nodes. Missing values are returned as null or 0.</summary>
internal static class LessonNode
{
    public static int CountRecords(this Data? inNode) => inNode?.pTable?.GetRecordCount() ?? 0;

    /// <summary>Returns the node inside a record.</summary>
    public static Data? GetNode(this Data? inNode, string inField, int inRecord = 0) => inNode?.GetValue(null, inField, inRecord) as Data;

    public static string? GetText(this Data? inNode, string inField, int inRecord = 0) => inNode?.GetValue(null, inField, inRecord) as string;

    /// <summary>Returns a number of any type, because the same field can hold integers and decimals.</summary>
    public static double GetNumber(this Data? inNode, string inField, int inRecord = 0) =>
        inNode?.GetValue(null, inField, inRecord) switch { int number => number, uint number => number, float number => number, _ => 0 };

    public static int GetInt(this Data? inNode, string inField, int inRecord = 0) => (int)inNode.GetNumber(inField, inRecord);

    public static uint GetUInt(this Data? inNode, string inField, int inRecord = 0) => (uint)inNode.GetNumber(inField, inRecord);

    /// <summary>Returns the index of the first record with this text, or -1.</summary>
    public static int FindText(this Data? inNode, string inField, string inText)
    {
        for (int record = 0; record < inNode.CountRecords(); record++)
        {
            if (inNode.GetText(inField, record) == inText)
            {
                return record;
            }
        }
        return Invalid.INDEX;
    }
}
