namespace Brindlemoor.SceneParts;

/// <summary>Moves its object at a constant speed along its own axes.</summary>
public class Move : VlxBehaviour
{
    public Vector3 _Direction;
    public float _Speed = 1f;

    protected override void OnFrame() => Transform.Translate(_Direction * (_Speed * Runtime.Current.Time.Delta));
}
