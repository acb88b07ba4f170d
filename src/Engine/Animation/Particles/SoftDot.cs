namespace Engine;

/// <summary>Creates the sprite of particles that have none: a round white dot with a soft edge.</summary>
internal static class SoftDot
{
    private const int Size = 32;

    public static Sprite Create()
    {
        var texture = new Texture(Size, Size, name: nameof(SoftDot));
        for (int i = 0; i < Size * Size; i++)
        {
            var fromCenter = new Vector2((i % Size) + 0.5f - (Size / 2f), (i / Size) + 0.5f - (Size / 2f));
            float distance = fromCenter.Length() / (Size / 2f);
            float light = Math.Clamp((1f - distance) * 2f, 0f, 1f);
            texture.Pixels.AsSpan(i * 4, 3).Fill(byte.MaxValue);
            texture.Pixels[(i * 4) + 3] = (byte)(light * light * (3f - (2f * light)) * 255f);
        }
        return new Sprite(texture, new Rect(0f, 0f, Size, Size), nameof(SoftDot));
    }
}
