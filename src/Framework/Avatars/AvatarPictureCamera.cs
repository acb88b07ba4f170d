namespace Veltrix.Avatars;

/// <summary>Draws when it is asked to, and hands out copies of what it has drawn. It stands beside a camera.</summary>
public class AvatarPictureCamera : VlxBehaviour
{
    /// <summary>The width of a picture as a share of its height; 0 for that of the target.</summary>
    public float _Aspect;

    /// <summary>One picture for all who bring none.</summary>
    private static Texture? mSendTexture;

    private float mLastAspect;

    /// <summary>What the camera draws into.</summary>
    public Texture? pPictTexture => camera == null || camera.Target == null ? null : camera.Target;

    public void OnTakePicture(SceneObject? target) => OnTakePicture(target, lookAtCamera: true);

    public void OnTakePicture(SceneObject? target, bool lookAtCamera)
    {
        if (target == null)
        {
            VlxDebug.LogError("ERROR: TARGET OBJECT IS NULL!!");
            return;
        }
        if (pPictTexture == null)
        {
            VlxDebug.LogError("ERROR: FAILED TO GET RENDER TEXTURE!!");
            return;
        }
        if (lookAtCamera)
        {
            target.Transform.LookAt(transform.Position);
        }
        camera!.DrawNow();
    }

    /// <summary>Copies what was drawn into the picture that all share.</summary>
    public bool OnCopyRenderBuffer()
    {
        Texture? drawn = pPictTexture;
        if (mSendTexture == null && drawn != null)
        {
            mSendTexture = new Texture(drawn.Width, drawn.Height);
        }
        return OnCopyRenderBuffer(mSendTexture);
    }

    /// <summary>Copies what was drawn; the answer is whether that went well.</summary>
    public bool OnCopyRenderBuffer(Texture? saveTexture)
    {
        Texture? drawn = pPictTexture;
        if (drawn == null)
        {
            VlxDebug.LogError("ERROR: FAILED TO GET RENDER TEXTURE!!");
            return false;
        }
        if (saveTexture == null)
        {
            VlxDebug.LogError("ERROR: FAILED TO GET SEND TEXTURE!!");
            return false;
        }
        if ((saveTexture.Width, saveTexture.Height) != (drawn.Width, drawn.Height))
        {
            return false;
        }
        drawn.Pixels.CopyTo(saveTexture.Pixels, 0);
        saveTexture.Apply();
        return true;
    }

    protected override void OnCreated() => UseAspect();

    protected override void OnFrame()
    {
        if (_Aspect != mLastAspect)
        {
            UseAspect();
        }
    }

    private void UseAspect()
    {
        mLastAspect = _Aspect;
        if (camera != null)
        {
            camera.ForcedAspect = _Aspect == 0f ? null : _Aspect;
        }
    }
}
