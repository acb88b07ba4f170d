using System.Runtime.CompilerServices;

namespace Engine;

internal sealed partial class BoundsTree
{
    /// <summary>Goes through the places of all boxes that a ray may meet, roughly from near to far. A margin makes the ray thick.</summary>
    public RayWalk Along(Vector3 origin, Vector3 direction, float margin = 0f) => Along(new ThickRay(origin, direction, margin));

    public RayWalk Along(ThickRay ray) => new(this, ray);

    /// <summary>Goes through the places of all boxes that may reach into an area.</summary>
    public AreaWalk Within(in Bounds area) => new(this, area);

    /// <summary>A ray that tells how far away it enters a box; its direction may have any length.</summary>
    internal readonly struct ThickRay
    {
        private readonly Vector3 toMin;
        private readonly Vector3 toMax;
        private readonly Vector3 inverse;

        public ThickRay(Vector3 origin, Vector3 direction, float margin)
        {
            toMin = origin + new Vector3(margin);
            toMax = origin - new Vector3(margin);
            inverse = new Vector3(Invert(direction.X), Invert(direction.Y), Invert(direction.Z));

            // Never infinite: a ray along the side of a box would give a number that is none.
            static float Invert(float part) => MathF.Abs(part) < 1e-20f ? 1e20f : 1f / part;
        }

        /// <summary>Infinite when the box is not met.</summary>
        public float Enter(Vector3 min, Vector3 max)
        {
            Vector3 a = (min - toMin) * inverse;
            Vector3 b = (max - toMax) * inverse;
            Vector3 near = Vector3.Min(a, b);
            Vector3 far = Vector3.Max(a, b);
            float enter = MathF.Max(MathF.Max(near.X, near.Y), MathF.Max(near.Z, 0f));
            float leave = MathF.Min(far.X, MathF.Min(far.Y, far.Z));
            return enter <= leave ? enter : float.PositiveInfinity;
        }
    }

    /// <summary>Deep enough for every tree: by place it goes down 32 times, and then by halves.</summary>
    [InlineArray(64)]
    private struct Waiting
    {
        private (int Node, float Distance) first;
    }

    internal ref struct RayWalk
    {
        private readonly ThickRay ray;
        private readonly Node[] nodes;
        private Waiting waiting;
        private int depth;
        private int next;
        private int left;

        internal RayWalk(BoundsTree tree, ThickRay ray)
        {
            this.ray = ray;
            nodes = tree.nodes;
            if (tree.Count > 0)
            {
                waiting[depth++] = (0, ray.Enter(nodes[0].Min, nodes[0].Max));
            }
        }

        /// <summary>The next place within a distance, which may shrink from call to call.</summary>
        public bool Next(float farthest, out int place)
        {
            while (left == 0)
            {
                if (depth == 0)
                {
                    place = -1;
                    return false;
                }
                (int number, float distance) = waiting[--depth];
                if (distance > farthest || float.IsPositiveInfinity(distance))
                {
                    continue;
                }
                ref readonly Node node = ref nodes[number];
                if (node.Count > 0)
                {
                    next = node.First;
                    left = node.Count;
                    break;
                }
                int child = node.First;
                float toFirst = ray.Enter(nodes[child].Min, nodes[child].Max);
                float toSecond = ray.Enter(nodes[child + 1].Min, nodes[child + 1].Max);
                bool isFirstNear = toFirst <= toSecond;
                waiting[depth++] = isFirstNear ? (child + 1, toSecond) : (child, toFirst);
                waiting[depth++] = isFirstNear ? (child, toFirst) : (child + 1, toSecond);
            }
            left--;
            place = next++;
            return true;
        }
    }

    internal ref struct AreaWalk
    {
        private readonly Bounds area;
        private readonly Node[] nodes;
        private Waiting waiting;
        private int depth;
        private int next;
        private int left;

        internal AreaWalk(BoundsTree tree, in Bounds area)
        {
            this.area = area;
            nodes = tree.nodes;
            depth = tree.Count > 0 ? 1 : 0;
        }

        public bool Next(out int place)
        {
            while (left == 0)
            {
                if (depth == 0)
                {
                    place = -1;
                    return false;
                }
                ref readonly Node node = ref nodes[waiting[--depth].Node];
                if (!area.Overlaps(new Bounds(node.Min, node.Max)))
                {
                    continue;
                }
                if (node.Count > 0)
                {
                    next = node.First;
                    left = node.Count;
                    break;
                }
                waiting[depth++] = (node.First + 1, 0f);
                waiting[depth++] = (node.First, 0f);
            }
            left--;
            place = next++;
            return true;
        }
    }
}
