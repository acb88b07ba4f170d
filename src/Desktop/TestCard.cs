/*
 * Draws a ring of twelve turning discs and a bar along the lower and the upper edge, all as
 * textured or plain quads in one pass. The projection uses canvas units with y pointing up. The
 * motion depends only on the seconds passed in, so equal times give equal pictures.
 */
namespace Desktop;

/// <summary>A picture that shows whether drawing works, for as long as there is no scene.</summary>
internal sealed class TestCard
{
    private readonly Texture disc = MakeDisc();

    public void Draw(DrawFrame frame, Vector2 canvas, float seconds)
    {
        DrawPass pass = frame.AddPass();
        pass.Viewport = new Rect(0f, 0f, canvas.X, canvas.Y);
        pass.ViewProjection = Matrix4x4.CreateOrthographicOffCenter(0f, canvas.X, 0f, canvas.Y, -1000f, 1000f);
        pass.ClearColor = new Color(0.16f, 0.35f, 0.29f);
        for (int i = 0; i < 12; i++)
        {
            // The discs stand 30 degrees apart, and a full turn takes Tau / 0.6, about 10.5
            // seconds.
            float angle = (seconds * 0.6f) + (i * MathF.Tau / 12f);
            // Both axes use the width, which keeps the ring round: a canvas 1080 wide gives a
            // radius of about 356.
            Vector2 center = (canvas / 2f) + (new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * canvas.X * 0.33f);
            var color = new Color(0.95f, 0.55f + (0.4f * MathF.Sin(i)), 0.35f, 0.9f);
            Add(pass, new Rect(center.X - 110f, center.Y - 110f, 220f, 220f), color, disc, null);
        }
        Add(pass, new Rect(0f, 0f, canvas.X, 60f), new Color(0.95f, 0.8f, 0.45f), null, null);
        // The clip leaves only the left half visible, so a bar across the full width shows that
        // clipping fails.
        Add(pass, new Rect(0f, canvas.Y - 60f, canvas.X, 60f), new Color(0.55f, 0.75f, 0.95f), null, new Rect(0f, canvas.Y - 60f, canvas.X / 2f, 60f));
    }

    private static void Add(DrawPass pass, Rect area, Color color, Texture? texture, Rect? clip)
    {
        uint tint = color.ToRgba32();
        pass.Append(
            [
                new Vertex(new Vector3(area.X, area.Y, 0f), new Vector2(0f, 1f), tint),
                new Vertex(new Vector3(area.X, area.Top, 0f), new Vector2(0f, 0f), tint),
                new Vertex(new Vector3(area.Right, area.Top, 0f), new Vector2(1f, 0f), tint),
                new Vertex(new Vector3(area.Right, area.Y, 0f), new Vector2(1f, 1f), tint),
            ],
            [0, 1, 2, 0, 2, 3], texture, BlendMode.Normal, clip);
    }

    private static Texture MakeDisc()
    {
        const int size = 256;
        byte[] pixels = new byte[size * size * 4];
        for (int i = 0; i < size * size; i++)
        {
            float distance = Vector2.Distance(new Vector2(i % size, i / size), new Vector2(size / 2f));
            // The first 128 rows are brighter than the rest, which makes a flipped picture
            // noticeable.
            pixels.AsSpan(i * 4, 3).Fill((byte)(i / size < size / 2 ? 255 : 200));
            // Opaque up to a distance of 125 pixels and transparent from 126 on, which gives a
            // soft edge inside the texture's border.
            pixels[(i * 4) + 3] = (byte)(Math.Clamp((size / 2f) - 2f - distance, 0f, 1f) * 255f);
        }
        return new Texture(size, size, pixels, "disc");
    }
}
