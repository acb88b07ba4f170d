using System.Diagnostics.CodeAnalysis;
using Veltrix.Scenery;
using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>
/// The player's own figure in three dimensions, with its camera and its controls. It hears of each change by a message. All of
/// this can be used without a figure: it only keeps the values then.
/// </summary>
public static partial class AvAvatar
{
    public const uint LOG_MASK = 2;

    /// <summary>As a start location: the place that was set, not that of an object.</summary>
    public const string pSpawnAtSetPosition = "Position";

    /// <summary>How fast the figure moves.</summary>
    public static Vector3 mNetworkVelocity;

    public static string UserEventMsg = "";
    public static int UserEventSeqID;

    private static SceneObject? mCacheObject;
    private static AvatarState mState;
    private static AvatarSubState mSubState;
    private static SceneObject? mAvatarCam;

    /// <summary>The figure itself, once there is one.</summary>
    public static SceneObject? pObject { get; set; }

    public static Transform? mTransform => pObject == null ? null : pObject.Transform;

    /// <summary>The figure hears of each setting, also of one that changes nothing.</summary>
    public static AvatarState pState
    {
        get => mState;
        set
        {
            pPrevState = mState;
            mState = value;
            Tell("OnSetState");
        }
    }

    /// <summary>What it was before the last setting.</summary>
    public static AvatarState pPrevState { get; private set; }

    /// <summary>The figure hears of each setting, with the sub-state before.</summary>
    public static AvatarSubState pSubState
    {
        get => mSubState;
        set
        {
            AvatarSubState previous = mSubState;
            mSubState = value;
            Tell("OnSetSubState", previous);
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
            mLastAvatarCamPositionUpdateFrame = NEVER;
        }
    }

    public static Transform? pAvatarCamTransform => mAvatarCam == null ? null : mAvatarCam.Transform;

    /// <summary>The bar with the figure's controls; it is told "OnUpdateRank".</summary>
    public static SceneObject? pToolbar { get; set; }

    /// <summary>Whether the player may steer the figure.</summary>
    public static bool pInputEnabled { get; set; } = true;

    /// <summary>Whether keys and sticks reach the figure: not while a question is open.</summary>
    public static bool pTakesKeys => pInputEnabled && UI._GlobalExclusiveUI == null;

    /// <summary>Where the figure enters the next scene: the name of an object there.</summary>
    public static string pStartLocation { get; set; } = "";

    public static Vector3 pStartPosition { get; set; }

    public static Quaternion pStartRotation { get; set; } = Quaternion.Identity;

    public static void Init()
    {
    }

    public static bool IsPlayerOnRide() => false;

    public static bool IsCurrentPlayer(SceneObject? avatar) => avatar == pObject;

    /// <summary>Whether something that touches a trigger is the player's figure.</summary>
    public static bool IsCurrentPlayer(Collider other, [NotNullWhen(true)] out AvatarController? figure)
    {
        figure = null;
        return IsCurrentPlayer(other.Owner) && other.Owner.TryGet(out figure);
    }

    public static bool IsFlying() => mSubState is AvatarSubState.FLYING or AvatarSubState.GLIDING;

    /// <summary>Removes the figure; all else stays.</summary>
    public static void Destroy()
    {
        EngineObject.Destroy(pObject);
        pObject = null;
    }

    /// <summary>Forgets a player who signs out; the next one enters anew.</summary>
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

    /// <summary>All events since they were last cleared, after their number.</summary>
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

    private static void Tell(string message, object? argument = null)
    {
        if (pObject != null)
        {
            pObject.Send(message, argument);
        }
    }
}
