namespace Brindlemoor.Sanctuary;

/// <summary>A figure with a random look that walks back and forth between two positions and rests at each.</summary>
public class PasserBy : Component
{
    public AvatarGenerator _Generator;

    /// <summary>The skin colours to choose from at random; the two lists below are for hair and eyes.</summary>
    public List<Color> _SkinColors = [];
    public List<Color> _HairColors = [];
    public List<Color> _EyeColors = [];

    public Transform _From;
    public Transform _To;

    /// <summary>Walking speed in metres per second.</summary>
    public float _Speed = 0.7f;

    /// <summary>The longest rest in seconds.</summary>
    public float _MaxRestSeconds = 6f;

    private const float TURN_DEGREES_PER_SECOND = 260f;

    private AvatarData.InstanceInfo? mLook;
    private AvatarController? mFigure;
    private Transform mGoal;
    private float mRestSeconds;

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
        _Generator.SetCustomColors(PickColor(_SkinColors), PickColor(_HairColors), PickColor(_EyeColors), Color.White);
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
            // The figure is hidden until it is dressed.
            mFigure.Owner.IsActive = true;
            mFigure.pSubState = AvatarSubState.NORMAL;
            mFigure.pState = AvatarState.IDLE;
        }
        float seconds = Runtime.Current.Time.Delta;
        mRestSeconds -= seconds;
        Transform figureTransform = mFigure.transform;
        Vector3 toGoal = mGoal.Position - figureTransform.Position;
        bool isWalking = mRestSeconds <= 0f && toGoal.Length() > _Speed * seconds;
        mFigure.pVelocity = isWalking ? Vector3.Normalize(toGoal) * _Speed : Vector3.Zero;
        if (isWalking)
        {
            figureTransform.Position += mFigure.pVelocity * seconds;
            figureTransform.Rotation = Rotations.RotateTowards(
                figureTransform.Rotation, Rotations.FromDirection(toGoal with { Y = 0f }, Vector3.UnitY), TURN_DEGREES_PER_SECOND * seconds);
        }
        else if (mRestSeconds <= 0f)
        {
            mGoal = mGoal == _To ? _From : _To;
            mRestSeconds = Runtime.Current.Random.Range(0.5f, 1f) * _MaxRestSeconds;
        }
    }

    protected override void OnDestroyed() => mLook?.Release();

    private static Color PickColor(List<Color> colors) => colors[Runtime.Current.Random.Range(0, colors.Count)];
}
