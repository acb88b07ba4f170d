namespace Brindlemoor.Workbench;

/// <summary>A figure that walks, jumps, wades, and pushes loose objects.</summary>
[Requires(typeof(CapsuleMover))]
public class ValleyWalker : Component, IMoverHandler
{
    private const float GRAVITY = 16f;

    /// <summary>Downward speed that keeps the figure on the ground when it walks downhill.</summary>
    private const float GROUND_PULL = 3f;
    private const float TURN_SPEED = 720f;
    private const float FADE_SECONDS = 0.15f;
    private const float HARD_LANDING_SPEED = 4f;

    /// <summary>Speeds at which the walk and run clips play at their normal rate, and the speed from which the figure runs.</summary>
    private const float WALK_CLIP_SPEED = 0.62f;
    private const float RUN_CLIP_SPEED = 2.2f;
    private const float MIN_RUN_SPEED = 1.4f;

    public ClipPlayer _Clips;
    public ParticleEmitter _Dust;

    /// <summary>Drops that splash while the figure wades.</summary>
    public ParticleEmitter _Spray;
    public float _WaterHeight;
    public float _Speed = 3.4f;
    public float _JumpSpeed = 6f;
    public AudioClip? _LandingSound;
    public AudioClip? _PushSound;

    private CapsuleMover mMover;
    private float mVerticalSpeed;
    private bool mIsGrounded;
    private bool mIsJumping;
    private float mLastPushTime;
    private string mCurrentClip = "";

    /// <summary>Direction of movement, to the right and forward, with a length up to 1.</summary>
    public Vector2 pDirection { get; set; }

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
        Vector3 push = new Vector3(-contact.Normal.X, 0f, -contact.Normal.Z) * (_Speed * Math.Max(pDirection.Length(), 0.3f) * 1.5f);
        if (Vector3.Dot(body.Velocity, push) < push.LengthSquared() * 0.5f)
        {
            body.Velocity = push with { Y = Math.Max(body.Velocity.Y, 1f) };
            float now = Runtime.Current.Time.Now;
            if (_PushSound != null && now > mLastPushTime + 0.3f)
            {
                AudioSource.PlayAt(_PushSound, contact.Collider.Transform.Position);
            }
            mLastPushTime = now;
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
        Vector2 movement = pDirection.Length() > 1f ? Vector2.Normalize(pDirection) : pDirection;
        Vector2 speed = movement * (isWading ? _Speed * 0.6f : _Speed);
        mVerticalSpeed = mIsJumping ? _JumpSpeed : mIsGrounded ? -GROUND_PULL : mVerticalSpeed - (GRAVITY * seconds);
        bool wasGrounded = mIsGrounded && !mIsJumping;
        mIsJumping = false;
        Sides sides = mMover.Move(new Vector3(speed.X, mVerticalSpeed, speed.Y) * seconds);
        mIsGrounded = mVerticalSpeed <= 0f && sides.HasFlag(Sides.Below);
        if (mIsGrounded && !wasGrounded && mVerticalSpeed < -HARD_LANDING_SPEED)
        {
            Land();
        }
        else if ((wasGrounded && !mIsGrounded) || (mVerticalSpeed > 0f && sides.HasFlag(Sides.Above)))
        {
            mVerticalSpeed = 0f;
        }
        if (speed.Length() > 0.1f)
        {
            Quaternion targetRotation = Rotations.FromDirection(new Vector3(speed.X, 0f, speed.Y), Vector3.UnitY);
            Transform.Rotation = Rotations.RotateTowards(Transform.Rotation, targetRotation, TURN_SPEED * seconds);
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
        string clip = !mIsGrounded ? (mVerticalSpeed > -1f ? "Jump" : "Fall") : speed > MIN_RUN_SPEED ? "Run" : speed > 0.1f ? "Walk" : "Idle";
        if (mCurrentClip != clip)
        {
            _Clips.CrossFade(clip, FADE_SECONDS);
            mCurrentClip = clip;
        }
        _Clips["Walk"]?.Speed = speed / WALK_CLIP_SPEED;
        _Clips["Run"]?.Speed = speed / RUN_CLIP_SPEED;
    }
}

/// <summary>
/// A fox that goes where it is called and wears what it is given. While it moves, it sets the sliders of its clips; at rest the
/// player can set them.
/// </summary>
[Requires(typeof(NavAgent))]
public class ValleyFox : Component
{
    private const float WALKING_SPEED = 0.8f;
    private const float RUNNING_SPEED = 3f;
    private const float RUN_DISTANCE = 1.2f;

    /// <summary>Speeds at which the walk and run clips play at their normal rate.</summary>
    private const float WALK_CLIP_SPEED = 0.42f;
    private const float RUN_CLIP_SPEED = 1.8f;
    private const float FADE_SECONDS = 0.25f;

    public ClipPlayer _Clips;
    public Transform _Head;
    public SkinRenderer _Body;

    /// <summary>Takes the fox's pictures.</summary>
    public Camera _Camera;

    /// <summary>Marks the fox's destination.</summary>
    public SceneObject _Mark;
    public int _PictureWidth = 340;
    public int _PictureHeight = 380;

