/*
 * Runs a creature as a state machine. OnFrame looks at mState each frame and continues the action,
 * the move or the idling, while SetState makes the transitions: it winds down the old clip or
 * move, starts the new animation and reports an interrupted action. An action starts in DoAction
 * and ends with one call of ActionDone, either from RepeatAction when its clip has stopped or from
 * SetState when another state cuts it short.
 */
using Veltrix.Splines;

namespace Veltrix.Pet;

/// <summary>Base class of creatures that idle, move, perform actions and look at things.</summary>
public abstract partial class Character : SplineControl
{
    public string _Name = "";

    public bool _CanFly;

    [RunTime]
    public Character_State mState;

    [RunTime]
    public Character_Mood mMood;

    /// <summary>Camera that the creature looks at while idle.</summary>
    [RunTime]
    public Camera? mCamera;

    /// <summary>
    /// Anything but noAction means that ActionDone is still owed for this action.
    /// </summary>
    protected Character_Action mAction = Character_Action.noAction;

    /// <summary>Object of the current action, such as the food that it eats.</summary>
    protected Transform? mActionObject;

    public virtual void Initialize(Camera? inCamera)
    {
        mCamera = inCamera;
        SetState(Character_State.idle);
    }

    public void SetCamera(Camera? inCamera) => mCamera = inCamera;

    public Camera? GetCamera() => mCamera;

    public void SetName(string name) => _Name = name;

    public string GetName() => _Name;

    public Character_State GetState() => mState;

    public void SetPosition(Vector3 position) => transform.Position = position;

    public virtual void SetState(Character_State state)
    {
        // A clip that isn't an idle one may finish its current loop instead of being cut off;
        // petting leaves it untouched.
        if (state != Character_State.petting && mLastAnimName.Length > 0 && !IsAnimIdle(mLastAnimName, out _))
        {
            mNumLoops = 0;
            StopAnimAtLoopEnd(mLastAnimName);
        }
        if (state != Character_State.move && mState == Character_State.move)
        {
            MoveToDone(null);
        }
        Character_State previous = mState;
        mState = state;
        if (state == Character_State.move)
        {
            PlayFlyOrMoveAnimation();
        }
        else if (state == Character_State.idle)
        {
            PlayIdleAnimation();
            ResetFidgetTimer();
        }
        // Comes last, so ActionDone already sees the new state and can itself change it.
        if (previous == Character_State.action && mAction != Character_Action.noAction)
        {
            EndAction(ClearAction(), ended: false);
        }
    }

    public virtual void DoAction(Transform? obj, Character_Action action)
    {
        SetLookAtObject(null, true, Vector3.Zero);
        // Must precede the assignment below, because SetState reports a running action from the
        // same fields. If eat is running and drink is requested, ActionDone first gets eat with
        // ended false, and only then is drink stored.
        SetState(Character_State.action);
        (mAction, mActionObject) = (action, obj);
    }

    public virtual void DoEat(Transform? obj) => DoAction(obj, Character_Action.eat);

    /// <summary>Continues the current action until its animation clip has ended.</summary>
    public virtual void RepeatAction()
    {
        CheckAnimLoop();
        if (!IsAnimationPlaying(mLastAnimName))
        {
            // Cleared before SetState, which would otherwise report the finished action as
            // interrupted.
            Character_Action action = ClearAction();
            SetState(Character_State.idle);
            EndAction(action, ended: true);
        }
    }

    /// <param name="ended">Whether the action ran to its end; false if it was interrupted.</param>
    public virtual void ActionDone(Character_Action action, bool ended, Transform? obj)
    {
    }

    /// <summary>Called every frame while idle.</summary>
    public virtual void UpdateAI()
    {
    }

    /// <summary>Called every frame, for debug output.</summary>
    public virtual void DebugOutput()
    {
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        DebugOutput();
        switch (mState)
        {
            case Character_State.action:
                RepeatAction();
                break;
            case Character_State.move:
                UpdateMoveToPosition();
                break;
            case Character_State.idle:
                UpdateAI();
                // UpdateAI may have left the idle state, and then idling must not continue in this
                // frame.
                if (mState == Character_State.idle)
                {
                    RepeatIdle();
                }
                break;
        }
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        TurnHeadBones();
    }

    private Character_Action ClearAction()
    {
        Character_Action action = mAction;
        mAction = Character_Action.noAction;
        return action;
    }

    private void EndAction(Character_Action action, bool ended)
    {
        // The field is emptied before the callback, so an action started inside ActionDone keeps
        // its own object.
        Transform? obj = mActionObject;
        mActionObject = null;
        ActionDone(action, ended, obj);
    }
}
