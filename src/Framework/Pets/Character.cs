using Veltrix.Splines;

namespace Veltrix.Pet;

/// <summary>A creature that idles, moves, acts and looks at things. What its kinds do in their own way is virtual.</summary>
public abstract partial class Character : SplineControl
{
    public string _Name = "";

    /// <summary>Whether it moves by flying. The mind and the riders ask for it, too.</summary>
    public bool _CanFly;

    [RunTime]
    public Character_State mState;

    [RunTime]
    public Character_Mood mMood;

    /// <summary>It looks into this camera while it idles.</summary>
    [RunTime]
    public Camera? mCamera;

    protected Character_Action mAction = Character_Action.noAction;

    /// <summary>What it acts on.</summary>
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
            PlayClipOfMove();
        }
        else if (state == Character_State.idle)
        {
            PlayIdleAnimation();
            ResetFidgetTimer();
        }
        if (previous == Character_State.action && mAction != Character_Action.noAction)
        {
            EndAction(TakeAction(), ended: false);
        }
    }

    public virtual void DoAction(Transform? obj, Character_Action action)
    {
        SetLookAtObject(null, true, Vector3.Zero);
        SetState(Character_State.action);
        (mAction, mActionObject) = (action, obj);
    }

    public virtual void DoEat(Transform? obj) => DoAction(obj, Character_Action.eat);

    /// <summary>Goes on with an action, which ends with its clip.</summary>
    public virtual void RepeatAction()
    {
        CheckAnimLoop();
        if (!IsAnimationPlaying(mLastAnimName))
        {
            Character_Action action = TakeAction();
            SetState(Character_State.idle);
            EndAction(action, ended: true);
        }
    }

    /// <param name="ended">It was not broken off.</param>
    public virtual void ActionDone(Character_Action action, bool ended, Transform? obj)
    {
    }

    /// <summary>Called in every idle frame.</summary>
    public virtual void UpdateAI()
    {
    }

    /// <summary>Called in every frame, for developers.</summary>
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

    private Character_Action TakeAction()
    {
        Character_Action action = mAction;
        mAction = Character_Action.noAction;
        return action;
    }

    private void EndAction(Character_Action action, bool ended)
    {
        Transform? obj = mActionObject;
        mActionObject = null;
        ActionDone(action, ended, obj);
    }
}
