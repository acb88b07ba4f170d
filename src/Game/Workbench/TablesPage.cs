/*
 * Reads a file into mContent through the chosen TableFormat and shows it as a flat list of
 * indented rows. The rows are snapshots: GetRows makes them anew from mContent and mOpenPaths
 * whenever ShowRows is called, so each change of content or of an open node must be followed by
 * that call. Editing changes mContent in memory, and only Write saves it. The sample files are in
 * a temporary folder that lives as long as the page.
 */
using System.IO;
using System.Linq;
using Veltrix.Content.Util;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Opens table files, shows their content as a tree, and writes them with changed values.</summary>
public class TablesPage : UI
{
    /// <summary>One for each file format: sheet, table, collection, dictionary, tree.</summary>
    public List<UIToggleButton> _Tabs = [];

    public UIEditBox _Path;
    public UiScrollMenu _List;
    public UIEditBox _Value;
    public UIToggleButton _BigEndian;
    public UIButton _BtnWrite;
    public UIButton _BtnRead;
    public UIWidget _Report;

    /// <summary>The spreadsheet from which the sample files are made.</summary>
    public TextAsset _Sheet;

    public Sprite? _OpenIcon;
    public Sprite? _ClosedIcon;
    public Sprite? _ValueIcon;

    /// <summary>
    /// Paths of the open nodes, such as "/creatures/Record 0". Paths are kept instead of rows
    /// because the rows are replaced at each refresh. They also stay when another file is read, so
    /// nodes with the same path are open there as well.
    /// </summary>
    private readonly HashSet<string> mOpenPaths = [];
    /// <summary>
    /// Empty until OnStarted has made the folder; OnCheckedChanged and OnDestroyed use that to see
    /// whether there is anything to open or delete.
    /// </summary>
    private string mFolder = "";
    private TableFormat mFormat = TableFormat.Sheet;
    private object mContent = "";
    private Row? mSelectedRow;

