namespace Veltrix.Avatars;

// How the figure comes into a scene, and where it is.
public static partial class AvAvatar
{
    private const string TEMPLATE = "PfAvatar";
    private const int NEVER = -1;
    private const int DIRECTIONS = 24;
    private const float NEXT_TO_SOMEBODY = 3f;

    /// <summary>A new figure waits here until it is placed.</summary>
    private static readonly Vector3 OutOfSight = new(0f, -5000f, 0f);

    private static Vector3 mAvatarCamPosition;
    private static Vector3 mAvatarCamForward;
    private static int mLastAvatarCamPositionUpdateFrame = NEVER;

    /// <summary>Where the camera was when it was first asked for in this frame.</summary>
    public static Vector3 AvatarCamPosition
    {
        get
        {
            ReadCamera();
            return mAvatarCamPosition;
        }
        set
        {
            ReadCamera();
            mAvatarCamPosition = value;
            if (mAvatarCam != null)
            {
                mAvatarCam.Transform.Position = value;
            }
        }
    }

    public static Vector3 pAvatarCamForward
    {
        get
        {
            ReadCamera();
            return mAvatarCamForward;
        }
    }

    /// <summary>Unlike <see cref="SetPosition(Vector3)"/>, setting it is no news to the figure.</summary>
    public static Vector3 position
    {
        get => GetPosition();
        set
        {
            if (pObject != null)
            {
                pObject.Transform.Position = value;
            }
        }
    }

    public static Vector3 forward => pObject == null ? Vector3.Zero : pObject.Transform.Forward;

    /// <summary>Makes a record the player's own, a new one if none is given, and dresses the figure in it.</summary>
    public static void CreateDefault(AvatarData? inAvatarData = null)
    {
        AvatarData.InstanceInfo current = AvatarData.pInstanceInfo;
        current.mInstance = inAvatarData ?? AvatarData.CreateDefault(Gender.Unknown);
        AvatarData.pInitialized = true;
        if (pObject == null)
        {
            pObject = MakeOwnFigure();
        }
        current.mAvatar = pObject;
        current.LoadBundlesAndUpdateAvatar();
    }

    /// <summary>Makes the figure of a player who has a record.</summary>
    public static void SpawnAvatar()
    {
        if (AvatarData.pInstanceInfo.mInstance is not null)
        {
            pObject = MakeOwnFigure();
        }
    }

    public static string GetAvatarPrefabName() => TEMPLATE;

    /// <summary>Makes another figure, which goes with its scene.</summary>
    public static SceneObject? MakeFigure(string name, Transform? parent = null)
    {
        if (ResourceManager.LoadAssetFromResources(GetAvatarPrefabName(), typeof(SceneObject)) is not SceneObject template)
        {
            VlxDebug.LogError("There is no " + GetAvatarPrefabName() + ", so nobody has a figure.");
            return null;
        }
        SceneObject figure = Instantiate(template, parent);
        figure.Name = name;
        return figure;
    }

    /// <summary>Has a figure do nothing but be seen.</summary>
    public static void HoldStill(SceneObject figure)
    {
        foreach (Component? part in (ReadOnlySpan<Component?>)[figure.Get<AvatarController>(), figure.Get<AvatarProperties>(), figure.Get<AvatarSpellCast>(), figure.Get<Collider>()])
        {
            if (part != null)
            {
                part.Enabled = false;
            }
        }
    }

    /// <summary>Remembers the figure while another one takes its place.</summary>
    public static void CacheAvatar() => mCacheObject = pObject;

    public static void RestoreAvatar()
    {
        if (mCacheObject != null)
        {
            pObject = mCacheObject;
        }
    }

    public static void SetScale(Vector3 s)
    {
        if (pObject != null)
        {
            pObject.Transform.LocalScale = s;
        }
    }

    public static void SetPosition(Vector3 position)
    {
        if (pObject != null)
        {
            pObject.Transform.Position = position;
            Tell("OnSetPosition", position);
        }
    }

    /// <summary>Places the figure as another object stands.</summary>
    public static void SetPosition(Transform t)
    {
        if (pObject != null)
        {
            pObject.Transform.Rotation = t.Rotation;
            SetPosition(t.Position);
        }
    }

