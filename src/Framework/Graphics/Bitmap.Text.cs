namespace Veltrix.Graphics;

// Texts in the texture, drawn by a camera.
public partial class Bitmap
{
    private Transform? mTextRenderObject;
    private Transform? mTextRenderCamera;
    private bool mOwnRenderTexture;

    /// <summary>Takes a camera that shows nothing but a text for this bitmap, and the object of that text.</summary>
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
            camera.Target = new Texture(_Width, _Height) { IsTarget = true };
            mOwnRenderTexture = true;
        }
        else if (camera.Target.Width != _Width || camera.Target.Height != _Height)
        {
            EngineLog.Error($"GrBitmap RenderText {_Name} size not consistant with camera render texture.");
        }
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

    /// <summary>Draws a text; it comes into the texture with either flag, and into the bitmap's own colours with <paramref name="syncBuffer"/>.</summary>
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
            TakeOver(camera.Target!, _Texture);
        }
        if (syncBuffer)
        {
            ReloadPixels();
        }
    }

    private static void TakeOver(Texture drawn, Texture texture)
    {
        int width = Math.Min(drawn.Width, texture.Width) * 4;
        for (int row = 0; row < Math.Min(drawn.Height, texture.Height); row++)
        {
            drawn.Pixels.AsSpan(row * drawn.Width * 4, width).CopyTo(texture.Pixels.AsSpan(row * texture.Width * 4));
        }
        texture.Apply();
    }
}
