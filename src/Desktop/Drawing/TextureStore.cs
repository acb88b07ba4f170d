/*
 * Keeps each texture's copy on the graphics card in step with its pixels. GetTextureId finds the
 * TextureCopy in DisplayCopy, then prepares a framebuffer for a render target or, if the version
 * differs, calls Upload. Upload takes a prepared picture, loads a whole new texture or sends just
 * the changed areas. IDs that are given up go through TextureCopy.Free into idsToFree, and
 * FreeReleased unloads them. Pixels are premultiplied on their way to the card, and ReadBack
 * reverses that.
 */
using System.Buffers;
using System.Collections.Concurrent;
using Raylib_cs;

namespace Desktop;

/// <summary>Copies textures to the graphics card when they are first drawn, and the changed parts again later.</summary>
internal sealed unsafe class TextureStore
{
    private const int MaxBytesPerUpload = 256 * 1024;
    // OpenGL's numbers for texture parameters and their values.
    private const int MagnifyFilter = 0x2800;
    private const int MinifyFilter = 0x2801;
    private const int WrapHorizontal = 0x2802;
    private const int WrapVertical = 0x2803;
    private const int Nearest = 0x2600;
    private const int Linear = 0x2601;
    private const int LinearMipmapLinear = 0x2703;
    private const int Repeat = 0x2901;
    private const int ClampToEdge = 0x812F;

    /// <summary>
    /// Concurrent because the finalizer of TextureCopy adds to it from the garbage collector's
    /// thread.
    /// </summary>
    private readonly ConcurrentQueue<TextureCopy.CardIds> idsToFree = new();

    /// <summary>The window's pixels for each unit of the canvas.</summary>
    public float PixelsPerUnit { get; set; } = 1f;

    /// <summary>Returns the card's ID of a texture, after copying what has changed; for null, that of a white pixel.</summary>
    public uint GetTextureId(Texture? texture)
    {
        if (texture == null)
        {
            return Rlgl.GetTextureIdDefault();
        }
        TextureCopy copy = GetOrCreateCopy(texture);
        // A full-size copy has an infinite MaxSharpScale and never passes this test. A halved
        // picture of density 2 is sharp up to 2 / 2 / 1.1 = 0.91, so it is replaced once
        // PixelsPerUnit is 1.
        if (copy.MaxSharpScale < PixelsPerUnit || (copy.IsReduced && copy.Version != texture.Version))
        {
            // The window has grown, or the pixels have changed, so the picture is needed in full size.
            copy.Free();
            // Free has reset Ids, so an ordinary texture goes on to Upload below. Prepared was
            // cleared by the first upload, so the full-size pixels are loaded this time.
            copy.MaxSharpScale = float.PositiveInfinity;
        }
        if (texture.IsRenderTarget)
        {
            // Called only to make sure that a copy of the right size exists. The texture's own
            // pixels aren't uploaded for a render target.
            GetFramebuffer(texture);
        }
        else if (copy.Ids.Texture == 0 || copy.Version != texture.Version)
        {
            Upload(texture, copy);
        }
        // Needed even after Upload, because sending only changed areas leaves the filters alone,
        // and these settings can differ without a new version.
        if (copy.IsSmooth != texture.IsSmooth || copy.Repeats != texture.Repeats)
        {
            SetFilters(texture, copy);
        }
        return copy.Ids.Texture;
    }

