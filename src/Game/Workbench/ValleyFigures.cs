namespace Brindlemoor.Workbench;

/// <summary>Walks, jumps, wades, and pushes whatever is loose.</summary>
[Requires(typeof(CapsuleMover))]
public class ValleyWalker : Component, IMoverHandler
{
    private const float GRAVITY = 16f;

    /// <summary>Keeps the feet on the ground on the way downhill.</summary>
    private const float GROUND_PULL = 3f;
    private const float TURN_SPEED = 720f;
    private const float FADE = 0.15f;
    private const float HARD_LANDING = 4f;

    /// <summary>How fast the clips step, and from where on it runs.</summary>
    private const float WALK_STEPS = 0.62f;
    private const float RUN_STEPS = 2.2f;
    private const float RUNS_FROM = 1.4f;

    public ClipPlayer _Clips;
    public ParticleEmitter _Dust;

    /// <summary>Drops that fly while somebody wades.</summary>
    public ParticleEmitter _Spray;
    public float _WaterHeight;
    public float _Speed = 3.4f;
    public float _JumpSpeed = 6f;
    public AudioClip? _LandingSound;
    public AudioClip? _PushSound;

    private CapsuleMover mMover;
    private float mRise;
    private bool mIsGrounded;
    private bool mIsJumping;
    private float mPushedAt;
    private string mShown = "";

    /// <summary>Where to: right and forward, up to 1.</summary>
    public Vector2 pWay { get; set; }

    public void Jump()
    {
        if (mIsGrounded)
        {
            mIsJumping = true;
        }
    }

    void IMoverHandler.OnMoverContact(in MoverContact contact)
    {
        Body? body = contact.Body;
        if (body == null || contact.Normal.Y > 0.7f)
        {
            return;
        }
        Vector3 push = new Vector3(-contact.Normal.X, 0f, -contact.Normal.Z) * (_Speed * Math.Max(pWay.Length(), 0.3f) * 1.5f);
        if (Vector3.Dot(body.Velocity, push) < push.LengthSquared() * 0.5f)
        {
            body.Velocity = push with { Y = Math.Max(body.Velocity.Y, 1f) };
            float now = Runtime.Current.Time.Now;
            if (_PushSound != null && now > mPushedAt + 0.3f)
            {
                AudioSource.PlayAt(_PushSound, contact.Collider.Transform.Position);
            }
            mPushedAt = now;
        }
    }

    protected override void OnCreated() => mMover = Get<CapsuleMover>()!;

    protected override void OnFrame()
    {
        float seconds = Runtime.Current.Time.Delta;
        if (seconds <= 0f)
        {
            return;
        }
        bool isWading = Transform.Position.Y < _WaterHeight - 0.1f;
        Vector2 way = pWay.Length() > 1f ? Vector2.Normalize(pWay) : pWay;
        Vector2 speed = way * (isWading ? _Speed * 0.6f : _Speed);
        mRise = mIsJumping ? _JumpSpeed : mIsGrounded ? -GROUND_PULL : mRise - (GRAVITY * seconds);
        bool wasGrounded = mIsGrounded && !mIsJumping;
        mIsJumping = false;
        Sides sides = mMover.Move(new Vector3(speed.X, mRise, speed.Y) * seconds);
        mIsGrounded = mRise <= 0f && sides.HasFlag(Sides.Below);
        if (mIsGrounded && !wasGrounded && mRise < -HARD_LANDING)
        {
            Land();
        }
        else if ((wasGrounded && !mIsGrounded) || (mRise > 0f && sides.HasFlag(Sides.Above)))
        {
            mRise = 0f;
        }
        if (speed.Length() > 0.1f)
        {
            Quaternion wanted = Rotations.Looking(new Vector3(speed.X, 0f, speed.Y), Vector3.UnitY);
            Transform.Rotation = Rotations.Towards(Transform.Rotation, wanted, TURN_SPEED * seconds);
        }
        Show(speed.Length());
        bool splashes = isWading && speed.Length() > 0.5f;
        if (splashes && !_Spray.IsPlaying)
        {
            _Spray.Play();
        }
        else if (!splashes)
        {
            _Spray.Stop();
        }
    }

    private void Land()
    {
        _Dust.Play();
        if (_LandingSound != null)
        {
            AudioSource.PlayAt(_LandingSound, Transform.Position);
        }
    }

    private void Show(float speed)
    {
        string clip = !mIsGrounded ? (mRise > -1f ? "Jump" : "Fall") : speed > RUNS_FROM ? "Run" : speed > 0.1f ? "Walk" : "Idle";
        if (mShown != clip)
        {
            _Clips.CrossFade(clip, FADE);
            mShown = clip;
        }
        _Clips["Walk"]?.Speed = speed / WALK_STEPS;
        _Clips["Run"]?.Speed = speed / RUN_STEPS;
    }
}

/// <summary>Goes where it is called, and wears what it is given. Its own steps move the sliders of its clips; at rest the player moves them.</summary>
[Requires(typeof(NavAgent))]
public class ValleyFox : Component
{
    private const float WALKING_SPEED = 0.8f;
    private const float RUNNING_SPEED = 3f;
    private const float FAR = 1.2f;

