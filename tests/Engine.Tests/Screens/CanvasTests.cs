/*
 * Checks the canvas system by its pictures: size, drawing order, merging of draw calls, masks,
 * groups and allocations. Most tests build elements on a stage of 200 by 200, draw a frame, and
 * read colours or the drawn area back from the pixels. Changes only show after another draw, so
 * each change is followed by one before the next check.
 */
namespace Engine.Tests.Screens;

public class CanvasTests
{
    [Fact]
    public void A_canvas_at_the_top_covers_the_screen_and_follows_it()
    {
        using var stage = new DrawingStage();
        Assert.Equal(new Rect(0f, 0f, 200f, 200f), ((ElementRect)stage.Canvas.Transform).WorldRect);
        // The canvas follows the new size in the next frame, so a step is needed before its
        // rectangle is read.
        stage.Game.Screen.Resize(new Vector2(300f, 100f));
        stage.Game.Step(0.1f);
        Assert.Equal(new Rect(0f, 0f, 300f, 100f), ((ElementRect)stage.Canvas.Transform).WorldRect);
    }

    [Fact]
    public void Canvases_are_drawn_by_sorting_order_but_inner_ones_only_if_they_override_it()
    {
        using var stage = new DrawingStage();
        var wholeScreen = new Rect(0f, 0f, 200f, 200f);
        stage.AddImage(wholeScreen, Color.Red);
        // The inner canvas stands between the red and the blue image, and without an order of its
        // own it is drawn at that place among them.
        Canvas inner = stage.AddCanvas("Inner", stage.Canvas.Transform);
        stage.AddImage(wholeScreen, Color.Green, inner.Transform);
        ImageElement last = stage.AddImage(wholeScreen, Color.Blue);
        Canvas otherCanvas = stage.AddCanvas("Other");
        stage.AddImage(wholeScreen, Color.Yellow, otherCanvas.Transform);

        // Both outer canvases have order 0, and the later one is on top.
        Assert.Equal(Color.Yellow, DrawAndReadColor());
        otherCanvas.SortingOrder = -1;
        Assert.Equal(Color.Blue, DrawAndReadColor());
        last.Enabled = false;
        Assert.Equal(Color.Green, DrawAndReadColor());
        last.Enabled = true;
        // The order alone changes nothing. It counts only once the inner canvas overrides the
        // sorting below, and then green rises above blue.
        inner.SortingOrder = 5;
        Assert.Equal(Color.Blue, DrawAndReadColor());
        inner.OverridesSorting = true;
        Assert.Equal(Color.Green, DrawAndReadColor());
        // Disabling the outer canvas also hides the inner one, although that overrides the
        // sorting. Only the yellow canvas is left, and after its destruction nothing is.
        stage.Canvas.Enabled = false;
        Assert.Equal(Color.Yellow, DrawAndReadColor());
        EngineObject.Destroy(otherCanvas.Owner);
        Assert.Equal(Color.Clear, DrawAndReadColor());

        Color DrawAndReadColor()
        {
            stage.Draw();
            Color color = stage.ColorAt(100f, 100f);
            // Colours read back have gone through bytes, so yellow may not equal its constant
            // exactly. It is compared as bytes and replaced by the constant.
            return Color.FromRgba32(color.ToRgba32()) == Color.FromRgba32(Color.Yellow.ToRgba32()) ? Color.Yellow : color;
        }
    }

    [Fact]
    public void Draw_calls_are_merged_only_if_the_picture_stays_the_same()
    {
        using var stage = new DrawingStage();
        Sprite sprite = new(new Texture(1, 1, [255, 255, 255, 255]), new Rect(0f, 0f, 1f, 1f));
        for (int i = 0; i < 4; i++)
        {
            stage.AddImage(new Rect(0f, i * 50f, 50f, 50f), Color.Red);
            stage.AddImage(new Rect(10f, (i * 50f) + 10f, 30f, 30f), Color.Green).Sprite = sprite;
        }
        stage.Draw();
        // The red images don't touch each other, so all four can be drawn before the green ones
        // that lie on them. Eight images become two calls.
        Assert.Equal(2, Assert.Single(stage.Game.Canvases.Layers).Pass.Calls.Count);
        // The blue strip has no sprite, like the red images, but covers green ones. Drawn together
        // with the red it would vanish beneath them, so the sample at (25, 25) must be blue.
        stage.AddImage(new Rect(20f, 20f, 10f, 160f), Color.Blue);
        stage.Draw();
        Assert.Equal([Color.Red, Color.Green, Color.Blue], [stage.ColorAt(5f, 25f), stage.ColorAt(15f, 175f), stage.ColorAt(25f, 25f)]);
    }

