/*
 * Checks how images fill, slice, tile and keep their aspect, by sampling pixels of a drawn frame.
 * Small textures with plain colours show which part of the sprite ends up where. Smoothing is off
 * where several colours meet, so samples are exact and not blended.
 */
namespace Engine.Tests.Screens;

public class ImageTests
{
    /// <summary>
    /// The round fills begin at the top, and the start angle turns that point clockwise. From 90
    /// degrees, half a turn clockwise runs from the right through the bottom to the left, so the
    /// lower corners show. The names must follow the order of the corner array.
    /// </summary>
    [Theory]
    [InlineData(FillGrowth.LeftToRight, 0f, "LB LT")]
    [InlineData(FillGrowth.RightToLeft, 0f, "RB RT")]
    [InlineData(FillGrowth.BottomToTop, 0f, "LB RB")]
    [InlineData(FillGrowth.TopToBottom, 0f, "LT RT")]
    [InlineData(FillGrowth.Clockwise, 0f, "RB RT")]
    [InlineData(FillGrowth.Clockwise, 90f, "LB RB")]
    [InlineData(FillGrowth.CounterClockwise, 0f, "LB LT")]
    public void A_half_filled_image_shows_the_half_where_it_begins(FillGrowth growth, float start, string visibleCorners)
    {
        using var stage = new DrawingStage();
        ImageElement image = stage.AddImage(new Rect(0f, 0f, 100f, 100f), Color.White);
        image.Type = ImageType.Filled;
        image.Fill = growth;
        image.FillStart = start;
        image.FillAmount = 0.5f;
        stage.Draw();
        (string Name, float X, float Y)[] corners = [("LB", 20f, 30f), ("LT", 20f, 70f), ("RB", 80f, 30f), ("RT", 80f, 70f)];
        Assert.Equal(visibleCorners.Split(' '), corners.Where(c => stage.ColorAt(c.X, c.Y).A > 0f).Select(c => c.Name));
    }

    [Fact]
    public void A_sliced_image_keeps_its_borders_and_a_tiled_one_its_size()
    {
        // A texture of 4 x 4 pixels: red at the left, green at the top, blue in the rest. A pixel is 5 units wide.
        using var stage = new DrawingStage();
        byte[] pixels =
            [.. Enumerable.Range(0, 16).SelectMany(static i => i % 4 < 2 ? new byte[] { 255, 0, 0, 255 } : i < 8 ? [0, 255, 0, 255] : [0, 0, 255, 255])];
        var texture = new Texture(4, 4, pixels) { IsSmooth = false };
        ImageElement image = stage.AddImage(new Rect(0f, 0f, 100f, 50f), Color.White);
        // The border holds left, bottom, right and top in pixels, so the red and the green edge
        // stay 10 units wide. The rest stretches: x = 18 is already blue, and green begins at y =
        // 40.
        image.Sprite = new Sprite(texture, new Rect(0f, 0f, 4f, 4f), density: 0.2f) { Border = new Vector4(2f, 0f, 0f, 2f) };
        image.Type = ImageType.Sliced;
        stage.Draw();
        Assert.Equal(
            [Color.Red, Color.Blue, Color.Blue, Color.Green],
            [stage.ColorAt(4f, 5f), stage.ColorAt(18f, 5f), stage.ColorAt(95f, 35f), stage.ColorAt(95f, 46f)]);
        // Tiles are 20 units wide and start at the lower left. So x = 84 is 4 into the fifth tile
        // and red, and (95, 35) is 15 into its tile both ways and green. The third row is cut off
        // at 50.
        image.Type = ImageType.Tiled;
        stage.Draw();
        Assert.Equal(
            [Color.Red, Color.Blue, Color.Red, Color.Green], [stage.ColorAt(4f, 4f), stage.ColorAt(15f, 4f), stage.ColorAt(84f, 4f), stage.ColorAt(95f, 35f)]);
        Assert.Equal(new Rect(0f, 0f, 100f, 50f), stage.FindDrawnArea());
    }

    [Fact]
    public void A_sliced_image_with_little_room_between_its_borders_squeezes_only_what_lies_in_the_middle()
    {
        // A column of ten pixels: red borders, and between them green, two blue ones and green.
        using var stage = new DrawingStage(pixelsPerUnit: 8f);
        byte[] pixels = [.. Enumerable.Range(0, 10)
            .SelectMany(static i => i is 0 or 9 ? new byte[] { 255, 0, 0, 255 } : i is 4 or 5 ? [0, 0, 255, 255] : [0, 255, 0, 255])];
        var sprite = new Sprite(new Texture(1, 10, pixels) { IsSmooth = false }, new Rect(0f, 0f, 1f, 10f)) { Border = new Vector4(0f, 1f, 0f, 1f) };
        // The borders take 1 unit each and leave 1 for eight pixels. An even squeeze would show
        // blue only from 1.375 to 1.625, but 1.2 and 1.8 must be blue too, so the green next to
        // the borders gives way.
        ImageElement image = stage.AddImage(new Rect(0f, 0f, 10f, 3f), Color.White);
        image.Sprite = sprite;
        image.Type = ImageType.Sliced;
        stage.Draw();
        Assert.Equal(
            [Color.Red, Color.Blue, Color.Blue, Color.Red],
            [stage.ColorAt(5f, 0.9f), stage.ColorAt(5f, 1.2f), stage.ColorAt(5f, 1.8f), stage.ColorAt(5f, 2.1f)]);
        // With 6 units between the borders, the green shows again beside them.
        image.Element.Size = new Vector2(10f, 8f);
        stage.Draw();
        Assert.Equal(
            [Color.Red, Color.Green, Color.Blue, Color.Green, Color.Red],
            [stage.ColorAt(5f, 0.9f), stage.ColorAt(5f, 1.2f), stage.ColorAt(5f, 4f), stage.ColorAt(5f, 6.8f), stage.ColorAt(5f, 7.1f)]);
    }

    [Fact]
    public void An_image_can_keep_its_aspect_and_take_the_size_of_its_sprite()
    {
        using var stage = new DrawingStage();
        ImageElement image = stage.AddImage(new Rect(0f, 0f, 100f, 40f), Color.White);
        // The sprite is 20 by 40 units at this density. In a space of 100 by 40 the height limits
        // it, and it is centred, so it starts at x = 40.
        image.Sprite = new Sprite(new Texture(2, 4, [.. Enumerable.Repeat((byte)255, 32)]), new Rect(0f, 0f, 2f, 4f), density: 0.1f);
        image.KeepsAspect = true;
        stage.Draw();
        Assert.Equal(new Rect(40f, 0f, 20f, 40f), stage.FindDrawnArea());
        image.ResizeToSprite();
        Assert.Equal(new Vector2(20f, 40f), image.Element.Size);
    }
}
