/*
 * Checks where the row, column and grid layouts put their children, and how size fitters and texts
 * react to them. A test builds a small tree of elements on its own DrawingStage, sets properties,
 * then runs the layout through LayoutGroup.UpdateAll or a whole stage.Draw. Changed properties
 * show in the rectangles only after such a pass, so each change is followed by one before the next
 * assertion. The expected numbers are worked out by hand from sizes, padding and spacing, with y
 * growing upwards.
 */
namespace Engine.Tests.Screens;

public class LayoutTests
{
    [Fact]
    public void A_row_places_its_children_and_follows_their_changes()
    {
        using var stage = new DrawingStage();
        SceneObject row = stage.AddElement(new Rect(0f, 0f, 200f, 50f));
        var layout = row.Add<RowLayout>();
        layout.Padding = new Edges(5f, 0f, 5f, 0f);
        layout.Spacing = 10f;
        layout.Align = Alignment.Left;
        SceneObject[] items = [.. Enumerable.Range(0, 3).Select(_ => stage.AddElement(new Rect(0f, 0f, 30f, 20f), row.Transform))];
        // The first child starts after the padding of 5, and each next one is 30 + 10 further: 5,
        // 45, 85. Left alignment still centres vertically: (50 - 20) / 2 = 15.
        Assert.Equal([new Rect(5f, 15f, 30f, 20f), new Rect(45f, 15f, 30f, 20f), new Rect(85f, 15f, 30f, 20f)], ItemRects());

        // The row does not control sizes yet, so it keeps the child's own width and moves the next
        // child to 5 + 50 + 10 = 65.
        items[0].Element!.Size = new Vector2(50f, 50f);
        Assert.Equal(new Rect(65f, 15f, 30f, 20f), ItemRects()[1]);
        // An inactive child takes neither width nor spacing, so the second child moves up to the
        // padding.
        items[0].IsActive = false;
        Assert.Equal(new Rect(5f, 15f, 30f, 20f), ItemRects()[1]);
        // An ignored child stays active but no longer counts, which leaves the third as the only
        // one that is placed.
        items[1].Add<LayoutItem>().IsIgnored = true;
        Assert.Equal(new Rect(5f, 15f, 30f, 20f), ItemRects()[2]);
        // The only remaining child gets all the room inside the padding: 200 - 5 - 5 = 190 wide
        // and the full 50 high.
        layout.ExpandsWidth = layout.ControlsWidth = layout.ControlsHeight = layout.ExpandsHeight = true;
        Assert.Equal(new Rect(5f, 0f, 190f, 50f), ItemRects()[2]);

        // Runs the layout before it reads, so that the assertions above never see rectangles from
        // before a change.
        Rect[] ItemRects()
        {
            LayoutGroup.UpdateAll();
            return [.. items.Select(static item => item.Element!.WorldRect)];
        }
    }

    [Fact]
    public void Children_that_shrink_to_fit_fill_a_centred_row()
    {
        using var stage = new DrawingStage();
        SceneObject row = stage.AddElement(new Rect(0f, 0f, 100f, 20f));
        var layout = row.Add<RowLayout>();
        layout.ControlsWidth = true;
        layout.Align = Alignment.Center;
        SceneObject[] items = [.. Enumerable.Range(0, 2).Select(_ => stage.AddElement(new Rect(0f, 0f, 0f, 20f), row.Transform))];
        foreach (SceneObject item in items)
        {
            var size = item.Add<LayoutItem>();
            // The preferred widths add up to 160 in a row of 100. A least size of zero lets both
            // children shrink, here to 50 each, and no room is left for the centring to shift
            // them.
            size.LeastSize = Vector2.Zero;
            size.PreferredSize = new Vector2(80f, 20f);
        }
        LayoutGroup.UpdateAll();
        Assert.Equal([new Rect(0f, 0f, 50f, 20f), new Rect(50f, 0f, 50f, 20f)], items.Select(static item => item.Element!.WorldRect));
    }

    [Fact]
    public void Lists_of_rows_with_texts_are_as_high_as_their_contents()
    {
        using var stage = new DrawingStage();
        SceneObject list = stage.AddElement(new Rect(0f, 0f, 120f, 10f));
        var column = list.Add<ColumnLayout>();
        column.ControlsWidth = column.ControlsHeight = column.ExpandsWidth = true;
        // The list keeps its width of 120 and only its height follows the rows. The width has to
        // stay fixed for the second text to wrap.
        list.Add<SizeFitter>().FitsWidth = false;
        TextElement[] texts = [.. new[] { "one", "one two six" }.Select(words =>
        {
            SceneObject row = stage.AddElement(default, list.Transform);
            var layout = row.Add<RowLayout>();
            layout.ControlsWidth = layout.ControlsHeight = true;
            layout.Padding = 4f;
            stage.AddElement(default, row.Transform).Add<LayoutItem>().PreferredSize = new Vector2(30f, 10f);
            return stage.AddText(default, words, parent: row.Transform);
        })];
        stage.Draw();
        float line = texts[0].Element.Size.Y;
        // The text gets what the row leaves: 120 - 2 * 4 padding - 30 for the item beside it = 82.
        Assert.Equal(82f, texts[1].Element.Size.X, 3);
        Assert.InRange(texts[1].Element.Size.Y, line * 1.9f, line * 2.5f);
        // Two rows with 4 of padding above and below make 16, and the texts add one line and two
        // lines. The item of height 10 is lower than a line and adds nothing.
        Assert.Equal(16f + line + texts[1].Element.Size.Y, list.Element!.Size.Y, 2);

        // The list must also become lower again when a text loses a line, not only grow.
        texts[1].Text = "one";
        stage.Draw();
        Assert.Equal(16f + (2f * line), list.Element.Size.Y, 2);
    }