    [Fact]
    public void Masks_within_masks_show_what_lies_in_both()
    {
        using var stage = new DrawingStage();
        SceneObject outer = stage.AddElement(new Rect(20f, 20f, 100f, 100f));
        outer.Add<ClipMask>();
        // The position counts from the outer element, so the inner mask covers 70 to 170 and the
        // outer one 20 to 120. Both together leave 70 to 120.
        SceneObject inner = stage.AddElement(new Rect(50f, 50f, 100f, 100f), outer.Transform);
        inner.Add<ClipMask>();
        ImageElement image = stage.AddImage(new Rect(-50f, -50f, 300f, 300f), Color.Red, inner.Transform);
        stage.Draw();
        Assert.Equal(new Rect(70f, 70f, 50f, 50f), stage.FindDrawnArea());
        image.Element.AnchoredPosition = new Vector2(500f, 0f);
        stage.Draw();
        Assert.Equal(Color.Clear, stage.ColorAt(100f, 100f));
        image.Element.AnchoredPosition = new Vector2(-50f, -50f);
        // The masks move along with the outer element: 0 to 100 and 50 to 150 across now share 50
        // to 100.
        outer.Element!.AnchoredPosition = new Vector2(0f, 20f);
        stage.Draw();
        Assert.Equal(new Rect(50f, 70f, 50f, 50f), stage.FindDrawnArea());
    }

    [Fact]
    public void Groups_fade_all_below_them_and_can_let_the_pointer_through()
    {
        using var stage = new DrawingStage();
        SceneObject outer = stage.AddElement(new Rect(0f, 0f, 100f, 100f));
        var group = outer.Add<ElementGroup>();
        group.Alpha = 0.5f;
        SceneObject inner = stage.AddElement(new Rect(0f, 0f, 100f, 100f), outer.Transform);
        // The alphas multiply: 0.5 times 0.5 gives 0.25, and 0.5 is left once the outer group is
        // at 1.
        inner.Add<ElementGroup>().Alpha = 0.5f;
        ImageElement image = stage.AddImage(new Rect(0f, 0f, 100f, 100f), Color.Red, inner.Transform);
        image.CatchesPointer = true;
        stage.Draw();
        Assert.Equal(0.25f, stage.ColorAt(50f, 50f).A, 2);
        Assert.True(image.IsHitBy(stage.Canvas.ScreenToRay(new Vector2(50f, 50f))));
        // Fading did not keep the pointer away, but this does, and it reaches the image through
        // the inner group, which still catches the pointer.
        group.CatchesPointer = false;
        Assert.False(image.IsHitBy(stage.Canvas.ScreenToRay(new Vector2(50f, 50f))));
        group.Alpha = 1f;
        stage.Draw();
        Assert.Equal(0.5f, stage.ColorAt(50f, 50f).A, 2);
    }

    [Fact]
    public void A_frame_allocates_nothing_whether_things_move_or_not()
    {
        using var stage = new DrawingStage(pixelsPerUnit: 0.1f);
        TextElement text = stage.AddText(new Rect(0f, 0f, 100f, 40f), "12");
        ImageElement image = stage.AddImage(new Rect(0f, 0f, 50f, 50f), Color.Red);
        stage.Canvas.Owner.Add<GridLayout>().CellSize = new Vector2(90f, 40f);
        DrawFrame frame = new();
        Assert.Equal(0, Allocations.LeastOf(Step));

        // Changes the text and moves the image in each round, so layout and meshes have work to
        // do. The texts are literals and the frame is cleared and reused, so the test itself adds
        // no allocations.
        void Step(int i)
        {
            text.Text = i % 2 == 0 ? "12" : "21";
            image.Element.AnchoredPosition += Vector2.One;
            stage.Game.Canvases.Layout();
            frame.Clear();
            stage.Game.Canvases.Draw(frame);
        }
    }
}
