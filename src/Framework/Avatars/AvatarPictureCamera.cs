namespace Veltrix.Avatars;

/// <summary>Takes pictures on request with the camera on the same object, and copies them to other textures.</summary>
public class AvatarPictureCamera : VlxBehaviour
{
    /// <summary>Width of a picture divided by its height; 0 to use the target's.</summary>
    public float _Aspect;

    /// <summary>Shared picture for callers that pass no texture.</summary>
    private static Texture? mSendTexture;

    private float mLastAspect;

    /// <summary>The texture that the camera draws into.</summary>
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

    /// <summary>Copies the camera's picture to the shared texture.</summary>
    public bool OnCopyRenderBuffer()
    {
        Texture? cameraPicture = pPictTexture;
        if (mSendTexture == null && cameraPicture != null)
        {
            mSendTexture = new Texture(cameraPicture.Width, cameraPicture.Height);
        }
        return OnCopyRenderBuffer(mSendTexture);
    }

    /// <summary>Copies the camera's picture to a texture. Returns false if there is none, or if the sizes differ.</summary>
    public bool OnCopyRenderBuffer(Texture? saveTexture)
    {
        Texture? cameraPicture = pPictTexture;
        if (cameraPicture == null)
        {
            VlxDebug.LogError("ERROR: FAILED TO GET RENDER TEXTURE!!");
            return false;
        }
        if (saveTexture == null)
        {
            VlxDebug.LogError("ERROR: FAILED TO GET SEND TEXTURE!!");
            return false;
        }
        if ((saveTexture.Width, saveTexture.Height) != (cameraPicture.Width, cameraPicture.Height))
        {
            return false;
        }
        cameraPicture.Pixels.CopyTo(saveTexture.Pixels, 0);
        saveTexture.Apply();
        return true;
    }

    protected override void OnCreated() => ApplyAspect();

    protected override void OnFrame()
    {
        if (_Aspect != mLastAspect)
        {
            ApplyAspect();
        }
    }

    private void ApplyAspect()
    {
        mLastAspect = _Aspect;
        if (camera != null)
        {
            camera.ForcedAspect = _Aspect == 0f ? null : _Aspect;
        }
    }
}