    /// <summary>Returns the framebuffer that draws into a render target, and creates it if necessary.</summary>
    public uint GetFramebuffer(Texture texture)
    {
        TextureCopy copy = GetOrCreateCopy(texture);
        if (copy.Ids.Framebuffer != 0 && copy.Width == texture.Width && copy.Height == texture.Height)
        {
            return copy.Ids.Framebuffer;
        }
        // A new size means a new, empty target: what was drawn into the old one isn't carried
        // over.
        copy.Free();
        uint framebuffer = Rlgl.LoadFramebuffer();
        uint color = Rlgl.LoadTexture(null, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
        uint depth = Rlgl.LoadTextureDepth(texture.Width, texture.Height, true);
        Rlgl.FramebufferAttach(framebuffer, color, FramebufferAttachType.ColorChannel0, FramebufferAttachTextureType.Texture2D, 0);
        Rlgl.FramebufferAttach(framebuffer, depth, FramebufferAttachType.Depth, FramebufferAttachTextureType.Renderbuffer, 0);
        if (!Rlgl.FramebufferComplete(framebuffer))
        {
            throw new InvalidOperationException(
                $"The graphics card can't draw into the texture \"{texture.Name}\" of {texture.Width} x {texture.Height} pixels; make it smaller.");
        }
        copy.Ids = new TextureCopy.CardIds(color, framebuffer);
        copy.Width = texture.Width;
        copy.Height = texture.Height;
        SetFilters(texture, copy);
        return framebuffer;
    }

    /// <summary>Copies what was drawn into a render target back into the texture's pixels.</summary>
    public void ReadBack(Texture texture)
    {
        // Makes the copy match the texture's present size, on which the number of bytes read below
        // depends.
        GetFramebuffer(texture);
        var pixels = (byte*)Rlgl.ReadTexturePixels(GetOrCreateCopy(texture).Ids.Texture, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8);
        if (pixels == null)
        {
            throw new InvalidOperationException($"The pixels of the texture \"{texture.Name}\" can't be read from the graphics card.");
        }
        new ReadOnlySpan<byte>(pixels, texture.Pixels.Length).CopyTo(texture.Pixels);
        Raylib.MemFree(pixels);
        // Rounding loses some colour at low opacity: 100 with alpha 10 is stored as 4 and comes
        // back as 102.
        Premultiplied.ToStraight(texture.Pixels);
    }

    public void Release(Texture texture)
    {
        (texture.DisplayCopy as TextureCopy)?.Free();
        texture.DisplayCopy = null;
    }

    /// <summary>Frees the graphics memory of textures that no longer exist; on the drawing thread only.</summary>
    public void FreeReleased()
    {
        while (idsToFree.TryDequeue(out TextureCopy.CardIds ids))
        {
            Rlgl.UnloadTexture(ids.Texture);
            if (ids.Framebuffer != 0)
            {
                // Rlgl also deletes the attached depth buffer, so CardIds needs no ID for it.
                Rlgl.UnloadFramebuffer(ids.Framebuffer);
            }
        }
    }

    /// <summary>
    /// DisplayCopy can hold a PreparedPicture before the first drawing. It moves into the new copy,
    /// which takes its place.
    /// </summary>
    private TextureCopy GetOrCreateCopy(Texture texture)
    {
        if (texture.DisplayCopy is not TextureCopy copy)
        {
            copy = new TextureCopy(idsToFree) { Prepared = texture.DisplayCopy as PreparedPicture };
            texture.DisplayCopy = copy;
        }
        return copy;
    }

    private static void Upload(Texture texture, TextureCopy copy)
    {
        // A version above 0 means that the pixels have changed since the picture was prepared, so
        // it is dropped below without being used.
        if (copy.Prepared is { } prepared && texture.Version == 0)
        {
            copy.Ids = new TextureCopy.CardIds(prepared.Upload(), 0);
            // The texture's size, even if the picture was halved, because later calls compare it
            // with the texture.
            copy.Width = texture.Width;
            copy.Height = texture.Height;
            copy.HasMipmaps = true;
            copy.MaxSharpScale = prepared.MaxSharpScale;
            SetFilters(texture, copy);
        }
        else if (copy.Ids.Texture == 0 || copy.Width != texture.Width || copy.Height != texture.Height)
        {
            copy.Free();
            uint newTexture = Rlgl.LoadTexture(null, texture.Width, texture.Height, PixelFormat.UncompressedR8G8B8A8, 1);
            copy.Ids = new TextureCopy.CardIds(newTexture, 0);
            copy.Width = texture.Width;
            copy.Height = texture.Height;
            copy.HasMipmaps = false;
            // Must come before SetFilters, which may make mipmaps from these pixels.
            UploadArea(texture, copy, new Rect(0f, 0f, texture.Width, texture.Height));
            SetFilters(texture, copy);
        }
        else
        {
            foreach (Rect area in texture.Changes)
            {
                UploadArea(texture, copy, area);
            }
            // The areas changed only the largest level, so the smaller ones are out of date. If
            // the texture has only now become smooth, SetFilters makes them instead.
            copy.HasMipmaps = false;
            if (copy.IsSmooth && texture.HasMipmaps)
            {
                MakeMipmaps(copy);
            }
        }
        copy.Prepared?.Dispose();
        copy.Prepared = null;
        copy.Version = texture.Version;
        texture.MarkCopied();
    }

    /// <summary>Uploads an area of the pixels in bands, so that no large buffer is needed.</summary>
    private static void UploadArea(Texture texture, TextureCopy copy, Rect area)
    {
        int x = (int)area.X;
        int width = (int)area.Width;
        // For a width of 1000, 262144 / 4000 gives 65 rows, so 150 rows go up as 65, 65 and 20.
        // Rows wider than 65536 pixels go one at a time. The area must be at least one pixel wide
        // and high.
        int rowsAtOnce = Math.Clamp(MaxBytesPerUpload / (width * 4), 1, (int)area.Height);
        byte[] band = ArrayPool<byte>.Shared.Rent(rowsAtOnce * width * 4);
        ReadOnlySpan<byte> pixels = texture.PixelsToCopy;
        fixed (byte* data = band)
        {
            for (int top = (int)area.Y; top < (int)area.Top; top += rowsAtOnce)
            {
                int rows = Math.Min(rowsAtOnce, (int)area.Top - top);
                for (int row = 0; row < rows; row++)
                {
                    // Rows are texture.Width apart in the source but packed in the band. In a
                    // texture 100 wide, row 3 from x = 10 starts at byte (300 + 10) * 4 = 1240.
                    Premultiplied.FromStraight(pixels.Slice((((top + row) * texture.Width) + x) * 4, width * 4), band.AsSpan(row * width * 4));
                }
                Rlgl.UpdateTexture(copy.Ids.Texture, x, top, width, rows, PixelFormat.UncompressedR8G8B8A8, data);
            }
        }
        ArrayPool<byte>.Shared.Return(band);
    }

    private static void MakeMipmaps(TextureCopy copy)
    {
        int count;
        Rlgl.GenTextureMipmaps(copy.Ids.Texture, copy.Width, copy.Height, PixelFormat.UncompressedR8G8B8A8, &count);
        copy.HasMipmaps = true;
    }

    /// <summary>Sets how the card filters and repeats a texture, and makes the mipmaps of one that has just become smooth.</summary>
    private static void SetFilters(Texture texture, TextureCopy copy)
    {
        // A render target has a single level, even if the texture asks for mipmaps.
        bool usesMipmaps = texture.HasMipmaps && !texture.IsRenderTarget;
        if (texture.IsSmooth && !copy.HasMipmaps && usesMipmaps)
        {
            MakeMipmaps(copy);
        }
        copy.IsSmooth = texture.IsSmooth;
        copy.Repeats = texture.Repeats;
        uint id = copy.Ids.Texture;
        Rlgl.TextureParameters(id, MagnifyFilter, texture.IsSmooth ? Linear : Nearest);
        // Filtering between levels is chosen only for textures whose mipmaps were uploaded or made
        // above.
        Rlgl.TextureParameters(id, MinifyFilter, !texture.IsSmooth ? Nearest : usesMipmaps ? LinearMipmapLinear : Linear);
        Rlgl.TextureParameters(id, WrapHorizontal, texture.Repeats ? Repeat : ClampToEdge);
        Rlgl.TextureParameters(id, WrapVertical, texture.Repeats ? Repeat : ClampToEdge);
    }
}