    [Fact]
    public void A_text_that_becomes_narrower_becomes_higher()
    {
        using var stage = new DrawingStage();
        SceneObject panel = stage.AddElement(new Rect(0f, 0f, 150f, 100f));
        TextElement text = stage.AddText(default, "one two six ten", parent: panel.Transform);
        // Anchors from the left to the right edge tie the width of the text to the panel, while
        // the fitter sets the height. Halving the panel to 75 therefore forces a second line.
        text.Element.AnchorMax = Vector2.UnitX;
        text.Owner.Add<SizeFitter>().FitsWidth = false;
        stage.Draw();
        float line = text.Element.Size.Y;
        panel.Element!.Size = new Vector2(75f, 100f);
        stage.Draw();
        Assert.InRange(text.Element.Size.Y, line * 1.9f, line * 2.2f);
    }

    /// <summary>
    /// A count of 0 means as many cells as fit. With cells of 20 x 30 and gaps of 10 and 5, that is
    /// (95 + 10) / 30 = 3 columns when rows are filled, or (70 + 5) / 35 = 2 rows when columns are
    /// filled. A fixed count wins over the size: two columns for five items need a third row, which
    /// hangs below the grid.
    /// </summary>
    [Theory]
    [InlineData(0, false, false, "0,0 1,0 2,0 0,1 1,1")]
    [InlineData(2, false, false, "0,0 1,0 0,1 1,1 0,2")]
    [InlineData(2, true, false, "0,0 1,0 2,0 0,1 1,1")]
    [InlineData(2, true, true, "0,0 0,1 1,0 1,1 2,0")]
    [InlineData(0, false, true, "0,0 0,1 1,0 1,1 2,0")]
    public void A_grid_fills_rows_or_columns(int count, bool countsRows, bool fillsColumns, string cells)
    {
        using var stage = new DrawingStage();
        SceneObject grid = stage.AddElement(new Rect(0f, 0f, 95f, 70f));
        var layout = grid.Add<GridLayout>();
        layout.CellSize = new Vector2(20f, 30f);
        layout.Spacing = new Vector2(10f, 5f);
        layout.Count = count;
        layout.CountsRows = countsRows;
        layout.FillsColumns = fillsColumns;
        SceneObject[] items = [.. Enumerable.Range(0, 5).Select(_ => stage.AddElement(default, grid.Transform))];
        LayoutGroup.UpdateAll();
        IEnumerable<Rect> rects = items.Select(static item => item.Element!.WorldRect);
        // Turns positions back into "column,row" by dividing by cell plus gap. Rows count from the
        // top, hence the distance of the upper edge from 70.
        Assert.Equal(cells, string.Join(' ', rects.Select(static rect => $"{rect.X / 30f:0},{(70f - rect.Top) / 35f:0}")));
    }

    [Theory]
    [InlineData(false, "0 30")]
    [InlineData(true, "30 60")]
    public void Few_items_of_a_centred_grid_can_stand_in_the_middle(bool gathersFew, string expectedPositions)
    {
        using var stage = new DrawingStage();
        SceneObject grid = stage.AddElement(new Rect(0f, 0f, 110f, 30f));
        var layout = grid.Add<GridLayout>();
        layout.CellSize = new Vector2(20f, 30f);
        layout.Spacing = new Vector2(10f, 0f);
        // Four columns fill the width exactly: 4 * 20 + 3 * 10 = 110. Without gathering, two items
        // keep the first two columns at 0 and 30. With it, only their own 50 is centred: (110 -
        // 50) / 2 = 30.
        layout.Count = 4;
        layout.Align = Alignment.Center;
        layout.GathersFew = gathersFew;
        SceneObject[] items = [.. Enumerable.Range(0, 2).Select(_ => stage.AddElement(default, grid.Transform))];
        LayoutGroup.UpdateAll();
        Assert.Equal(expectedPositions, string.Join(' ', items.Select(static item => $"{item.Element!.WorldRect.X:0}")));
    }

    [Fact]
    public void Layouts_that_depend_on_each_other_reach_a_stable_size()
    {
        using var stage = new DrawingStage();
        SceneObject outer = stage.AddElement(new Rect(0f, 0f, 100f, 100f));
        outer.Add<RowLayout>();
        outer.Add<SizeFitter>();
        SceneObject inner = stage.AddElement(new Rect(0f, 0f, 10f, 10f), outer.Transform);
        // Closes the circle: the inner element stretches with the outer one, whose size in turn
        // comes from the inner one. A single draw must settle both on the 25 x 35 of the innermost
        // element.
        inner.Element!.AnchorMax = Vector2.One;
        inner.Add<ColumnLayout>();
        inner.Add<SizeFitter>();
        stage.AddElement(new Rect(0f, 0f, 25f, 35f), inner.Transform);
        stage.Draw();
        Assert.Equal(new Vector2(25f, 35f), outer.Element!.Size);
        Assert.Equal(new Rect(0f, 0f, 25f, 35f), inner.Element.WorldRect);
    }
}
