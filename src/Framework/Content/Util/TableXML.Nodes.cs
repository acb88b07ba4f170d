/*
 * Turns the XML of a spreadsheet into table events through a stack of nodes that Parse drives: Add
 * picks the node for an opening element, SetData takes its text and End runs when it closes. Text
 * climbs from Data to Cell, and Cell hands it with its column and field to Row.EndCell, which acts
 * on the row's kind. The mode, schema and tableValid live in the shared TableXML object, so they
 * outlast rows and worksheets. Field names must therefore come before field types, and both before
 * their table.
 */
using System.Globalization;
using System.Xml;

namespace Veltrix.Content.Util;

// The parser's nodes, one class for each element of a spreadsheet document.
public partial class TableXML
{
    /// <summary>An element that is being read.</summary>
    private abstract class ParseNode(ParseNode? parent)
    {
        /// <summary>Creates the node of a child element; null for elements that are skipped.</summary>
        public virtual ParseNode? Add(XmlReader inElement) => null;

        public virtual void SetData(string inText)
        {
        }

        public virtual void End()
        {
        }

        /// <summary>
        /// Climbs through the parents up to Root, whose override ends the climb.
        /// </summary>
        public virtual TableXML GetParser() => parent!.GetParser();

        /// <summary>Returns the number of a row or cell: the one that it states, or else the previous number plus 1.</summary>
        protected static int GetNumber(XmlReader inElement, int inPrevious) =>
            inElement.GetAttribute("ss:Index") is { } index ? int.Parse(index, CultureInfo.InvariantCulture) : inPrevious + 1;
    }

    private sealed class Root(TableXML parser) : ParseNode(null)
    {
        public override ParseNode? Add(XmlReader inElement) => inElement.Name == "Workbook" ? new Workbook(this) : null;

        public override TableXML GetParser() => parser;
    }

    private sealed class Workbook(ParseNode parent) : ParseNode(parent)
    {
        public override ParseNode? Add(XmlReader inElement) => inElement.Name == "Worksheet" ? new Worksheet(this) : null;
    }

    private sealed class Worksheet(ParseNode parent) : ParseNode(parent)
    {
        public override ParseNode? Add(XmlReader inElement) => inElement.Name == "Table" ? new Table(this) : null;
    }

    private sealed class Table(ParseNode parent) : ParseNode(parent)
    {
        private int rowIndex;

        public override ParseNode? Add(XmlReader inElement)
        {
            if (inElement.Name != "Row")
            {
                return null;
            }
            // Counted before the test for an empty element, because a self-closing row takes a
            // number too. It gets no node, since Parse calls no End for it.
            rowIndex = GetNumber(inElement, rowIndex);
            return inElement.IsEmptyElement ? null : new Row(this);
        }
    }

    private sealed class Row : ParseNode
    {
        private readonly TableXML parser;

        /// <summary>The values of a record; null in other rows.</summary>
        private readonly List<RecordValue>? recValues;

        private int cellIndex;
        private string propKey = "";
        private bool commentFound;

        public Row(ParseNode parent) : base(parent)
        {
            parser = GetParser();
            // Decided as the row opens, so the row with the "Records" keyword gets no list: the
            // mode changes later, while its cells are read, and it yields no record.
            recValues = parser is { mode: ParseMode.RECORDS, tableValid: true } ? [] : null;
        }

        public override ParseNode? Add(XmlReader inElement)
        {
            if (inElement.Name != "Cell")
            {
                return null;
            }
            // A cell without an index follows the previous one: after ss:Index 4 comes 5.
            // Self-closing cells count too, so that later columns keep their place, but give no
            // value.
            cellIndex = GetNumber(inElement, cellIndex);
            if (cellIndex is < 1 or > MAX_COLUMN)
            {
                throw new FormatException($"There is no column {cellIndex}.");
            }
            return inElement.IsEmptyElement ? null : new Cell(this, cellIndex, parser.FindField(cellIndex));
        }