    /// <summary>How fast the clips step.</summary>
    private const float WALK_STEPS = 0.42f;
    private const float RUN_STEPS = 1.8f;
    private const float FADE = 0.25f;

    public ClipPlayer _Clips;
    public Transform _Head;
    public SkinRenderer _Body;

    /// <summary>Takes its pictures.</summary>
    public Camera _Camera;

    /// <summary>Marks where it goes.</summary>
    public SceneObject _Mark;
    public int _PictureWidth = 340;
    public int _PictureHeight = 380;

    private readonly List<ClipSlider> mSliders = [];
    private NavAgent mAgent;
    private bool mIsGoing;

    /// <summary>It has come to rest a moment ago.</summary>
    private bool mIsSettling;

    public void Follow(List<ClipSlider> sliders)
    {
        mSliders.AddRange(sliders);
        foreach (ClipSlider slider in mSliders)
        {
            // Above the breath that goes on all the time, each counts as much as its slider says.
            if (_Clips[slider._Clip] is { } clip)
            {
                clip.Layer = 1;
                clip.Weight = slider._Bar.Value;
                clip.Enabled = true;
            }
        }
    }

    public void GoTo(Vector3 place)
    {
        if (NavGround.Nearest(place, 4f, mAgent.Areas, out Vector3 near))
        {
            mAgent.Destination = near;
            mIsGoing = mAgent.HasPath;
            _Mark.Transform.Position = near;
            _Mark.IsActive = mIsGoing;
        }
    }

    public void PutOn(FoxCoat coat)
    {
        Material fur = _Body.OwnMaterial(0);
        fur.Value("_PrimaryColor").Color = coat._Fur;
        fur.Value("_SecondaryColor").Color = coat._Chest;
        fur.Value("_TertiaryColor").Color = coat._Paws;
    }

    public Texture TakePicture()
    {
        if (_Camera.Target == null)
        {
            _Camera.Target = new Texture(_PictureWidth, _PictureHeight) { IsTarget = true };
        }
        _Camera.DrawNow();
        return _Camera.Target!;
    }

    protected override void OnCreated() => mAgent = Get<NavAgent>()!;

    protected override void OnDestroyed() => Destroy(_Camera.Target);

    protected override void OnFrame()
    {
        if (mIsGoing || mIsSettling)
        {
            float left = mAgent.RemainingDistance;
            if (Runtime.Current.DebugLines is { IsShown: true } lines)
            {
                lines.AddLine(Transform.Position + Vector3.UnitY, _Mark.Transform.Position, Color.Cyan);
                lines.AddLabel(Transform.Position + (Vector3.UnitY * 1.3f), $"{left:0.0} m", Color.Cyan);
            }
            mAgent.Speed = left > FAR ? RUNNING_SPEED : WALKING_SPEED;
            mIsGoing = left > mAgent.StoppingDistance + 0.05f;
            _Clips["Walk"]?.Speed = mIsGoing ? WALKING_SPEED / WALK_STEPS : 1f;
            _Clips["Run"]?.Speed = mIsGoing ? RUNNING_SPEED / RUN_STEPS : 1f;
            _Mark.IsActive = mIsGoing;
            string steps = !mIsGoing ? "" : left > FAR ? "Run" : "Walk";
            mIsSettling = mIsGoing;
            foreach (ClipSlider slider in mSliders)
            {
                float most = Runtime.Current.Time.Delta / FADE;
                float way = (slider._Clip == steps ? 1f : 0f) - slider._Bar.Value;
                slider._Bar.Value += Math.Clamp(way, -most, most);
                mIsSettling |= slider._Bar.Value > 0f;
            }
        }
        foreach (ClipSlider slider in mSliders)
        {
            _Clips[slider._Clip]?.Weight = slider._Bar.Value;
        }
    }
}

/// <summary>Rolls what is seen of a ball as far as the ball has moved.</summary>
public class RollingBall : Component
{
    public Transform _Model;
    public float _Radius = 0.4f;

    private Vector3 mPlace;

    protected override void OnStarted() => mPlace = Transform.Position;

    protected override void OnLateFrame()
    {
        Vector3 way = Transform.Position - mPlace;
        mPlace = Transform.Position;
        var axis = new Vector3(way.Z, 0f, -way.X);
        float length = axis.Length();
        if (length > 1e-5f)
        {
            _Model.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(axis / length, length / _Radius) * _Model.Rotation);
        }
    }
}

/// <summary>Keeps somebody in the picture.</summary>
public class ValleyView : Component
{
    public Transform _Figure;
    public Vector3 _Away;

    /// <summary>Where it stops to go along.</summary>
    public Vector3 _Lowest;
    public Vector3 _Highest;

    protected override void OnStarted() => Transform.Position = Wanted;

    protected override void OnLateFrame()
    {
        float share = 1f - MathF.Exp(-5f * Runtime.Current.Time.Delta);
        Transform.Position = Vector3.Lerp(Transform.Position, Wanted, share);
    }

    private Vector3 Wanted => Vector3.Clamp(_Figure.Position, _Lowest, _Highest) + _Away;
}
