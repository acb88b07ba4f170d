using System.Linq;

namespace Veltrix.Pet;

/// <summary>A creature with a mind: it has the root think in every frame.</summary>
public partial class AIActor : VlxBehaviour
{
    private const string CUSTOM_NODE = "PlayCustomAnim";

    public AIBehavior? _BehaviorsRoot;
    public ClipPlayer? _Animation;
    public bool _CanFly;
    public float _Speed = 5f;
    public float _StoppingDistance = 2f;
    public Character? _Character;
    public SoundMapper _SoundMapper = new();

    // From how far above it the ground is looked for, and how far down.
    public float _GroundCheckStartHeight = 2f;
    public float _GroundCheckDist = 20f;

    /// <summary>What it plays for an action.</summary>
    public List<AnimationData> _AnimationDataList = [];

    /// <summary>Filled by whoever hears a call of a mind.</summary>
    [RunTime]
    public AIBehaviorState BehaviorFunctionCallResult = AIBehaviorState.FAILED;

    /// <summary>The seconds since it thought last.</summary>
    [RunTime]
    public float DeltaTime;

    /// <summary>Where it stood when it began to think.</summary>
    [RunTime]
    public Vector3 Position;

    /// <summary>The state that was asked for; -1 for none.</summary>
    protected int mState = -1;

    /// <summary>The part of the mind that has the states.</summary>
    protected AIBehavior_FSM? mFSMCharacter;

    /// <summary>Who has the creature in hand.</summary>
    protected AIActor? mController;

    private float mLastUpdateTime = -1f;
    private AIBehavior_PlayAnim? mCustomPlayAnim;

    public AIActor? pController => mController;

    public bool pHasController => mController != null;

    /// <summary>The node that plays what others want; see <see cref="PlayCustomAnim"/>.</summary>
    public AIBehavior_PlayAnim? pCustomPlayAnim => mCustomPlayAnim;

    /// <summary>Brings the mind into one of its states; any other number lets it rest.</summary>
    public virtual void SetState(int newState)
    {
        mState = newState;
        UpdateCharacterFSM();
        if (mFSMCharacter != null)
        {
            // Others may have put it elsewhere since it thought last.
            Position = transform.Position;
            mFSMCharacter.MoveToState(newState, this, bAllowGoBack: false);
        }
    }

    /// <summary>Looks for the states, which come with the mind's template.</summary>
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

    /// <summary>The states were found: what was asked for before happens now.</summary>
    public virtual void UpdateStateMap() => SetState(mState);

    public virtual void DoAction(string action, params object[] values)
    {
    }

    public virtual Transform GetTransformOnFlying() => transform;

    public virtual bool CanFly() => _CanFly && IAvatarMotion.Of(AvAvatar.pObject) is var leader && !IsGone(leader) && leader.IsFlyingOrGliding();

    public virtual bool IsFlying() => false;

    /// <summary>Empty for an action without a motion.</summary>
    public virtual string GetAnimationName(string action) => _AnimationDataList.Find(entry => entry._Action == action)?._Name ?? "";

    public virtual Transform? GetAvatar() => AvAvatar.pObject == null ? null : AvAvatar.pObject.Transform;

    /// <summary>Its place beside the figure that it follows.</summary>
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

    /// <summary>Has the mind's node "PlayCustomAnim" play a clip as soon as it thinks.</summary>
    public void PlayCustomAnim(string AnimationName, ClipWrap? inWrapMode, int inNumLoop)
    {
        if (mCustomPlayAnim == null)
        {
            Transform? node = _BehaviorsRoot == null ? null : Utilities.FindChildTransform(_BehaviorsRoot.Owner, CUSTOM_NODE);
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

    public void PlaySound(string SoundName) => PlayHere(_SoundMapper.GetAudioClip(SoundName));

    /// <summary>Plays one of the sounds of a name.</summary>
    public void PlayRandomSound(string SoundName) => PlayHere(_SoundMapper.GetRandomAudioClip(SoundName));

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

    private void PlayHere(AudioClip? clip)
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

/// <summary>The sounds of a creature.</summary>
public class SoundMapper
{
    public SoundPair[] _Map = [];

    public AudioClip? GetAudioClip(string SoundName) => Find(SoundName).FirstOrDefault();

    /// <summary>One of the sounds of a name.</summary>
    public AudioClip? GetRandomAudioClip(string SoundName) => Find(SoundName).ToArray() is { Length: > 0 } clips ? clips[Runtime.Current.Random.Range(0, clips.Length)] : null;

    private IEnumerable<AudioClip?> Find(string name) => _Map.Where(pair => pair.Name == name && (pair.PlayOnMobile || !Platform.IsMobile)).Select(static pair => pair.Clip);

    public class SoundPair
    {
        public string Name = "";
        public AudioClip? Clip;
        public bool PlayOnMobile;
    }
}
