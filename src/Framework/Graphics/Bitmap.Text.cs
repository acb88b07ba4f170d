/*
 * Draws text by having a camera render a text object into its target, then copying those pixels
 * into the bitmap's texture and, on request, into its colours. InitializeTextRenderer has to
 * succeed first; before that, and after ReleaseTextRenderer, RenderText does nothing. Setup
 * switches both objects off, and RenderText turns on the text object just for its one explicit
 * draw.
 */
namespace Veltrix.Graphics;

// Text in the texture, drawn by a camera.
public partial class Bitmap
{
    private Transform? mTextRenderObject;
    private Transform? mTextRenderCamera;
    /// <summary>
    /// True while the camera's target was created here, so that release detaches that one but
    /// leaves a target the camera already had.
    /// </summary>
    private bool mOwnRenderTexture;

    /// <summary>Sets the camera that draws the text for this bitmap, and the text's object. The camera shows nothing else.</summary>
    public void InitializeTextRenderer(Transform? textCamera, Transform textObject)
    {
        if (textCamera == null || !textCamera.Owner.TryGet(out Camera? camera))
        {
            return;
        }
        mOwnRenderTexture = false;
        mTextRenderCamera = textCamera;
        mTextRenderObject = textObject;
        textCamera.Owner.IsActive = false;
        if (camera.Target == null)
        {
            camera.Target = new Texture(_Width, _Height) { IsRenderTarget = true };
            mOwnRenderTexture = true;
        }
        else if (camera.Target.Width != _Width || camera.Target.Height != _Height)
        {
            EngineLog.Error($"GrBitmap RenderText {_Name} size not consistant with camera render texture.");
        }
        // One bit per layer: layer 5 gives the mask 32.
        camera.LayerMask = 1 << (textObject.Owner.Layer & 31);
        textObject.Owner.IsActive = false;
    }

    public void ReleaseTextRenderer()
    {
        if (mOwnRenderTexture && mTextRenderCamera != null)
        {
            mTextRenderCamera.Get<Camera>()!.Target = null;
        }
        mTextRenderCamera = null;
        mTextRenderObject = null;
    }

    public void RenderText(string mytext, bool syncBuffer) => RenderText(mytext, doUpdate: true, syncBuffer);

    /// <summary>Draws a text. Either flag copies it to the texture; <paramref name="syncBuffer"/> also copies it to the bitmap's own colours.</summary>
    public void RenderText(string mytext, bool doUpdate, bool syncBuffer)
    {
        if (mTextRenderCamera == null || mTextRenderObject == null)
        {
            return;
        }
        Camera camera = mTextRenderCamera.Get<Camera>()!;
        mTextRenderObject.Owner.GetBelow<TextElement>(includeInactive: true)!.Text = mytext;
        mTextRenderObject.Owner.IsActive = true;
        camera.DrawNow();
        mTextRenderObject.Owner.IsActive = false;
        if ((doUpdate || syncBuffer) && _Texture != null)
        {
            CopyPixels(camera.Target!, _Texture);
        }
        // Reloading replaces all colours, including unapplied drawing. Without it they lack the
        // text, and the next Apply overwrites it in the texture.
        if (syncBuffer)
        {
            ReloadPixels();
        }
    }

    private static void CopyPixels(Texture source, Texture texture)
    {
        // Four bytes per pixel. With unequal sizes only the shared area is copied: from 256 to 128
        // pixels wide, each row copies 512 bytes, while the source advances by 1024.
        int width = Math.Min(source.Width, texture.Width) * 4;
        for (int row = 0; row < Math.Min(source.Height, texture.Height); row++)
        {
            source.Pixels.AsSpan(row * source.Width * 4, width).CopyTo(texture.Pixels.AsSpan(row * texture.Width * 4));
        }
        texture.Apply();
    }
}
