namespace Brindlemoor.Sanctuary;

/// <summary>Somebody made by lot, who strolls to and fro between two places and rests at each of them.</summary>
public class PasserBy : Component
{
    public AvatarGenerator _Generator;

    /// <summary>Out of these the lot chooses.</summary>
    public List<Color> _SkinColors = [];
    public List<Color> _HairColors = [];
    public List<Color> _EyeColors = [];

    public Transform _From;
    public Transform _To;

    /// <summary>In metres a second.</summary>
    public float _Speed = 0.7f;

    /// <summary>The longest rest, in seconds.</summary>
    public float _Rest = 6f;

    private const float TURN_SPEED = 260f;

    private AvatarData.InstanceInfo? mLook;
    private AvatarController? mFigure;
    private Transform mGoal;
    private float mRest;

    protected override void OnStarted()
    {
        mGoal = _To;
        SceneObject? figure = AvAvatar.MakeFigure("Passer-by", Transform);
        if (figure == null)
        {
            return;
        }
        figure.Transform.Position = _From.Position;
        mFigure = figure.Get<AvatarController>()!;
        mFigure._ControlMode = AvatarControlMode.NONE;
        _Generator.SetCustomColors(Draw(_SkinColors), Draw(_HairColors), Draw(_EyeColors), Color.White);
        mLook = _Generator.GenerateRandomAvatar(figure, Gender.Unknown, useCustomColors: true);
    }

    protected override void OnFrame()
    {
        if (mFigure == null || mLook is not { pIsReady: true })
        {
            return;
        }
        if (!mFigure.Owner.IsActive)
        {
            // Nobody sees how somebody is dressed.
            mFigure.Owner.IsActive = true;
            mFigure.pSubState = AvatarSubState.NORMAL;
            mFigure.pState = AvatarState.IDLE;
        }
        float seconds = Runtime.Current.Time.Delta;
        mRest -= seconds;
        Transform place = mFigure.transform;
        Vector3 way = mGoal.Position - place.Position;
        bool isWalking = mRest <= 0f && way.Length() > _Speed * seconds;
        mFigure.pVelocity = isWalking ? Vector3.Normalize(way) * _Speed : Vector3.Zero;
        if (isWalking)
        {
            place.Position += mFigure.pVelocity * seconds;
            place.Rotation = Rotations.Towards(place.Rotation, Rotations.Looking(way with { Y = 0f }, Vector3.UnitY), TURN_SPEED * seconds);
        }
        else if (mRest <= 0f)
        {
            mGoal = mGoal == _To ? _From : _To;
            mRest = Runtime.Current.Random.Range(0.5f, 1f) * _Rest;
        }
    }

    protected override void OnDestroyed() => mLook?.Release();

    private static Color Draw(List<Color> colors) => colors[Runtime.Current.Random.Range(0, colors.Count)];
}
