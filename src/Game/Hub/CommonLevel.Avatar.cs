namespace Brindlemoor.GameFlow;

public partial class CommonLevel
{
    /// <summary>Number of directions in which the figure can stand beside a marker.</summary>
    private const int DIRECTIONS = 24;

    public AvatarState _AvatarStartState = AvatarState.IDLE;
    public AvatarSubState _AvatarStartSubState = AvatarSubState.NORMAL;

    /// <summary>Where the figure can appear if no start location is set. The last of several markers is a spare that is never chosen.</summary>
    public List<Transform> _AvatarStartMarker = [];

    private static readonly Vector3 HiddenPosition = new(0f, -5000f, 0f);

    protected override void OnStarted()
    {
        base.OnStarted();
        AvAvatar.SetPosition(HiddenPosition);
    }

    protected override IEnumerator OnStartedRoutine()
    {
        yield return Wait.EndOfFrame;
        AvAvatar.SetUIActive(false);
    }

    /// <summary>Places the figure at its start location, or beside a random marker of the scene.</summary>
    protected virtual void SpawnAvatar()
    {
        string location = AvAvatar.pStartLocation;
        if (location == AvAvatar.pSpawnAtSetPosition)
        {
            AvAvatar.pStartLocation = "";
            Place(AvAvatar.pStartPosition, AvAvatar.pStartRotation);
            return;
        }
        RandomSource random = Runtime.Current.Random;
        SceneObject? target = location.Length == 0 ? null : Finder.ByName(location);
        Transform? marker = null;
        if (target != null)
        {
            AvAvatar.pStartLocation = "";
            marker = target.Transform;
        }
        else if (_AvatarStartMarker.Count > 0)
        {
            // Range excludes its upper bound, so this leaves out the spare marker.
            marker = _AvatarStartMarker[random.Range(0, _AvatarStartMarker.Count - 1)];
        }
        float angle = random.Range(0, DIRECTIONS) * MathF.Tau / DIRECTIONS;
        var offset = new Vector3(MathF.Cos(angle), 0f, MathF.Sin(angle));
        Place((marker == null ? Vector3.Zero : marker.Position) + offset, marker == null ? null : marker.Rotation);
    }

    private static void Place(Vector3 position, Quaternion? rotation)
    {
        if (AvAvatar.pObject != null && rotation is { } newRotation)
        {
            AvAvatar.pObject.Transform.Rotation = newRotation;
        }
        AvAvatar.SetPosition(position);
    }

    private void ShowAvatar()
    {
        AvAvatar.SetActive(true);
        AvAvatar.pState = _AvatarStartState;
        AvAvatar.pSubState = _AvatarStartSubState;
        SpawnAvatar();
    }
}
