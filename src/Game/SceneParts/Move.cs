namespace Brindlemoor.SceneParts;

/// <summary>Lets its object drift along its own axes.</summary>
public class Move : VlxBehaviour
{
    public Vector3 _Direction;
    public float _Speed = 1f;

    protected override void OnFrame() => Transform.Translate(_Direction * (_Speed * Runtime.Current.Time.Delta));
}
