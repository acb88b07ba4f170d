namespace Veltrix.Avatars;

// Creates the player's figure and places it in a scene.
public static partial class AvAvatar
{
    private const string TEMPLATE = "PfAvatar";
    private const int NO_FRAME = -1;
    private const int TELEPORT_DIRECTION_COUNT = 24;
    private const float DISTANCE_TO_CHARACTER = 3f;

    /// <summary>Position where a new figure waits until it is placed.</summary>
    private static readonly Vector3 OutOfSight = new(0f, -5000f, 0f);

    private static Vector3 mAvatarCamPosition;
    private static Vector3 mAvatarCamForward;
    private static int mLastAvatarCamPositionUpdateFrame = NO_FRAME;

    /// <summary>Position of the camera. It is looked up at most once per frame.</summary>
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

    /// <summary>Position of the figure. Unlike <see cref="SetPosition(Vector3)"/>, setting it does not notify the figure.</summary>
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

    /// <summary>Sets the player's avatar data, or default data if none is given, and dresses the figure accordingly.</summary>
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

    /// <summary>Creates the figure if the player's avatar data is loaded.</summary>
    public static void SpawnAvatar()
    {
        if (AvatarData.pInstanceInfo.mInstance is not null)
        {
            pObject = MakeOwnFigure();
        }
    }

    public static string GetAvatarPrefabName() => TEMPLATE;

    /// <summary>Creates a figure. It is destroyed with its scene, unless the caller keeps it.</summary>
    public static SceneObject? MakeFigure(string name, Transform? parent = null)
    {
        if (ResourceManager.LoadAssetFromResources(GetAvatarPrefabName(), typeof(SceneObject)) is not SceneObject template)
        {
            VlxDebug.LogError("Prefab " + GetAvatarPrefabName() + " not found: no avatar is created.");
            return null;
        }
        SceneObject figure = Instantiate(template, parent);
        figure.Name = name;
        return figure;
    }

    /// <summary>Disables the figure's control, spells and collider, so that it is only displayed.</summary>
    public static void MakeDisplayOnly(SceneObject figure)
    {
        foreach (Component? part in (ReadOnlySpan<Component?>)[
            figure.Get<AvatarController>(), figure.Get<AvatarProperties>(), figure.Get<AvatarSpellCast>(), figure.Get<Collider>()])
        {
            if (part != null)
            {
                part.Enabled = false;
            }
        }
    }

    /// <summary>Remembers the current figure while another one replaces it.</summary>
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
            SendToFigure("OnSetPosition", position);
        }
    }

    /// <summary>Gives the figure the position and rotation of another object.</summary>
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

    /// <param name="inPosition">The new position.</param>
    /// <param name="inDirection">Direction in which the figure looks; zero keeps its rotation.</param>
    /// <param name="randomOffset">Distance from the position at which the figure arrives, in a random direction.</param>
    /// <param name="doTeleportFx">Has no effect.</param>
    /// <param name="ignoreTeleportOffset">If the figure is nearer to the position than this, it stays where it is.</param>
    public static void TeleportTo(Vector3 inPosition, Vector3 inDirection, float randomOffset, bool doTeleportFx, float ignoreTeleportOffset)
    {
        if (pObject == null || Vector3.Distance(inPosition, GetPosition()) < ignoreTeleportOffset)
        {
            return;
        }
        if (randomOffset > 0f)
        {
            (float sin, float cos) = MathF.SinCos(Runtime.Current.Random.Range(0, TELEPORT_DIRECTION_COUNT) * MathF.Tau / TELEPORT_DIRECTION_COUNT);
            inPosition += new Vector3(cos, 0f, sin) * randomOffset;
        }
        SetPosition(inPosition);
        if (inDirection != Vector3.Zero)
        {
            pObject.Transform.Rotation = Rotations.FromDirection(inDirection, Vector3.UnitY);
        }
    }

    /// <summary>Moves the figure to an object. Returns false if there is no object of that name.</summary>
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

    /// <summary>Places the figure on the ground next to a character, facing it. Returns false if there is no room.</summary>
    /// <param name="inNPC">The character.</param>
    /// <param name="useEffect">Has no effect.</param>
    public static bool TeleportToNPC(SceneObject inNPC, bool useEffect)
    {
        if (!Utilities.FindPosNextToObject(out Vector3 freePosition, inNPC, DISTANCE_TO_CHARACTER))
        {
            return false;
        }
        SetPosition(freePosition);
        Face(inNPC);
        return true;
    }

    /// <summary>Turns the figure towards an object at any height; the figure stays upright.</summary>
    public static void Face(SceneObject target)
    {
        Vector3 direction = (target.Transform.Position - GetPosition()) with { Y = 0f };
        if (pObject != null && direction != Vector3.Zero)
        {
            pObject.Transform.Rotation = Rotations.FromDirection(direction, Vector3.UnitY);
        }
    }

    /// <summary>Attaches the figure to a parent. With null it is detached and kept across scenes.</summary>
    public static void SetParentTransform(Transform? inTransform)
    {
        if (pObject == null)
        {
            return;
        }
        pObject.Transform.SetParent(inTransform);
        if (inTransform == null)
        {
            Runtime.Current.Scenes.KeepOnSceneChange(pObject);
        }
    }

    private static SceneObject? MakeOwnFigure()
    {
        SceneObject? figure = MakeFigure(TEMPLATE);
        if (figure != null)
        {
            (figure.Transform.Position, figure.Transform.Rotation) = (OutOfSight, Quaternion.Identity);
            Runtime.Current.Scenes.KeepOnSceneChange(figure);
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
