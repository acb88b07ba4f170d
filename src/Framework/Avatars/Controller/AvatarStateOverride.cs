/*
 * Swaps the gravity, jump heights and air speed of one sub-state in the figure's AvatarController
 * and puts the former values back at the end. SetOrCreate finds or adds the component for a
 * sub-state; the former values are saved on creation, before Set writes new ones. OnStartTimer
 * then starts the countdown that OnFrame checks; without it the change lasts until OnRemove is
 * called or a scene load ends it. OnRemove restores the saved values once and destroys the
 * component.
 */
namespace Veltrix.Avatars;

/// <summary>Changes for some time how a figure falls and jumps in one sub-state, for example on a flower that lets it jump higher.</summary>
public class AvatarStateOverride : VlxBehaviour
{
    public AvatarSubState _State;

    /// <summary>Values that are restored at the end.</summary>
    public float _PreviousGravity;

    /// <summary>
    /// Former maximum jump height; the minimum is kept in mPreviousMinJumpHeight. It stays at -1
    /// until SavePreviousValues finds data for the sub-state.
    /// </summary>
    public float _PreviousJumpHeight = -1f;
    public float _PreviousMaxAirSpeed;
    public bool _RemoveOnLevelLoad = true;
    public bool _RunTimer;

    /// <summary>Seconds until the change ends, once the timer has started.</summary>
    public float _Timeout = 30f;

    public float _EndTime = float.PositiveInfinity;

    private float mPreviousMinJumpHeight;
    private float mGravity;
    private float mJumpHeight;
    private float mMaxAirSpeed;
    /// <summary>
    /// False until Set has found a controller, so that Reapply can't write the zeros of unset
    /// fields.
    /// </summary>
    private bool mIsSet;
    /// <summary>
    /// Makes OnRemove do its work only once, and hides an ended override from FindOverride and
    /// Reapply.
    /// </summary>
    private bool mIsRemoved;

    public static AvatarStateOverride? FindOverride(SceneObject? inAvatar, AvatarSubState inState)
    {
        if (inAvatar == null)
        {
            EngineLog.Error("ERROR: AVSTATEOVERRIDE FIND CALLED WITH NULL AVATAR OBJECT!!");
            return null;
        }
        return Array.Find(inAvatar.GetAll<AvatarStateOverride>(), stateOverride => stateOverride._State == inState && !stateOverride.mIsRemoved);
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
        AvatarStateOverride created = inAvatar.Add<AvatarStateOverride>();
        created._State = inState;
        // Must come before Apply, or the override's own values would be saved as the ones to
        // restore. For the same reason an override that already exists is returned above without
        // saving again.
        created.SavePreviousValues(figure);
        return created;
    }

    public static AvatarStateOverride? SetOrCreate(
        SceneObject? inAvatar, AvatarSubState inState, bool inRemoveOnLevelLoad, float inTimeout, float inGravity, float inJumpHeight, float inMaxAirSpeed)
    {
        AvatarStateOverride? stateOverride = FindOrCreate(inAvatar, inState);
        if (stateOverride != null)
        {
            stateOverride.Set(inRemoveOnLevelLoad, inTimeout, inGravity, inJumpHeight, inMaxAirSpeed);
        }
        return stateOverride;
    }

    /// <summary>Sets the new values. The timer must be started separately.</summary>
    public void Set(bool inRemoveOnLevelLoad, float inTimeout, float inGravity, float inJumpHeight, float inMaxAirSpeed)
    {
        // New values stop a running timer, so OnStartTimer has to be called again after Set.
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
        // Fixed at the start: at time 100 with a timeout of 30 the change ends at 130, and a later
        // change of _Timeout does not move it. Another call starts the full time again.
        _EndTime = Runtime.Current.Time.Now + _Timeout;
    }

    public void OnResetTimer()
    {
        _RunTimer = false;
        _EndTime = float.PositiveInfinity;
    }

    /// <summary>Ends the change and restores the previous values.</summary>
    public void OnRemove()
    {
        if (mIsRemoved)
        {
            return;
        }
        mIsRemoved = true;
        if (TryGet(out AvatarController? figure))
        {
            figure.ChangeStateData(_State, stateData => Write(stateData, _PreviousGravity, mPreviousMinJumpHeight, _PreviousJumpHeight, _PreviousMaxAirSpeed));
        }
        Destroy(this);
    }

    /// <summary>Applies the change again after new clothes have reset the figure's movement data.</summary>
    internal void Reapply(AvatarController figure)
    {
        if (!mIsRemoved)
        {
            // Saving first relies on the data having just been reset; with the change still in
            // place, the changed values would be taken as the previous ones.
            SavePreviousValues(figure);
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

    private static void Write(AvatarStateData stateData, float gravity, float minJump, float maxJump, float airSpeed)
    {
        stateData._Gravity = gravity;
        stateData._JumpValues._MinJumpHeight = minJump;
        stateData._JumpValues._MaxJumpHeight = maxJump;
        stateData._MaxAirSpeed = airSpeed;
    }

    private void SavePreviousValues(AvatarController figure)
    {
        if (figure.GetStateDataFromSubState(_State) is { } stateData)
        {
            _PreviousGravity = stateData._Gravity;
            _PreviousJumpHeight = stateData._JumpValues._MaxJumpHeight;
            _PreviousMaxAirSpeed = stateData._MaxAirSpeed;
            mPreviousMinJumpHeight = stateData._JumpValues._MinJumpHeight;
        }
    }

    private void Apply(AvatarController figure)
    {
        if (mIsSet)
        {
            // The one height goes in as both minimum and maximum, so a height of 5 gives 5 and 5;
            // OnRemove restores the two separately.
            figure.ChangeStateData(_State, stateData => Write(stateData, mGravity, mJumpHeight, mJumpHeight, mMaxAirSpeed));
        }
    }
}
