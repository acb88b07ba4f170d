/*
 * Checks how RectNotation.Apply turns a rect text into an element's place and size within its
 * parent. One theory compares the resulting rectangle with expected numbers; the other expects
 * texts that fix too little, too much or something unknown to be refused. Apply answers through
 * its return value: null for success, anything else for a refusal.
 */
namespace Engine.Tests.Content;

public sealed class RectNotationTests
{
    /// <summary>The expected left, bottom, width and height within a parent of 1000 x 500. An instance starts with 100 x 50 in the middle.</summary>
    [Theory]
    [InlineData("fill", false, 0, 0, 1000, 500)]
    [InlineData("fill 20 40", false, 20, 40, 960, 420)]
    [InlineData("fill 1 2 3 4", false, 1, 2, 996, 494)]
    [InlineData("300x100", false, 350, 200, 300, 100)]
    [InlineData("300x100, x 50, y -40", false, 400, 160, 300, 100)]
    [InlineData("left 20, right 20, top 40, height 120", false, 20, 340, 960, 120)]
    [InlineData("right 16 bottom 16 96x96 pivot 0 1", false, 888, 16, 96, 96)]
    [InlineData("left 50%, right 0, top 25%+8, height 30%", false, 500, 217, 500, 150)]
    [InlineData("top 10", true, 450, 440, 100, 50)]
    [InlineData("pivot 0 0", true, 450, 225, 100, 50)]
    [InlineData("width 200", true, 400, 225, 200, 50)]
    public void A_rect_text_sets_position_and_size(string text, bool isInstance, float left, float bottom, float width, float height)
    {
        using var game = new Runtime(new RuntimeOptions());
        ElementRect parent = SceneObject.NewElement("Parent").Element!;
        parent.Pivot = Vector2.Zero;
        parent.SizeDelta = new Vector2(1000f, 500f);
        ElementRect rect = SceneObject.NewElement("Child", parent).Element!;
        rect.SizeDelta = new Vector2(100f, 50f);

        Assert.Null(RectNotation.Apply(rect, text, keepsSize: isInstance));

        // LocalPosition locates the child's pivot and LocalRect lies relative to that pivot, so
        // their sum is the lower left corner, whatever pivot the text sets. For "top 25%+8, height
        // 30%" the top gap is 125 + 8 = 133 and the height 150, so the bottom is 500 - 133 - 150 =
        // 217.
        Rect local = rect.LocalRect;
        Vector3 position = rect.LocalPosition;
        Assert.Equal(
            new Rect(left, bottom, width, height),
            new Rect(MathF.Round(position.X + local.X), MathF.Round(position.Y + local.Y), MathF.Round(local.Width), MathF.Round(local.Height)));
    }

    [Theory]
    [InlineData("left 20")]
    [InlineData("left 1, right 1, width 5, height 5")]
    [InlineData("left 20, x 5, height 9")]
    [InlineData("big 20")]
    [InlineData("left")]
    public void Incomplete_or_contradictory_rects_are_refused(string text)
    {
        using var game = new Runtime(new RuntimeOptions());
        Assert.NotNull(RectNotation.Apply(SceneObject.NewElement("Child").Element!, text, keepsSize: false));
    }
}
