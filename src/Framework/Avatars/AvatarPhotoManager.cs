namespace Veltrix.Avatars;

/// <summary>Takes pictures of figures with its own camera and light, where the player can't see it.</summary>
public partial class AvatarPhotoManager : Component
{
    public AvatarPictureCamera _AvatarCam;

    /// <summary>Switched on only while a picture is taken.</summary>
    public Light? _AvatarLight;

    /// <summary>Whether the camera looks at the figure's head.</summary>
    public bool _IsHeadShot;

    /// <summary>Number of frames that a dressed figure waits for its picture.</summary>
    public int _WaitFrames = 3;

    /// <summary>Size of a picture, in pixels.</summary>
    public int _RenderTextureWidth = 64;
    public int _RenderTextureHeight = 64;

    /// <summary>Position of the camera relative to the head.</summary>
    public Vector3 _HeadShotCamOffset = new(0f, 0.1f, 1.3f);

    /// <summary>Whether the camera keeps drawing the figure, instead of taking one picture.</summary>
    public bool _LiveShot;

    private Camera mCameraComp = null!;

    /// <summary>Finds a manager by name, or creates it from the prefab of that name.</summary>
    public static AvatarPhotoManager? Init(string profilename)
    {
        SceneObject? manager = Finder.ByName(profilename);
        if (manager == null)
        {
            if (ResourceManager.LoadAssetFromResources(profilename, typeof(SceneObject)) is not SceneObject template)
            {
                VlxDebug.LogError("Photo manager prefab " + profilename + " not found.");
                return null;
            }
            manager = Instantiate(template);
            manager.Name = profilename;
        }
        return manager.Get<AvatarPhotoManager>();
    }

    /// <summary>Takes a picture of an object's head. The object is moved for it and then put back.</summary>
    /// <param name="obj">The object.</param>
    /// <param name="dstTexture">Receives the picture; if null, a new texture is created.</param>
    /// <param name="headTransform">The part in the middle of the picture.</param>
    public virtual void TakeAShot(SceneObject obj, ref Texture? dstTexture, Transform headTransform)
    {
        if (dstTexture == null)
        {
            dstTexture = NewPicture();
        }
        Transform objectTransform = obj.Transform;
        (Vector3 position, Quaternion rotation) = (objectTransform.Position, objectTransform.Rotation);
        (objectTransform.Position, objectTransform.Rotation) = (Transform.Position, Transform.Rotation);
        Transform cameraTransform = _AvatarCam.transform;
        (Vector3 viewPosition, Quaternion viewRotation) = (cameraTransform.LocalPosition, cameraTransform.LocalRotation);
        cameraTransform.Position = headTransform.TransformPoint(_HeadShotCamOffset);
        cameraTransform.LookAt(headTransform.Position + Vector3.Transform(objectTransform.LocalScale * _HeadShotCamOffset with { Z = 0f }, Transform.Rotation));
        Texture? target = mCameraComp.Target;
        if (dstTexture.IsRenderTarget)
        {
            // The camera can draw directly into a render target, without a copy.
            mCameraComp.Target = dstTexture;
        }
        SwitchLight(true);
        _AvatarCam.OnTakePicture(obj, lookAtCamera: false);
        SwitchLight(false);
        mCameraComp.Target = target;
        if (!dstTexture.IsRenderTarget)
        {
            _AvatarCam.OnCopyRenderBuffer(dstTexture);
        }
        (cameraTransform.LocalPosition, cameraTransform.LocalRotation) = (viewPosition, viewRotation);
        (objectTransform.Position, objectTransform.Rotation) = (position, rotation);
    }

    protected override void OnCreated()
    {
        mCameraComp = _AvatarCam.camera!;
        if (mCameraComp.Target == null)
        {
            mCameraComp.Target = new Texture(_RenderTextureWidth, _RenderTextureHeight, name: "Render Texture for " + Name) { IsRenderTarget = true };
        }
        (_RenderTextureWidth, _RenderTextureHeight) = (mCameraComp.Target.Width, mCameraComp.Target.Height);
    }

    private Texture NewPicture() => new(_RenderTextureWidth, _RenderTextureHeight);

    private void SwitchLight(bool on)
    {
        if (_AvatarLight != null)
        {
            _AvatarLight.Enabled = on;
        }
    }
}
