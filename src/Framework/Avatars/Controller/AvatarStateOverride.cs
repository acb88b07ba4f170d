namespace Veltrix.Avatars;

/// <summary>Changes for a while how a figure falls and jumps in one sub-state, such as a flower that lets it jump higher.</summary>
public class AvatarStateOverride : VlxBehaviour
{
    public AvatarSubState _State;

    /// <summary>What holds again afterwards.</summary>
    public float _PreviousGravity;

    public float _PreviousJumpHeight = -1f;
    public float _PreviousMaxAirSpeed;
    public bool _RemoveOnLevelLoad = true;
    public bool _RunTimer;

    /// <summary>How many seconds it holds once its timer runs.</summary>
    public float _Timeout = 30f;

    public float _EndTime = float.PositiveInfinity;

    private float mPreviousMinJumpHeight;
    private float mGravity;
    private float mJumpHeight;
    private float mMaxAirSpeed;
    private bool mIsSet;
    private bool mIsRemoved;

    public static AvatarStateOverride? FindOverride(SceneObject? inAvatar, AvatarSubState inState)
    {
        if (inAvatar == null)
        {
            EngineLog.Error("ERROR: AVSTATEOVERRIDE FIND CALLED WITH NULL AVATAR OBJECT!!");
            return null;
        }
        return Array.Find(inAvatar.GetAll<AvatarStateOverride>(), change => change._State == inState && !change.mIsRemoved);
    }

    public static AvatarStateOverride? FindOrCreate(SceneObject? inAvatar, AvatarSubState inState)
    {
        AvatarStateOverride? found = FindOverride(inAvatar, inState);
        if (found != null || inAvatar == null)
        {
            return found;
        }
        if (!inAvatar.TryGet(out AvatarController? figure))
        {
            EngineLog.Error("ERROR: AVSTATEOVERRIDE CREATE CALLED WITH NULL AVATAR CONTROLLER: " + inAvatar.Name);
            return null;
        }
        AvatarStateOverride made = inAvatar.Add<AvatarStateOverride>();
        made._State = inState;
        made.Remember(figure);
        return made;
    }

    public static AvatarStateOverride? SetOrCreate(SceneObject? inAvatar, AvatarSubState inState, bool inRemoveOnLevelLoad, float inTimeout, float inGravity, float inJumpHeight, float inMaxAirSpeed)
    {
        AvatarStateOverride? change = FindOrCreate(inAvatar, inState);
        if (change != null)
        {
            change.Set(inRemoveOnLevelLoad, inTimeout, inGravity, inJumpHeight, inMaxAirSpeed);
        }
        return change;
    }

    /// <summary>Changes the figure; its timer has to be started.</summary>
    public void Set(bool inRemoveOnLevelLoad, float inTimeout, float inGravity, float inJumpHeight, float inMaxAirSpeed)
    {
        OnResetTimer();
        _Timeout = inTimeout;
        _RemoveOnLevelLoad = inRemoveOnLevelLoad;
        if (!TryGet(out AvatarController? figure))
        {
            EngineLog.Error("ERROR: AVSTATEOVERRIDE SET CALLED WITH NULL AVATAR CONTROLLER!!");
            return;
        }
        (mGravity, mJumpHeight, mMaxAirSpeed, mIsSet) = (inGravity, inJumpHeight, inMaxAirSpeed, true);
        Apply(figure);
    }

    public void OnStartTimer()
    {
        _RunTimer = true;
        _EndTime = Runtime.Current.Time.Now + _Timeout;
    }

    public void OnResetTimer()
    {
        _RunTimer = false;
        _EndTime = float.PositiveInfinity;
    }

    /// <summary>Gives the figure back what held before.</summary>
    public void OnRemove()
    {
        if (mIsRemoved)
        {
            return;
        }
        mIsRemoved = true;
        if (TryGet(out AvatarController? figure))
        {
            figure.ChangeStateData(_State, record => Write(record, _PreviousGravity, mPreviousMinJumpHeight, _PreviousJumpHeight, _PreviousMaxAirSpeed));
        }
        Destroy(this);
    }

    /// <summary>The figure's records were made anew, for other clothes.</summary>
    internal void Renew(AvatarController figure)
    {
        if (!mIsRemoved)
        {
            Remember(figure);
            Apply(figure);
        }
    }

    protected override void OnFrame()
    {
        if (_RunTimer && Runtime.Current.Time.Now >= _EndTime)
        {
            OnRemove();
        }
    }

    protected override void OnSceneLoaded(string sceneName)
    {
        if (_RemoveOnLevelLoad)
        {
            OnRemove();
        }
    }

    private static void Write(AvatarStateData record, float gravity, float minJump, float maxJump, float airSpeed)
    {
        record._Gravity = gravity;
        record._JumpValues._MinJumpHeight = minJump;
        record._JumpValues._MaxJumpHeight = maxJump;
        record._MaxAirSpeed = airSpeed;
    }

    private void Remember(AvatarController figure)
    {
        if (figure.GetStateDataFromSubState(_State) is { } record)
        {
            _PreviousGravity = record._Gravity;
            _PreviousJumpHeight = record._JumpValues._MaxJumpHeight;
            _PreviousMaxAirSpeed = record._MaxAirSpeed;
            mPreviousMinJumpHeight = record._JumpValues._MinJumpHeight;
        }
    }

    private void Apply(AvatarController figure)
    {
        if (mIsSet)
        {
            figure.ChangeStateData(_State, record => Write(record, mGravity, mJumpHeight, mJumpHeight, mMaxAirSpeed));
        }
    }
}
