using System.Globalization;
using System.Linq;
using System.Xml.Linq;

namespace Veltrix.Content;

/// <summary>
/// Reads tables out of a spreadsheet document. Keywords in the first column tell the rows apart: "Field ID" names the
/// fields, "Table ID" begins a table, "Records" and "EndRecords" enclose its records; what follows a "//" is a comment.
/// </summary>
public class TableXMLReader
{
    private const string COMMENT = "//";

    private readonly List<(string Name, Table Table)> mTableList = [];

    /// <summary>The first table of a name; none when there is none.</summary>
    public Table? this[string tableName] => mTableList.Find(entry => entry.Name == tableName).Table;

    public bool LoadString(string xml)
    {
        List<(int Column, string Name)> fields = [];
        Table? current = null;
        bool isInRecords = false;
        foreach (XElement row in XDocument.Parse(xml).Descendants().Where(element => element.Name.LocalName == "Row"))
        {
            Dictionary<int, string> cells = ReadCells(row);
            string keyword = cells.GetValueOrDefault(1, "");
            if (keyword == "Field ID")
            {
                fields = [.. cells.Where(cell => cell.Key > 1 && cell.Value.Length > 0).Select(cell => (cell.Key, cell.Value))];
            }
            else if (keyword == "Table ID")
            {
                current = new Table(fields.ConvertAll(field => field.Name));
                mTableList.Add((cells.GetValueOrDefault(2, ""), current));
            }
            else if (keyword is "Records" or "EndRecords")
            {
                isInRecords = keyword == "Records";
            }
            else if (isInRecords && current is not null && fields.Exists(field => cells.ContainsKey(field.Column)))
            {
                string?[] record = current.AddRecord();
                for (int i = 0; i < fields.Count; i++)
                {
                    record[i] = cells.GetValueOrDefault(fields[i].Column);
                }
            }
        }
        return true;
    }

    private static Dictionary<int, string> ReadCells(XElement row)
    {
        Dictionary<int, string> cells = [];
        int column = 0;
        foreach (XElement cell in row.Elements().Where(element => element.Name.LocalName == "Cell"))
        {
            XAttribute? index = cell.Attributes().FirstOrDefault(attribute => attribute.Name.LocalName == "Index");
            column = index is null ? column + 1 : int.Parse(index.Value, CultureInfo.InvariantCulture);
            if (cell.Value.StartsWith(COMMENT, StringComparison.Ordinal))
            {
                break;
            }
            cells[column] = cell.Value;
        }
        return cells;
    }
}
