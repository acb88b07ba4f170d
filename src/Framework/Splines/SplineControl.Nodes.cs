using System.Linq;

namespace Veltrix.Splines;

// Creates the spline from scene objects.
public partial class SplineControl
{
    /// <summary>Creates the spline from the children of <see cref="SplineObject"/>. The object's distance from the start does not change.</summary>
    public void ResetSpline()
    {
        if (SplineObject == null || SplineObject.ChildCount == 0)
        {
            return;
        }
        Transform[] nodes = [.. SplineObject];
        SortTransformsByName(nodes);
        mSpline = new Spline(nodes.Length, Looping, ConstantSpeed, AlignTangent, hasQ: true);
        Transform? parent = IsLocal ? transform.Parent : null;
        for (int i = 0; i < nodes.Length; i++)
        {
            Vector3 point = parent == null ? nodes[i].Position : parent.InverseTransformPoint(nodes[i].Position);
            Quaternion rotation = parent == null ? nodes[i].Rotation : Quaternion.Inverse(parent.Rotation) * nodes[i].Rotation;
            mSpline.SetControlPoint(i, point, rotation, GetNodeTime(i, nodes.Length));
        }
        mSpline.RecalculateSpline();
        mEndReached = false;
        LinearLength = mSpline.mLinearLength;
    }

    /// <summary>Sorts objects by name; those with the same name keep their order.</summary>
    public static void SortTransformsByName(Transform[] t) =>
        t.OrderBy(static node => node.Name, StringComparer.InvariantCulture).ToArray().CopyTo(t, 0);

    private float GetNodeTime(int node, int count) =>
        node < ControlTime.Length ? ControlTime[node]
        : !Looping ? (float)node / Math.Max(count - 1, 1)
        : node == 0 ? 1f : (float)node / count;
}