        public override void End()
        {
            // Only the records mode lasts beyond its row. The other kinds fall back to NONE, so
            // that the next row is tested for a keyword.
            switch (parser.mode)
            {
                case ParseMode.SCHEMA_ID:
                    parser.schema.Clear();
                    parser.mode = ParseMode.NONE;
                    break;
                case ParseMode.RECORDS:
                    EndRecord();
                    break;
                default:
                    parser.mode = ParseMode.NONE;
                    break;
            }
        }

        /// <summary>Handles a cell according to the kind of its row.</summary>
        public void EndCell(int column, int field, string text)
        {
            // "//-Prop" begins with the comment mark too, so it is exempt, but by exact match:
            // "//-Prop x" starts a comment. The flag holds for the rest of the row; values read
            // before it are kept.
            commentFound |= text.StartsWith(commentMark, StringComparison.Ordinal) && text != propTag;
            if (commentFound)
            {
                return;
            }
            switch (parser.mode)
            {
                case ParseMode.NONE:
                    ReadKeyword(column, text);
                    break;
                case ParseMode.FIELD_ID when text.Length > 0:
                    parser.schema.Add(new Field(column, text));
                    break;
                case ParseMode.FIELD_TYPE when field >= 0 && typeMap.TryGetValue(text, out DataType type):
                    SetType(field, type);
                    break;
                case ParseMode.TABLE_ID when column == 2:
                    parser.tableValid = parser.OnTableBegin(text, parser.schema) == 0;
                    break;
                case ParseMode.TABLE_PROP when parser.tableValid:
                    ReadProperty(column, text);
                    break;
                case ParseMode.RECORDS:
                    ReadValue(column, field, text);
                    break;
            }
        }

        private bool ReadKeyword(int column, string text)
        {
            bool isKeyword = column == 1 && modeMap.ContainsKey(text);
            parser.mode = isKeyword ? modeMap[text] : parser.mode;
            return isKeyword;
        }

        private void SetType(int index, DataType type)
        {
            Field field = parser.schema[index];
            field.type = type;
            if ((type & DataType.ARRAY) != 0)
            {
                field.isArray = true;
                // An array runs up to the next named column: with fields in columns 2 and 5, the
                // first gets size 3 and owns 2 to 4. The last field gets -1 and takes the rest of
                // the row.
                field.arraySize = index + 1 < parser.schema.Count ? parser.schema[index + 1].index - field.index : -1;
            }
        }

        private void ReadProperty(int column, string text)
        {
            if (column == 2 && text.Length > 0)
            {
                propKey = text.ToUpperInvariant();
            }
            else if (column == 3)
            {
                parser.OnPropertyValue(propKey, text);
            }
        }

        private void ReadValue(int column, int field, string text)
        {
            // In a valid table a field's column comes first, so a keyword ends the table only if
            // no field owns column 1. Column 4 of an array that starts at 2 gives array index 2.
            if (field >= 0 && parser.tableValid)
            {
                recValues?.Add(new RecordValue(field, parser.schema[field].isArray ? column - parser.schema[field].index : -1, text));
            }
            else if (ReadKeyword(column, text) && parser.tableValid)
            {
                parser.OnTableEnd();
                parser.tableValid = false;
            }
        }

        private void EndRecord()
        {
            if (!parser.tableValid || recValues is not { Count: > 0 })
            {
                return;
            }
            // The values wait until the row has closed, so that OnRecordBegin precedes them and a
            // row without values, such as a pure comment, makes no record.
            parser.OnRecordBegin();
            foreach (RecordValue value in recValues)
            {
                parser.OnFieldValue(parser.schema[value.field], value.value);
            }
        }
    }

    private sealed class Cell(Row row, int index, int field) : ParseNode(row)
    {
        /// <summary>
        /// Set by Data, where a later text replaces an earlier one; without text, EndCell receives
        /// the empty string.
        /// </summary>
        public string text { get; set; } = "";

        public override ParseNode? Add(XmlReader inElement) => inElement.Name == "Data" ? new Data(this) : null;

        public override void End() => row.EndCell(index, field, text);
    }

    private sealed class Data(Cell cell) : ParseNode(cell)
    {
        public override void SetData(string inText) => cell.text = inText;
    }
}
