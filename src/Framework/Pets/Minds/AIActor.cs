using System.Linq;

namespace Veltrix.Pet;

/// <summary>A creature controlled by a behaviour tree, which runs every frame.</summary>
public partial class AIActor : VlxBehaviour
{
    private const string CUSTOM_ANIM_NODE = "PlayCustomAnim";

    public AIBehavior? _BehaviorsRoot;
    public ClipPlayer? _Animation;
    public bool _CanFly;
    public float _Speed = 5f;
    public float _StoppingDistance = 2f;
    public Character? _Character;

    /// <summary>Sounds for <see cref="AIBehavior_PlaySound"/>. The sounds of animations are in <see cref="Character._SoundMapper"/>.</summary>
    public SoundMapper _SoundMapper = new();

    // Height above the creature at which the search for the ground starts, and how far down it goes.
    public float _GroundCheckStartHeight = 2f;
    public float _GroundCheckDist = 20f;

    /// <summary>Animation clips by the name of their action.</summary>
    public List<AnimationData> _AnimationDataList = [];

    /// <summary>Result of a message sent by <see cref="AIBehavior_FuncCall"/>; set by the receiver.</summary>
    [RunTime]
    public AIBehaviorState BehaviorFunctionCallResult = AIBehaviorState.FAILED;

    /// <summary>Seconds since the last run of the behaviour tree.</summary>
    [RunTime]
    public float DeltaTime;

    /// <summary>Position at the start of the current run of the behaviour tree.</summary>
    [RunTime]
    public Vector3 Position;

    /// <summary>Last requested state; -1 for none.</summary>
    protected int mState = -1;

    /// <summary>Node of the behaviour tree that contains the states.</summary>
    protected AIBehavior_FSM? mFSMCharacter;

    /// <summary>Another actor that controls this creature, or null.</summary>
    protected AIActor? mController;

    private float mLastUpdateTime = -1f;
    private AIBehavior_PlayAnim? mCustomPlayAnim;

    public AIActor? pController => mController;

    public bool pHasController => mController != null;

    /// <summary>Node that plays the clips requested with <see cref="PlayCustomAnim"/>.</summary>
    public AIBehavior_PlayAnim? pCustomPlayAnim => mCustomPlayAnim;

    /// <summary>Switches the behaviour tree to a state; an invalid index leaves none running.</summary>
    public virtual void SetState(int newState)
    {
        mState = newState;
        UpdateCharacterFSM();
        if (mFSMCharacter != null)
        {
            // The creature may have been moved since the last frame.
            Position = transform.Position;
            mFSMCharacter.MoveToState(newState, this, bAllowGoBack: false);
        }
    }

    /// <summary>Finds the node with the states, which is loaded with the behaviour tree's prefab.</summary>
    public virtual void UpdateCharacterFSM()
    {
        if (mFSMCharacter == null && _BehaviorsRoot != null)
        {
            mFSMCharacter = _BehaviorsRoot.GetBelow<AIBehavior_FSM>();
            if (mFSMCharacter != null)
            {
                UpdateStateMap();
            }
        }
    }

    /// <summary>Called when the states were found; applies the state requested before.</summary>
    public virtual void UpdateStateMap() => SetState(mState);

    public virtual void DoAction(string action, params object[] values)
    {
    }

    public virtual Transform GetTransformOnFlying() => transform;

    public virtual bool CanFly() => _CanFly && IAvatarMotion.Of(AvAvatar.pObject) is var leader && !IsNullOrDestroyed(leader) && leader.IsFlyingOrGliding();

    public virtual bool IsFlying() => false;

    /// <summary>Returns the clip for an action, or an empty string if there is none.</summary>
    public virtual string GetAnimationName(string action) => _AnimationDataList.Find(entry => entry._Action == action)?._Name ?? "";

    public virtual Transform? GetAvatar() => AvAvatar.pObject == null ? null : AvAvatar.pObject.Transform;

    /// <summary>Returns the point beside the avatar where the creature follows it, or null.</summary>
    public virtual Transform? GetAvatarTarget() => null;

    public virtual Camera? GetCamera() => Camera.Main;

    public virtual void TeleportTo(Vector3 position, Quaternion rotation, bool spawnTeleportEffect) => transform.Position = position;

    public virtual void FallToGround()
    {
        Vector3 position = transform.Position;
        float ground = Utilities.GetGroundHeight(position + (Vector3.UnitY * _GroundCheckStartHeight), _GroundCheckDist);
        position.Y = float.IsFinite(ground) ? ground : position.Y - _GroundCheckDist;
        transform.Position = position;
    }

    /// <summary>Plays a clip with the behaviour tree's node "PlayCustomAnim", if there is one. The wrap mode applies from the tree's next run.</summary>
    public void PlayCustomAnim(string AnimationName, ClipWrap? inWrapMode, int inNumLoop)
    {
        if (mCustomPlayAnim == null)
        {
            Transform? node = _BehaviorsRoot == null ? null : Utilities.FindChildTransform(_BehaviorsRoot.Owner, CUSTOM_ANIM_NODE);
            mCustomPlayAnim = node == null ? null : node.Get<AIBehavior_PlayAnim>();
        }
        if (mCustomPlayAnim == null)
        {
            return;
        }
        mCustomPlayAnim._AnimName = AnimationName;
        mCustomPlayAnim._NumLoops = inNumLoop;
        mCustomPlayAnim.OnStart(this);
        mCustomPlayAnim.State = AIBehaviorState.INACTIVE;
        mCustomPlayAnim._Mode = inWrapMode;
    }

    public void PlaySound(string SoundName) => PlayAtPosition(_SoundMapper.GetAudioClip(SoundName));

    /// <summary>Plays a random sound of those with the same name.</summary>
    public void PlayRandomSound(string SoundName) => PlayAtPosition(_SoundMapper.GetRandomAudioClip(SoundName));

    protected override void OnFrame()
    {
        Position = transform.Position;
        float now = Runtime.Current.Time.Now;
        DeltaTime = mLastUpdateTime <= 0f ? 0f : Math.Max(0f, now - mLastUpdateTime);
        mLastUpdateTime = now;
        if (_BehaviorsRoot != null)
        {
            _BehaviorsRoot.Think(this);
        }
        UpdateCharacterFSM();
    }

    private void PlayAtPosition(AudioClip? clip)
    {
        if (clip != null)
        {
            AudioSource.PlayAt(clip, transform.Position);
        }
    }

    public class AnimationData
    {
        public string _Action = "";
        public string _Name = "";
    }
}

/// <summary>The sounds of a creature by name.</summary>
public class SoundMapper
{
    public SoundPair[] _Map = [];

    public AudioClip? GetAudioClip(string SoundName) => FindClips(SoundName).FirstOrDefault();

    /// <summary>Returns a random clip of those with the same name.</summary>
    public AudioClip? GetRandomAudioClip(string SoundName) =>
        FindClips(SoundName).ToArray() is { Length: > 0 } clips ? clips[Runtime.Current.Random.Range(0, clips.Length)] : null;

    private IEnumerable<AudioClip?> FindClips(string name) =>
        _Map.Where(pair => pair.Name == name && (pair.PlayOnMobile || !Platform.IsMobile)).Select(static pair => pair.Clip);

    public class SoundPair
    {
        public string Name = "";
        public AudioClip? Clip;
        public bool PlayOnMobile;
    }
}
