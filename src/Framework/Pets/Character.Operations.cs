using Veltrix.Splines;

namespace Veltrix.Pet;

/// <summary>
/// A creature that idles, moves, acts and looks at things. What its kinds do in their own way is virtual. So far these operations
/// only hold their places: none of them moves a creature yet.
/// </summary>
public abstract partial class Character : SplineControl
{
    [RunTime]
    public Character_Mood mMood;

    [RunTime]
    public Character_State mState;

    public virtual void Initialize(Camera? inCamera) => SetState(Character_State.idle);

    public virtual void PlayAnimSFX(string name, bool looping)
    {
    }

    public virtual void ChangeTexture(Texture texture)
    {
    }

    public virtual int GetMoodValue() => (int)mMood;

    public virtual bool HasMood(int mood, Character_Mood m) => (mood & (int)m) != 0;

    public virtual bool HasMood(Character_Mood m) => (mMood & m) != 0;

    public virtual string GetMoodString(int mood) => "";

    public virtual void SetMood(Character_Mood m, bool on)
    {
    }

    public virtual LookAtHeadBoneData? SetHeadBoneFind(string name) => null;

    public virtual void StopLookAtObject()
    {
    }

    public virtual void SetLookAtObject(Transform? obj, bool tween, Vector3 offset)
    {
    }

    public virtual void SetLookAt(Vector3 position, bool tween)
    {
    }

    public virtual void SetHeadBoneLookAt(LookAtHeadBoneData data, Vector3 position, Vector3 up)
    {
    }

    /// <summary>The head has come back to rest.</summary>
    public virtual void TweenOutDone()
    {
    }

    public virtual void UpdateHeadBone(LookAtHeadBoneData data)
    {
    }

    public virtual void SetupAnimLayers()
    {
    }

    public virtual void PlayAnim(string name) => PlayAnim(name, 0, 1f, 1);

    /// <param name="numLoops">How often it is repeated; -1 for ever.</param>
    public virtual void PlayAnim(string name, int numLoops, float speed, int layer)
    {
    }

    /// <summary>Called in every idle frame.</summary>
    public virtual void UpdateAI()
    {
    }

    public virtual void GenerateMoveToPath()
    {
    }

    public virtual float GetGroundHeight() => 0f;

    public virtual Character_Action_Result DoMoveTo(Transform target, bool endAlign, bool fly) => Character_Action_Result.failed;

    /// <param name="target">None when the move was broken off.</param>
    public virtual void MoveToDone(Transform? target)
    {
    }

    public virtual bool ObjectWithinRange2D(Transform target, float rangeModifier) => false;

    public virtual bool ObjectWithinRange(Transform target, float rangeModifier, bool infront) => false;

    public virtual string GetFlutterAnim() => "Flutter02";

    public virtual string GetFlyAnim() => "Fly";

    public virtual void PlayFlyAnimation(Character_FlyStage stage)
    {
    }

    public virtual void PlayMoveAnimation()
    {
    }

    public virtual bool CheckTargetMovedAway() => false;

    public virtual void UpdateMoveToPosition()
    {
    }

    public virtual void SetState(Character_State state) => mState = state;

    public virtual string GetIdleAnimationName() => "Idle";

    public virtual string GetHoverIdleAnimationName() => GetFlutterAnim();

    public virtual bool IsAnimIdle(string name, out bool lookAtCamera)
    {
        lookAtCamera = true;
        return name == "Idle";
    }

    public virtual void PlayIdleAnimation()
    {
    }

    public virtual void DoFidget()
    {
    }

    public virtual void RepeatIdle()
    {
    }

    public virtual void ReturnToIdle(string previousName) => PlayIdleAnimation();

    public virtual void DoAction(Transform? obj, Character_Action action)
    {
    }

    public virtual void RepeatAction()
    {
    }

    public virtual void DoEat(Transform? obj) => DoAction(obj, Character_Action.eat);

    /// <param name="ended">It was not broken off.</param>
    public virtual void ActionDone(Character_Action action, bool ended, Transform? obj)
    {
    }

    /// <summary>Called in every frame, for developers.</summary>
    public virtual void DebugOutput()
    {
    }

    /// <summary>A bone that turns the head towards what the creature looks at.</summary>
    public class LookAtHeadBoneData
    {
        public Transform? mHeadBone { get; set; }

        /// <summary>Where it looked last.</summary>
        public Vector3 mPrevAt { get; set; }

        public Quaternion mOldHeadBoneRotation { get; set; }

        /// <summary>How it lay when it was registered.</summary>
        public Quaternion mOriginalRotation { get; set; }
    }
}
