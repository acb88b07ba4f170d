namespace Veltrix.Avatars;

/// <summary>Makes portraits with a camera and a light of its own, out of everybody's sight.</summary>
public class AvatarPhotoManager : Component
{
    /// <summary>Draws only while a picture is taken.</summary>
    public Camera? _AvatarCam;
    public Light? _AvatarLight;

    /// <summary>The sides of a picture, in pixels.</summary>
    public int _RenderTextureWidth = 64;
    public int _RenderTextureHeight = 64;

    /// <summary>Where the camera is, seen from the head.</summary>
    public Vector3 _HeadShotCamOffset = new(0f, 0.1f, 1.3f);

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
    public void TakeAShot(SceneObject obj, ref Texture? dstTexture, Transform headTransform)
    {
        if (_AvatarCam == null)
        {
            VlxDebug.LogError("ERROR: FAILED TO GET RENDER TEXTURE!!");
            return;
        }
        if (dstTexture == null)
        {
            dstTexture = new Texture(_RenderTextureWidth, _RenderTextureHeight) { IsTarget = true };
        }
        Transform place = obj.Transform;
        (Vector3 position, Quaternion rotation) = (place.Position, place.Rotation);
        (place.Position, place.Rotation) = (Transform.Position, Quaternion.Identity);
        SwitchLight(true);
        _AvatarCam.Transform.Position = headTransform.TransformPoint(_HeadShotCamOffset);
        _AvatarCam.Transform.LookAt(headTransform.Position + (place.LocalScale * _HeadShotCamOffset with { Z = 0f }));
        _AvatarCam.Target = dstTexture;
        _AvatarCam.DrawNow();
        _AvatarCam.Target = null;
        SwitchLight(false);
        (place.Position, place.Rotation) = (position, rotation);
    }

    private void SwitchLight(bool on)
    {
        if (_AvatarLight != null)
        {
            _AvatarLight.Enabled = on;
        }
    }
}
