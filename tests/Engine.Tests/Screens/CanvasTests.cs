using static Engine.Tests.Screens.Board;

namespace Engine.Tests.Screens;

public class CanvasTests
{
    [Fact]
    public void A_canvas_at_the_top_covers_the_screen_and_follows_it()
    {
        using var board = new Board();
        Assert.Equal(Rect(0f, 0f, 200f, 200f), ((ElementRect)board.Canvas.Transform).WorldRect);
        board.Game.Screen.Resize(new Vector2(300f, 100f));
        board.Game.Step(0.1f);
        Assert.Equal(Rect(0f, 0f, 300f, 100f), ((ElementRect)board.Canvas.Transform).WorldRect);
    }

    [Fact]
    public void Canvases_are_drawn_by_sorting_order_but_inner_ones_only_if_they_override_it()
    {
        using var board = new Board();
        Rect wholeScreen = Rect(0f, 0f, 200f, 200f);
        board.AddImage(wholeScreen, Color.Red);
        Canvas inner = board.AddCanvas("Inner", board.Canvas.Transform);
        board.AddImage(wholeScreen, Color.Green, inner.Transform);
        ImageElement last = board.AddImage(wholeScreen, Color.Blue);
        Canvas otherCanvas = board.AddCanvas("Other");
        board.AddImage(wholeScreen, Color.Yellow, otherCanvas.Transform);

        Assert.Equal(Color.Yellow, DrawAndReadColor());
        otherCanvas.SortingOrder = -1;
        Assert.Equal(Color.Blue, DrawAndReadColor());
        last.Enabled = false;
        Assert.Equal(Color.Green, DrawAndReadColor());
        last.Enabled = true;
        inner.SortingOrder = 5;
        Assert.Equal(Color.Blue, DrawAndReadColor());
        inner.OverridesSorting = true;
        Assert.Equal(Color.Green, DrawAndReadColor());
        board.Canvas.Enabled = false;
        Assert.Equal(Color.Yellow, DrawAndReadColor());
        EngineObject.Destroy(otherCanvas.Owner);
        Assert.Equal(Color.Clear, DrawAndReadColor());

        Color DrawAndReadColor()
        {
            board.Draw();
            Color color = board.At(100f, 100f);
            return Color.FromRgba32(color.ToRgba32()) == Color.FromRgba32(Color.Yellow.ToRgba32()) ? Color.Yellow : color;
        }
    }

    [Fact]
    public void Draw_calls_are_merged_only_if_the_picture_stays_the_same()
    {
        using var board = new Board();
        Sprite sprite = new(new Texture(1, 1, [255, 255, 255, 255]), Rect(0f, 0f, 1f, 1f));
        for (int i = 0; i < 4; i++)
        {
            board.AddImage(Rect(0f, i * 50f, 50f, 50f), Color.Red);
            board.AddImage(Rect(10f, (i * 50f) + 10f, 30f, 30f), Color.Green).Sprite = sprite;
        }
        board.Draw();
        Assert.Equal(2, Assert.Single(board.Game.Canvases.Layers).Pass.Calls.Count);
        board.AddImage(Rect(20f, 20f, 10f, 160f), Color.Blue);
        board.Draw();
        Assert.Equal([Color.Red, Color.Green, Color.Blue], [board.At(5f, 25f), board.At(15f, 175f), board.At(25f, 25f)]);
    }

    [Fact]
    public void Masks_within_masks_show_what_lies_in_both()
    {
        using var board = new Board();
        SceneObject outer = board.AddElement(Rect(20f, 20f, 100f, 100f));
        outer.Add<ClipMask>();
        SceneObject inner = board.AddElement(Rect(50f, 50f, 100f, 100f), outer.Transform);
        inner.Add<ClipMask>();
        ImageElement image = board.AddImage(Rect(-50f, -50f, 300f, 300f), Color.Red, inner.Transform);
        board.Draw();
        Assert.Equal(Rect(70f, 70f, 50f, 50f), board.FindDrawnArea());
        image.Element.AnchoredPosition = new Vector2(500f, 0f);
        board.Draw();
        Assert.Equal(Color.Clear, board.At(100f, 100f));
        image.Element.AnchoredPosition = new Vector2(-50f, -50f);
        outer.Element!.AnchoredPosition = new Vector2(0f, 20f);
        board.Draw();
        Assert.Equal(Rect(50f, 70f, 50f, 50f), board.FindDrawnArea());
    }

    [Fact]
    public void Groups_fade_all_below_them_and_can_let_the_pointer_through()
    {
        using var board = new Board();
        SceneObject outer = board.AddElement(Rect(0f, 0f, 100f, 100f));
        var group = outer.Add<GroupAlpha>();
        group.Alpha = 0.5f;
        SceneObject inner = board.AddElement(Rect(0f, 0f, 100f, 100f), outer.Transform);
        inner.Add<GroupAlpha>().Alpha = 0.5f;
        ImageElement image = board.AddImage(Rect(0f, 0f, 100f, 100f), Color.Red, inner.Transform);
        image.CatchesPointer = true;
        board.Draw();
        Assert.Equal(0.25f, board.At(50f, 50f).A, 2);
        Assert.True(image.IsHitBy(board.Canvas.ScreenToRay(new Vector2(50f, 50f))));
        group.CatchesPointer = false;
        Assert.False(image.IsHitBy(board.Canvas.ScreenToRay(new Vector2(50f, 50f))));
        group.Alpha = 1f;
        board.Draw();
        Assert.Equal(0.5f, board.At(50f, 50f).A, 2);
    }

    [Fact]
    public void A_frame_allocates_nothing_whether_things_move_or_not()
    {
        using var board = new Board(pixelsPerUnit: 0.1f);
        TextElement text = board.AddText(Rect(0f, 0f, 100f, 40f), "12");
        ImageElement image = board.AddImage(Rect(0f, 0f, 50f, 50f), Color.Red);
        board.Canvas.Owner.Add<GridLayout>().CellSize = new Vector2(90f, 40f);
        DrawFrame frame = new();
        Assert.Equal(0, Allocations.LeastOf(Step));

        void Step(int i)
        {
            text.Text = i % 2 == 0 ? "12" : "21";
            image.Element.AnchoredPosition += Vector2.One;
            board.Game.Canvases.Layout();
            frame.Clear();
            board.Game.Canvases.Draw(frame);
        }
    }
}
