namespace Veltrix.Avatars;

/// <summary>Makes portraits with a camera and a light of its own, out of everybody's sight.</summary>
public partial class AvatarPhotoManager : Component
{
    public AvatarPictureCamera _AvatarCam;

    /// <summary>Shines only while a picture is taken.</summary>
    public Light? _AvatarLight;

    /// <summary>The camera looks at the head of a player's figure.</summary>
    public bool _IsHeadShot;

    /// <summary>How many frames a figure that is dressed waits for its picture.</summary>
    public int _WaitFrames = 3;

    /// <summary>The sides of a picture, in pixels.</summary>
    public int _RenderTextureWidth = 64;
    public int _RenderTextureHeight = 64;

    /// <summary>Where the camera is, seen from the head.</summary>
    public Vector3 _HeadShotCamOffset = new(0f, 0.1f, 1.3f);

    /// <summary>The camera goes on drawing the figure, instead of taking one picture.</summary>
    public bool _LiveShot;

    private Camera mCameraComp = null!;

    /// <summary>Finds a manager by its name, or makes it from the template of that name.</summary>
    public static AvatarPhotoManager? Init(string profilename)
    {
        SceneObject? manager = Finder.ByName(profilename);
        if (manager == null)
        {
            if (ResourceManager.LoadAssetFromResources(profilename, typeof(SceneObject)) is not SceneObject template)
            {
                VlxDebug.LogError("There is no " + profilename + " that takes pictures.");
                return null;
            }
            manager = Instantiate(template);
            manager.Name = profilename;
        }
        return manager.Get<AvatarPhotoManager>();
    }

    /// <summary>Takes a picture of something's head. It is back in its place afterwards.</summary>
    /// <param name="obj">What is seen.</param>
    /// <param name="dstTexture">The picture; none for a new one.</param>
    /// <param name="headTransform">The part in the middle.</param>
    public virtual void TakeAShot(SceneObject obj, ref Texture? dstTexture, Transform headTransform)
    {
        if (dstTexture == null)
        {
            dstTexture = NewPicture();
        }
        Transform place = obj.Transform;
        (Vector3 position, Quaternion rotation) = (place.Position, place.Rotation);
        (place.Position, place.Rotation) = (Transform.Position, Transform.Rotation);
        Transform view = _AvatarCam.transform;
        (Vector3 viewPosition, Quaternion viewRotation) = (view.LocalPosition, view.LocalRotation);
        view.Position = headTransform.TransformPoint(_HeadShotCamOffset);
        view.LookAt(headTransform.Position + Vector3.Transform(place.LocalScale * _HeadShotCamOffset with { Z = 0f }, Transform.Rotation));
        Texture? target = mCameraComp.Target;
        if (dstTexture.IsTarget)
        {
            // It needs no copy.
            mCameraComp.Target = dstTexture;
        }
        SwitchLight(true);
        _AvatarCam.OnTakePicture(obj, lookAtCamera: false);
        SwitchLight(false);
        mCameraComp.Target = target;
        if (!dstTexture.IsTarget)
        {
            _AvatarCam.OnCopyRenderBuffer(dstTexture);
        }
        (view.LocalPosition, view.LocalRotation) = (viewPosition, viewRotation);
        (place.Position, place.Rotation) = (position, rotation);
    }

    protected override void OnCreated()
    {
        mCameraComp = _AvatarCam.camera!;
        if (mCameraComp.Target == null)
        {
            mCameraComp.Target = new Texture(_RenderTextureWidth, _RenderTextureHeight, name: "Render Texture for " + Name) { IsTarget = true };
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
