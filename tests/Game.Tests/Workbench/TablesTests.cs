/*
 * Edits a value on each tab of the tables page, writes the file, reads it back and looks for the
 * new value.
 */
using Veltrix.Ui;

namespace Game.Tests.Workbench;

public sealed class TablesTests
{
    [Theory]
    [InlineData("Sheet", "tnCreatures")]
    [InlineData("Single", "Record 0")]
    [InlineData("Several", "tnCreatures")]
    [InlineData("Dictionary", "creatures")]
    [InlineData("Tree", "greeting: Mind the roots!")]
    public void A_changed_value_is_kept_when_the_file_is_written_and_read(string tab, string firstRow)
    {
        using var stage = new WorkbenchStage("Tables");
        stage.Tap(tab);
        TapRow(stage, firstRow);
        // These tabs start with a list of tables, so the table must be opened before its first
        // record. The tree shows its value at once.
        if (firstRow is "tnCreatures" or "creatures")
        {
            TapRow(stage, "Record 0");
        }
        string name = tab == "Tree" ? "greeting" : "name";
        if (tab != "Tree")
        {
            TapRow(stage, "name: Fox");
        }
        stage.Find<UIEditBox>("Value").pText = "";
        stage.Hand.Type("Hare", KeyCode.Enter);
        stage.Hand.Wait(0.2f);
        // Until it is written, the change exists only on the page.
        Assert.Equal($"{name} is Hare now. Write it to keep it.", stage.GetText("Report"));
        stage.Tap("BigEndian");
        stage.Tap("Write");
        stage.Tap("Read");
        Assert.StartsWith("Read ", stage.GetText("Report"), StringComparison.Ordinal);
        Assert.True(FindRow(stage, $"{name}: Hare") != null);
    }

    /// <summary>
    /// Hidden rows are ignored, and so are spaces around the text. The result is null if no row
    /// matches.
    /// </summary>
    private static UIWidget? FindRow(WorkbenchStage stage, string text) =>
        stage.Find<UiScrollMenu>("List").pChildWidgets.Find(row => row.Owner.IsActive && row.pText.Trim() == text);

    private static void TapRow(WorkbenchStage stage, string text)
    {
        UIWidget? row = FindRow(stage, text);
        // Names the missing row if the test fails.
        Assert.True(row != null, text);
        stage.Hand.Tap(row);
        stage.Hand.Wait(0.2f);
    }
}
