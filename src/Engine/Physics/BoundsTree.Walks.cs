using System.Runtime.CompilerServices;

namespace Engine;

internal sealed partial class BoundsTree
{
    /// <summary>
    /// Enumerates the indices (in <see cref="Order"/>) of all boxes that a ray may hit, roughly from near to far. A margin makes the
    /// ray thick.
    /// </summary>
    public RayWalk WalkAlong(Vector3 origin, Vector3 direction, float margin = 0f) => WalkAlong(new ThickRay(origin, direction, margin));

    public RayWalk WalkAlong(ThickRay ray) => new(this, ray);

    /// <summary>Enumerates the indices (in <see cref="Order"/>) of all boxes that may overlap an area.</summary>
    public AreaWalk WalkWithin(in Bounds area) => new(this, area);

    /// <summary>A ray with a thickness, which computes the distance to a box in multiples of its direction's length.</summary>
    internal readonly struct ThickRay
    {
        private readonly Vector3 upperOrigin;
        private readonly Vector3 lowerOrigin;
        private readonly Vector3 inverse;

        public ThickRay(Vector3 origin, Vector3 direction, float margin)
        {
            upperOrigin = origin + new Vector3(margin);
            lowerOrigin = origin - new Vector3(margin);
            inverse = new Vector3(Invert(direction.X), Invert(direction.Y), Invert(direction.Z));

            // Never infinite: for a ray along the side of a box the result would be NaN.
            static float Invert(float part) => MathF.Abs(part) < 1e-20f ? 1e20f : 1f / part;
        }

        /// <summary>Returns the distance at which the ray enters the box; infinite if it misses.</summary>
        public float DistanceTo(Vector3 min, Vector3 max)
        {
            Vector3 a = (min - upperOrigin) * inverse;
            Vector3 b = (max - lowerOrigin) * inverse;
            Vector3 near = Vector3.Min(a, b);
            Vector3 far = Vector3.Max(a, b);
            float enter = MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0f));
            float leave = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
            return enter <= leave ? enter : float.PositiveInfinity;
        }
    }

    /// <summary>A stack that is deep enough for every tree: 32 levels are split by position, all further ones into halves.</summary>
    [InlineArray(64)]
    private struct NodeStack
    {
        private (int Node, float Distance) first;
    }

    internal ref struct RayWalk
    {
        private readonly ThickRay ray;
        private readonly Node[] nodes;
        private NodeStack stack;
        private int depth;
        private int next;
        private int remaining;

        internal RayWalk(BoundsTree tree, ThickRay ray)
        {
            this.ray = ray;
            nodes = tree.nodes;
            if (tree.Count > 0)
            {
                stack[depth++] = (0, ray.DistanceTo(nodes[0].Min, nodes[0].Max));
            }
        }

        /// <summary>Finds the next index within a distance, which may shrink from call to call.</summary>
        public bool TryGetNext(float farthest, out int index)
        {
            while (remaining == 0)
            {
                if (depth == 0)
                {
                    index = -1;
                    return false;
                }
                (int number, float distance) = stack[--depth];
                if (distance > farthest || float.IsPositiveInfinity(distance))
                {
                    continue;
                }
                ref readonly Node node = ref nodes[number];
                if (node.Count > 0)
                {
                    next = node.First;
                    remaining = node.Count;
                    break;
                }
                int child = node.First;
                float toFirst = ray.DistanceTo(nodes[child].Min, nodes[child].Max);
                float toSecond = ray.DistanceTo(nodes[child + 1].Min, nodes[child + 1].Max);
                bool isFirstNear = toFirst <= toSecond;
                stack[depth++] = isFirstNear ? (child + 1, toSecond) : (child, toFirst);
                stack[depth++] = isFirstNear ? (child, toFirst) : (child + 1, toSecond);
            }
            remaining--;
            index = next++;
            return true;
        }
    }

    internal ref struct AreaWalk
    {
        private readonly Bounds area;
        private readonly Node[] nodes;
        private NodeStack stack;
        private int depth;
        private int next;
        private int remaining;

        internal AreaWalk(BoundsTree tree, in Bounds area)
        {
            this.area = area;
            nodes = tree.nodes;
            depth = tree.Count > 0 ? 1 : 0;
        }

        public bool TryGetNext(out int index)
        {
            while (remaining == 0)
            {
                if (depth == 0)
                {
                    index = -1;
                    return false;
                }
                ref readonly Node node = ref nodes[stack[--depth].Node];
                if (!area.Overlaps(new Bounds(node.Min, node.Max)))
                {
                    continue;
                }
                if (node.Count > 0)
                {
                    next = node.First;
                    remaining = node.Count;
                    break;
                }
                stack[depth++] = (node.First + 1, 0f);
                stack[depth++] = (node.First, 0f);
            }
            remaining--;
            index = next++;
            return true;
        }
    }
}
