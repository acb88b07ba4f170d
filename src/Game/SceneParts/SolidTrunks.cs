namespace Brindlemoor.SceneParts;

/// <summary>Stands on a landscape and makes the trunks of its trees solid.</summary>
public class SolidTrunks : Component
{
    /// <summary>How the names of the trees begin.</summary>
    public List<string> _Trees = ["Tree", "Fir"];

    public float _Radius = 0.2f;
    public float _Height = 2.2f;

    /// <summary>How deep a trunk reaches into the ground, for a slope would show its foot.</summary>
    private const float ROOT = 0.2f;

    protected override void OnCreated()
    {
        foreach (Transform part in Transform)
        {
            if (_Trees.Exists(tree => part.Name.StartsWith(tree, StringComparison.Ordinal)))
            {
                CapsuleCollider trunk = part.Owner.Add<CapsuleCollider>();
                (trunk.Center, trunk.Radius, trunk.Height) = (new Vector3(0f, (_Height / 2f) - ROOT, 0f), _Radius, _Height);
            }
        }
    }
}