    private readonly List<ClipSlider> mSliders = [];
    private NavAgent mAgent;
    private bool mIsMoving;

    /// <summary>Whether the fox has just stopped and its clips are still fading out.</summary>
    private bool mIsSettling;

    /// <summary>Connects each slider to the weight of its clip.</summary>
    public void ConnectSliders(List<ClipSlider> sliders)
    {
        mSliders.AddRange(sliders);
        foreach (ClipSlider slider in mSliders)
        {
            // The clips play on a layer above the breathing, which never stops, each with the weight of its slider.
            if (_Clips[slider._Clip] is { } clip)
            {
                clip.Layer = 1;
                clip.Weight = slider._Bar.Value;
                clip.Enabled = true;
            }
        }
    }

    public void GoTo(Vector3 position)
    {
        if (NavGround.TryFindNearest(position, 4f, mAgent.Areas, out Vector3 nearest))
        {
            mAgent.Destination = nearest;
            mIsMoving = mAgent.HasPath;
            _Mark.Transform.Position = nearest;
            _Mark.IsActive = mIsMoving;
        }
    }

    public void SetCoat(FoxCoat coat)
    {
        Material fur = _Body.OwnMaterial(0);
        fur.GetOrAddValue("_PrimaryColor").Color = coat._Fur;
        fur.GetOrAddValue("_SecondaryColor").Color = coat._Chest;
        fur.GetOrAddValue("_TertiaryColor").Color = coat._Paws;
    }

    public Texture TakePicture()
    {
        if (_Camera.Target == null)
        {
            _Camera.Target = new Texture(_PictureWidth, _PictureHeight) { IsRenderTarget = true };
        }
        _Camera.DrawNow();
        return _Camera.Target!;
    }

    protected override void OnCreated() => mAgent = Get<NavAgent>()!;

    protected override void OnDestroyed() => Destroy(_Camera.Target);

    protected override void OnFrame()
    {
        if (mIsMoving || mIsSettling)
        {
            float remainingDistance = mAgent.RemainingDistance;
            if (Runtime.Current.DebugLines is { IsShown: true } lines)
            {
                lines.AddLine(Transform.Position + Vector3.UnitY, _Mark.Transform.Position, Color.Cyan);
                lines.AddLabel(Transform.Position + (Vector3.UnitY * 1.3f), $"{remainingDistance:0.0} m", Color.Cyan);
            }
            mAgent.Speed = remainingDistance > RUN_DISTANCE ? RUNNING_SPEED : WALKING_SPEED;
            mIsMoving = remainingDistance > mAgent.StoppingDistance + 0.05f;
            _Clips["Walk"]?.Speed = mIsMoving ? WALKING_SPEED / WALK_CLIP_SPEED : 1f;
            _Clips["Run"]?.Speed = mIsMoving ? RUNNING_SPEED / RUN_CLIP_SPEED : 1f;
            _Mark.IsActive = mIsMoving;
            string activeClip = !mIsMoving ? "" : remainingDistance > RUN_DISTANCE ? "Run" : "Walk";
            mIsSettling = mIsMoving;
            foreach (ClipSlider slider in mSliders)
            {
                float maxChange = Runtime.Current.Time.Delta / FADE_SECONDS;
                float movement = (slider._Clip == activeClip ? 1f : 0f) - slider._Bar.Value;
                slider._Bar.Value += Math.Clamp(movement, -maxChange, maxChange);
                mIsSettling |= slider._Bar.Value > 0f;
            }
        }
        foreach (ClipSlider slider in mSliders)
        {
            _Clips[slider._Clip]?.Weight = slider._Bar.Value;
        }
    }
}

/// <summary>Rotates the model of a ball as far as the ball has moved.</summary>
public class RollingBall : Component
{
    public Transform _Model;
    public float _Radius = 0.4f;

    private Vector3 mLastPosition;

    protected override void OnStarted() => mLastPosition = Transform.Position;

    protected override void OnLateFrame()
    {
        Vector3 movement = Transform.Position - mLastPosition;
        mLastPosition = Transform.Position;
        var axis = new Vector3(movement.Z, 0f, -movement.X);
        float length = axis.Length();
        if (length > 1e-5f)
        {
            _Model.Rotation = Quaternion.Normalize(Quaternion.CreateFromAxisAngle(axis / length, length / _Radius) * _Model.Rotation);
        }
    }
}

/// <summary>Follows a figure with the camera.</summary>
public class ValleyView : Component
{
    public Transform _Figure;
    public Vector3 _Away;

    /// <summary>Lower limit of the positions that the camera follows; <see cref="_Highest"/> is the upper limit.</summary>
    public Vector3 _Lowest;
    public Vector3 _Highest;

    protected override void OnStarted() => Transform.Position = pTargetPosition;

    protected override void OnLateFrame()
    {
        float blend = 1f - MathF.Exp(-5f * Runtime.Current.Time.Delta);
        Transform.Position = Vector3.Lerp(Transform.Position, pTargetPosition, blend);
    }

    private Vector3 pTargetPosition => Vector3.Clamp(_Figure.Position, _Lowest, _Highest) + _Away;
}