    protected override void OnStarted()
    {
        base.OnStarted();
        mFolder = Directory.CreateTempSubdirectory("quillhaven-tables-").FullName;
        TableFormat.WriteSamples(mFolder, _Sheet.Text);
        // Added before the first Open, which fills the list and needs ShowRow to label the rows.
        _List.pInitializeEvent.Add(ShowRow);
        Open(TableFormat.Sheet);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mFolder.Length > 0)
        {
            Directory.Delete(mFolder, recursive: true);
        }
    }

    protected override void OnCheckedChanged(UIToggleButton toggleButton, bool isChecked)
    {
        if (isChecked && mFolder.Length > 0 && _Tabs.Contains(toggleButton))
        {
            // The tab's index selects the format, so both lists need the same order.
            Open(TableFormat.All[_Tabs.IndexOf(toggleButton)]);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        if (widget == _BtnRead)
        {
            Read();
        }
        else if (widget == _BtnWrite)
        {
            Write();
        }
        else if (widget.pData is Row row)
        {
            Select(row);
        }
    }

    protected override void OnEndEdit(UIEditBox editBox, string text)
    {
        if (editBox == _Path)
        {
            Read();
        }
        else if (mSelectedRow is { } row && text != row.Node.Text)
        {
            _Report.pText = row.Node.TrySetValue(text) ? $"{row.Node.Name} is {text} now. Write it to keep it." : $"\"{text}\" is no {row.Node.Type}.";
            // The selected row still holds the old value, so it is dropped before the rows are
            // built again.
            Select(null);
            ShowRows();
        }
    }

    private void Open(TableFormat format)
    {
        mFormat = format;
        _Path.pText = Path.Combine(mFolder, format.FileName);
        Read();
    }

    private void Read()
    {
        (Status status, mContent) = mFormat.Read(_Path.pText);
        // The length is asked for only after a successful read, because FileInfo.Length throws if
        // the file doesn't exist.
        _Report.pText = status == Status.NO_ERROR ? $"Read {new FileInfo(_Path.pText).Length:N0} bytes." : $"The file can't be read: {status}";
        Select(null);
        ShowRows();
    }

    private void Write()
    {
        bool isSheet = mFormat == TableFormat.Sheet;
        // The tables of a sheet go to the collection's file in the temporary folder, so the sheet
        // itself isn't overwritten with binary data.
        string path = isSheet ? Path.Combine(mFolder, TableFormat.Collection.FileName) : _Path.pText;
        try
        {
            byte[] bytes = mFormat.Write(mContent, Endian.Get(_BigEndian.pChecked ? Endian.BIG : Endian.LITTLE)!);
            File.WriteAllBytes(path, bytes);
            _Report.pText = $"Wrote {bytes.Length:N0} bytes.";
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
        {
            _Report.pText = failure.Message;
            return;
        }
        if (isSheet)
        {
            _Tabs[Array.IndexOf(TableFormat.All, TableFormat.Collection)].pChecked = true;
            // Set after the tab is checked, because opening the collection writes a report of its
            // own.
            _Report.pText = "Sheets are only read. This is a file of its tables.";
        }
    }

    /// <summary>Selects a value for editing, or opens or closes a node that has children.</summary>
    private void Select(Row? row)
    {
        mSelectedRow = row is { Node.CanBeChanged: true } ? row : null;
        _Value.pState = mSelectedRow is null ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
        _Value.pText = mSelectedRow?.Node.Text ?? "";
        if (mSelectedRow is not null)
        {
            _Value.Activate();
        }
        else if (row is { HasParts: true })
        {
            // Remove returns false if the path wasn't in the set, so one click opens the node and
            // the next closes it.
            if (!mOpenPaths.Remove(row.Path))
            {
                mOpenPaths.Add(row.Path);
            }
            ShowRows();
        }
    }

    private void ShowRows()
    {
        // Keeps the visible rows in position when the list grows or shrinks below them.
        ScrollBar bar = _List._VerticalScrollbar!;
        // The number of rows above the visible part. With 100 rows, a bar size of 0.2 and a value
        // of 0.5, it is 0.5 * 0.8 * 100 = 40.
        float top = bar.Value * (1f - bar.Size) * (_List.pSource?.Count ?? 0);
        List<Row> rows = [.. GetRows(mContent, "", 0)];
        _List.pSource = rows;
        // The inverse of the calculation above, with the new count and size. If 20 of now 120 rows
        // fit, the value is 40 / 120 / (5 / 6) = 0.4, which again leaves 40 rows above. If
        // everything fits, the size is 1 and the division would be by zero, hence the 0.
        bar.Value = bar.Size < 1f ? top / rows.Count / (1f - bar.Size) : 0f;
    }

    private IEnumerable<Row> GetRows(object? content, string path, int depth) => TableNode.GetNodes(content).SelectMany(node =>
    {
        string nodePath = $"{path}/{node.Name}";
        // Any stops at the first child, so a closed node costs little however large its table is.
        var row = new Row(node, nodePath, depth, TableNode.GetNodes(node.Value).Any(), mOpenPaths.Contains(nodePath));
        // The parent comes directly before its children, and the children of closed nodes aren't
        // visited at all.
        return row.IsOpen ? GetRows(node.Value, nodePath, depth + 1).Prepend(row) : [row];
    });

    private void ShowRow(UIWidget widget)
    {
        var row = (Row)widget.pData!;
        // Four no-break spaces for each level, so a node at depth 2 is indented by eight. Nodes
        // with children show only their name.
        widget.pText = $"{new string('\u00A0', 4 * row.Depth)}{row.Node.Name}{(row.HasParts ? "" : ": " + row.Node.Text)}";
        ((UIButton)widget).pIconSprite = !row.HasParts ? _ValueIcon : row.IsOpen ? _OpenIcon : _ClosedIcon;
    }

    private sealed record Row(TableNode Node, string Path, int Depth, bool HasParts, bool IsOpen);
}
