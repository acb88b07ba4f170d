namespace Support;

/// <summary>Computes the colours of meshes as the shaders on the graphics card do. Colours are premultiplied.</summary>
internal static class SoftwareSurface
{
    /// <summary>Transforms a normal to world space, so that it stays perpendicular to the surface even if the object is stretched.</summary>
    public static Vector3 TransformNormal(Vector3 normal, in Matrix4x4 matrix)
    {
        var x = new Vector3(matrix.M11, matrix.M12, matrix.M13);
        var y = new Vector3(matrix.M21, matrix.M22, matrix.M23);
        var z = new Vector3(matrix.M31, matrix.M32, matrix.M33);
        Vector3 transformed = (Vector3.Cross(y, z) * normal.X) + (Vector3.Cross(z, x) * normal.Y) + (Vector3.Cross(x, y) * normal.Z);
        return Vector3.Normalize(transformed * MathF.Sign(Vector3.Dot(x, Vector3.Cross(y, z))));
    }

    /// <summary>Returns how much of its colour a surface with this normal keeps, for each colour channel.</summary>
    public static Vector3 LightOn(Vector3 normal) => Vector3.Lerp(SurfaceLight.Shade, Vector3.One, (Vector3.Dot(normal, SurfaceLight.ToLight) + 1f) / 2f);

    /// <summary>Returns the strength of the rim colour for a surface normal and the direction to the camera.</summary>
    public static float RimOn(Vector3 normal, Vector3 toEye, SurfaceLook look) =>
        look.Rim.A * MathF.Pow(1f - Math.Clamp(Vector3.Dot(normal, toEye), 0f, 1f), look.RimPower);

    public static Vector4 ColorOf(in MeshCall call, Vector2 uv, Vector4 vertexColor, Vector3 mask, Vector3 light, float rim)
    {
        SurfaceLook look = call.Look;
        Color tint = look.Color * call.Color;
        Vector4 color = look.Kind switch
        {
            SurfaceKind.Avatar => Avatar(look, uv, vertexColor),
            SurfaceKind.Pet => Pet(look, uv, vertexColor, mask),
            _ => Paint(look, uv, vertexColor),
        };
        light *= Rgb(tint);
        return look.Blend == BlendMode.Opaque
            ? new Vector4(Vector3.Lerp(Rgb(color) / Math.Max(color.W, 0.004f) * light, Rgb(look.Rim), rim), 1f)
            : new Vector4(Vector3.Lerp(Rgb(color) * light, Rgb(look.Rim) * color.W, rim), color.W) * tint.A;
    }

    /// <summary>Returns a texture's colour at a position, blended between the nearest pixels if the texture is smooth; white if it is null.</summary>
    public static Vector4 Sample(Texture? texture, Vector2 uv)
    {
        if (texture == null)
        {
            return Vector4.One;
        }
        if (!texture.IsSmooth)
        {
            return texture.GetPremultipliedPixel((int)(uv.X * texture.Width), (int)(uv.Y * texture.Height));
        }
        float column = (uv.X * texture.Width) - 0.5f;
        float row = (uv.Y * texture.Height) - 0.5f;
        int x = (int)MathF.Floor(column);
        int y = (int)MathF.Floor(row);
        var upper = Vector4.Lerp(texture.GetPremultipliedPixel(x, y), texture.GetPremultipliedPixel(x + 1, y), column - x);
        var lower = Vector4.Lerp(texture.GetPremultipliedPixel(x, y + 1), texture.GetPremultipliedPixel(x + 1, y + 1), column - x);
        return Vector4.Lerp(upper, lower, row - y);
    }

    private static Vector4 Paint(SurfaceLook look, Vector2 uv, Vector4 vertexColor) =>
        Sample(look.Texture, uv) * new Vector4(Rgb(vertexColor) * vertexColor.W, vertexColor.W);

    private static Vector4 Avatar(SurfaceLook look, Vector2 uv, Vector4 vertexColor)
    {
        Vector4 skin = Paint(look, uv, vertexColor);
        Vector3 color = (Rgb(skin) + new Vector3(1f - skin.W)) * Rgb(look.Tints[0]);
        color = Over(color, Masked(AvatarLayer.Detail, AvatarLayer.DetailMask, 0));
        color = Over(color, Masked(AvatarLayer.Eyes, AvatarLayer.EyeMask, 1));
        color = Over(color, Layer(AvatarLayer.Decal));
        color = Over(color, Layer(AvatarLayer.TintedDecal) * new Vector4(Rgb(look.Tints[2]), 1f));
        color += Rgb(Layer(AvatarLayer.Shine));
        return new Vector4(Over(color, Layer(AvatarLayer.Splash)), 1f);

        Vector4 Layer(AvatarLayer layer) => look.Layers[(int)layer] == null ? Vector4.Zero : Sample(look.Layers[(int)layer], uv);

        Vector4 Masked(AvatarLayer layer, AvatarLayer mask, int tint) =>
            Layer(layer) * new Vector4(Vector3.Lerp(Vector3.One, Rgb(look.Tints[tint]), Layer(mask).X), 1f);
    }

    private static Vector4 Pet(SurfaceLook look, Vector2 uv, Vector4 vertexColor, Vector3 mask)
    {
        mask = look.Layers[0] == null ? mask : Rgb(Sample(look.Layers[0], uv));
        Vector3 coat = (Rgb(look.Tints[0]) * mask.X) + (Rgb(look.Tints[1]) * mask.Y) + (Rgb(look.Tints[2]) * mask.Z)
            + (Rgb(vertexColor) * Math.Max(0f, 1f - mask.X - mask.Y - mask.Z));
        return Sample(look.Texture, uv) * new Vector4(coat, 1f);
    }

    private static Vector3 Over(Vector3 below, Vector4 above) => (below * (1f - above.W)) + Rgb(above);

    private static Vector3 Rgb(Vector4 color) => new(color.X, color.Y, color.Z);

    private static Vector3 Rgb(Color color) => new(color.R, color.G, color.B);
}
