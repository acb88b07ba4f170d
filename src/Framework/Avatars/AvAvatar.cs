using System.Diagnostics.CodeAnalysis;
using Veltrix.Scenery;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>
/// The player's own 3D figure, with its camera and its controls. The figure receives a message for each change. Everything here can
/// be used without a figure; then only the values are stored.
/// </summary>
public static partial class AvAvatar
{
    public const uint LOG_MASK = 2;

    /// <summary>Value of <see cref="pStartLocation"/> that stands for <see cref="pStartPosition"/> instead of an object.</summary>
    public const string pSpawnAtSetPosition = "Position";

    /// <summary>Current velocity of the figure.</summary>
    public static Vector3 mNetworkVelocity;

    public static string UserEventMsg = "";
    public static int UserEventSeqID;

    private static SceneObject? mCacheObject;
    private static AvatarState mState;
    private static AvatarSubState mSubState;
    private static SceneObject? mAvatarCam;

    /// <summary>The figure itself, or null if there is none.</summary>
    public static SceneObject? pObject { get; set; }

    public static Transform? mTransform => pObject == null ? null : pObject.Transform;

    /// <summary>What the figure is doing. Every setting notifies the figure, even if the value stays the same.</summary>
    public static AvatarState pState
    {
        get => mState;
        set
        {
            pPrevState = mState;
            mState = value;
            SendToFigure("OnSetState");
        }
    }

    /// <summary>The value of <see cref="pState"/> before it was last set.</summary>
    public static AvatarState pPrevState { get; private set; }

    /// <summary>How the figure moves. Every setting notifies the figure and passes the previous value.</summary>
    public static AvatarSubState pSubState
    {
        get => mSubState;
        set
        {
            AvatarSubState previous = mSubState;
            mSubState = value;
            SendToFigure("OnSetSubState", previous);
        }
    }

    public static AvatarLevelState pLevelState { get; set; }

    /// <summary>The object of the camera that follows the figure.</summary>
    public static SceneObject? pAvatarCam
    {
        get => mAvatarCam;
        set
        {
            mAvatarCam = value;
            mLastAvatarCamPositionUpdateFrame = NO_FRAME;
        }
    }

    public static Transform? pAvatarCamTransform => mAvatarCam == null ? null : mAvatarCam.Transform;

    /// <summary>The bar with the figure's controls; it receives the message "OnUpdateRank".</summary>
    public static SceneObject? pToolbar { get; set; }

    /// <summary>Whether the player may steer the figure.</summary>
    public static bool pInputEnabled { get; set; } = true;

    /// <summary>Whether keyboard and joystick input reaches the figure; false while a modal window is open.</summary>
    public static bool pAcceptsInput => pInputEnabled && UI._GlobalExclusiveUI == null;

    /// <summary>Name of the object at which the figure enters the next scene.</summary>
    public static string pStartLocation { get; set; } = "";

    public static Vector3 pStartPosition { get; set; }

    public static Quaternion pStartRotation { get; set; } = Quaternion.Identity;

    public static void Init()
    {
    }

    public static bool IsPlayerOnRide() => false;

    public static bool IsCurrentPlayer(SceneObject? avatar) => avatar == pObject;

    /// <summary>Whether a collider belongs to the player's figure.</summary>
    public static bool IsCurrentPlayer(Collider other, [NotNullWhen(true)] out AvatarController? figure)
    {
        figure = null;
        return IsCurrentPlayer(other.Owner) && other.Owner.TryGet(out figure);
    }

    public static bool IsFlying() => mSubState is AvatarSubState.FLYING or AvatarSubState.GLIDING;

    /// <summary>Destroys the figure; all other values stay.</summary>
    public static void Destroy()
    {
        EngineObject.Destroy(pObject);
        pObject = null;
    }

    /// <summary>Clears all data of a player who logs out.</summary>
    public static void Reset()
    {
        Destroy();
        EngineObject.Destroy(mCacheObject);
        mCacheObject = pAvatarCam = pToolbar = null;
        mState = pPrevState = AvatarState.NONE;
        mSubState = AvatarSubState.NORMAL;
        pLevelState = AvatarLevelState.NORMAL;
        pInputEnabled = ObjectClickable.pGlobalActive = true;
        pStartLocation = UserEventMsg = "";
        pStartPosition = mNetworkVelocity = default;
        pStartRotation = Quaternion.Identity;
        UserEventSeqID = 0;
    }

    public static void AddUserEvent(string inMsg)
    {
        UserEventSeqID++;
        UserEventMsg += inMsg + ":";
    }

    public static bool HasUserEventMsg() => UserEventMsg.Length > 0;

    /// <summary>Returns the sequence number, followed by all events since the last clearing.</summary>
    public static string GetUserEventMsg(bool bClear)
    {
        string events = $"{UserEventSeqID}:{UserEventMsg}::";
        if (bClear)
        {
            UserEventSeqID++;
            UserEventMsg = "";
        }
        return events;
    }

    private static void SendToFigure(string message, object? argument = null)
    {
        if (pObject != null)
        {
            pObject.Send(message, argument);
        }
    }
}
