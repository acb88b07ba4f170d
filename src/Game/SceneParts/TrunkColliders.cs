namespace Brindlemoor.SceneParts;

/// <summary>Adds colliders to the tree trunks of a landscape.</summary>
public class TrunkColliders : Component
{
    /// <summary>The prefixes by which the names of trees are recognised.</summary>
    public List<string> _TreePrefixes = ["Tree", "Fir"];

    public float _Radius = 0.2f;
    public float _Height = 2.2f;

    /// <summary>How deep a trunk's collider reaches into the ground, so that there is no gap on a slope.</summary>
    private const float ROOT_DEPTH = 0.2f;

    protected override void OnCreated()
    {
        foreach (Transform part in Transform)
        {
            if (_TreePrefixes.Exists(tree => part.Name.StartsWith(tree, StringComparison.Ordinal)))
            {
                CapsuleCollider trunk = part.Owner.Add<CapsuleCollider>();
                (trunk.Center, trunk.Radius, trunk.Height) = (new Vector3(0f, (_Height / 2f) - ROOT_DEPTH, 0f), _Radius, _Height);
            }
        }
    }
}
