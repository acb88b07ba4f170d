using System.Linq;

namespace Veltrix.Splines;

// The spline that is made of scene objects.
public partial class SplineControl
{
    /// <summary>Makes the spline of the children of <see cref="SplineObject"/>; the object stays where it is on it.</summary>
    public void ResetSpline()
    {
        if (SplineObject == null || SplineObject.ChildCount == 0)
        {
            return;
        }
        Transform[] nodes = [.. SplineObject];
        SortTransformsByName(nodes);
        mSpline = new Spline(nodes.Length, Looping, ConstantSpeed, AlignTangent, hasQ: true);
        Transform? space = IsLocal ? transform.Parent : null;
        for (int i = 0; i < nodes.Length; i++)
        {
            Vector3 point = space == null ? nodes[i].Position : space.InverseTransformPoint(nodes[i].Position);
            Quaternion turn = space == null ? nodes[i].Rotation : Quaternion.Inverse(space.Rotation) * nodes[i].Rotation;
            mSpline.SetControlPoint(i, point, turn, TimeOf(i, nodes.Length));
        }
        mSpline.RecalculateSpline();
        mEndReached = false;
        LinearLength = mSpline.mLinearLength;
    }

    /// <summary>Those of the same name keep their order.</summary>
    public static void SortTransformsByName(Transform[] t) =>
        t.OrderBy(static node => node.Name, StringComparer.InvariantCulture).ToArray().CopyTo(t, 0);

    private float TimeOf(int node, int count) =>
        node < ControlTime.Length ? ControlTime[node]
        : !Looping ? (float)node / Math.Max(count - 1, 1)
        : node == 0 ? 1f : (float)node / count;
}