    public static Vector3 GetPosition() => pObject == null ? Vector3.Zero : pObject.Transform.Position;

    public static Quaternion GetRotation() => pObject == null ? Quaternion.Identity : pObject.Transform.Rotation;

    public static void TeleportTo(Vector3 inPosition) => TeleportTo(inPosition, Vector3.Zero, 0f, false, 0f);

    /// <param name="inPosition">The new place.</param>
    /// <param name="inDirection">Where the figure looks; zero leaves it as it is.</param>
    /// <param name="randomOffset">How far beside the place it arrives, in a drawn direction.</param>
    /// <param name="doTeleportFx">Has no effect.</param>
    /// <param name="ignoreTeleportOffset">A figure that is nearer stays where it is.</param>
    public static void TeleportTo(Vector3 inPosition, Vector3 inDirection, float randomOffset, bool doTeleportFx, float ignoreTeleportOffset)
    {
        if (pObject == null || Vector3.Distance(inPosition, GetPosition()) < ignoreTeleportOffset)
        {
            return;
        }
        if (randomOffset > 0f)
        {
            (float sin, float cos) = MathF.SinCos(Runtime.Current.Random.Range(0, DIRECTIONS) * MathF.Tau / DIRECTIONS);
            inPosition += new Vector3(cos, 0f, sin) * randomOffset;
        }
        SetPosition(inPosition);
        if (inDirection != Vector3.Zero)
        {
            pObject.Transform.Rotation = Rotations.Looking(inDirection, Vector3.UnitY);
        }
    }

    /// <summary>The answer is whether there is an object of that name.</summary>
    public static bool TeleportToObject(string inObjectName, float randomOffset, bool doTeleportFx, float ignoreTeleportOffset)
    {
        SceneObject? target = Finder.ByName(inObjectName);
        return target != null && TeleportToObject(target, randomOffset, doTeleportFx, ignoreTeleportOffset);
    }

    public static bool TeleportToObject(SceneObject inObject, float randomOffset, bool doTeleportFx, float ignoreTeleportOffset)
    {
        TeleportTo(inObject.Transform.Position, inObject.Transform.Forward, randomOffset, doTeleportFx, ignoreTeleportOffset);
        return true;
    }

    /// <summary>Places the figure on the ground beside somebody, face to face; the answer is whether there was room.</summary>
    public static bool TeleportToNPC(SceneObject inNPC, bool useEffect)
    {
        if (!Utilities.FindPosNextToObject(out Vector3 place, inNPC, NEXT_TO_SOMEBODY))
        {
            return false;
        }
        if (useEffect)
        {
            TeleportTo(place);
        }
        else
        {
            SetPosition(place);
        }
        Face(inNPC);
        return true;
    }

    /// <summary>Turns the figure to somebody. It stays upright, however high they are.</summary>
    public static void Face(SceneObject somebody)
    {
        Vector3 ahead = (somebody.Transform.Position - GetPosition()) with { Y = 0f };
        if (pObject != null && ahead != Vector3.Zero)
        {
            pObject.Transform.Rotation = Rotations.Looking(ahead, Vector3.UnitY);
        }
    }

    /// <summary>Lets the figure go with something else, or by itself again, through all scenes.</summary>
    public static void SetParentTransform(Transform? inTransform)
    {
        if (pObject == null)
        {
            return;
        }
        pObject.Transform.SetParent(inTransform);
        if (inTransform == null)
        {
            Runtime.Current.Scenes.Keep(pObject);
        }
    }

    private static SceneObject? MakeOwnFigure()
    {
        SceneObject? figure = MakeFigure(TEMPLATE);
        if (figure != null)
        {
            (figure.Transform.Position, figure.Transform.Rotation) = (OutOfSight, Quaternion.Identity);
            Runtime.Current.Scenes.Keep(figure);
        }
        return figure;
    }

    private static void ReadCamera()
    {
        int frame = Runtime.Current.Time.FrameNumber;
        if (mAvatarCam != null && mLastAvatarCamPositionUpdateFrame != frame)
        {
            mLastAvatarCamPositionUpdateFrame = frame;
            mAvatarCamPosition = mAvatarCam.Transform.Position;
            mAvatarCamForward = mAvatarCam.Transform.Forward;
        }
    }
}
