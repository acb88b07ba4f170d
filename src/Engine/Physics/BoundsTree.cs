namespace Engine;

/// <summary>
/// Finds, among many boxes that don't move, those that a ray or another box may hit. The boxes are sorted so that neighbours are next
/// to each other; <see cref="Order"/> has their original indices.
/// </summary>
internal sealed partial class BoundsTree
{
    private const int MaxBoxesInLeaf = 4;

    /// <summary>Down to this depth, boxes are split by position. Below it, where many may be at the same point, they are split into equal halves.</summary>
    private const int MaxPositionSplitDepth = 32;

    private Node[] nodes = new Node[1];
    private int nodeCount;
    private int[] order = [];

    /// <summary>
    /// A leaf has Count boxes, from index First in <see cref="Order"/>. A node with a Count of 0 has two child nodes, the first at
    /// index First of the nodes.
    /// </summary>
    private struct Node
    {
        public Vector3 Min;
        public int First;
        public Vector3 Max;
        public int Count;
    }

    public int Count { get; private set; }

    /// <summary>The original index of each box, in sorted order.</summary>
    public ReadOnlySpan<int> Order => order.AsSpan(0, Count);

    public void Build(ReadOnlySpan<Bounds> boxes)
    {
        Count = boxes.Length;
        if (order.Length < Count)
        {
            order = new int[Count];
            nodes = new Node[2 * Count];
        }
        for (int i = 0; i < Count; i++)
        {
            order[i] = i;
        }
        nodeCount = 1;
        BuildNode(0, 0, Count, 0, boxes);
    }

    private void BuildNode(int node, int first, int count, int depth, ReadOnlySpan<Bounds> boxes)
    {
        Vector3 min = new(float.PositiveInfinity);
        Vector3 max = new(float.NegativeInfinity);
        Vector3 minCenter = min;
        Vector3 maxCenter = max;
        for (int i = first; i < first + count; i++)
        {
            Bounds box = boxes[order[i]];
            Vector3 center = box.Center;
            min = Vector3.Min(min, box.Min);
            max = Vector3.Max(max, box.Max);
            minCenter = Vector3.Min(minCenter, center);
            maxCenter = Vector3.Max(maxCenter, center);
        }
        // Slightly larger, so that rounding never hides what is at the very edge.
        Vector3 margin = (Vector3.Max(Vector3.Abs(min), Vector3.Abs(max)) * 1e-6f) + ((max - min) * 1e-5f) + new Vector3(1e-6f);
        nodes[node] = new Node { Min = min - margin, Max = max + margin, First = first, Count = count };
        if (count <= MaxBoxesInLeaf)
        {
            return;
        }
        Vector3 extent = maxCenter - minCenter;
        int axis = extent.X >= extent.Y && extent.X >= extent.Z ? 0 : extent.Y >= extent.Z ? 1 : 2;
        int split = depth < MaxPositionSplitDepth ? Partition(first, count, axis, (minCenter[axis] + maxCenter[axis]) / 2f, boxes) : first;
        if (split == first || split == first + count)
        {
            split = first + (count / 2);
        }
        int child = nodeCount;
        nodeCount += 2;
        nodes[node].First = child;
        nodes[node].Count = 0;
        BuildNode(child, first, split - first, depth + 1, boxes);
        BuildNode(child + 1, split, first + count - split, depth + 1, boxes);
    }

    /// <summary>Moves the boxes whose centre is before a middle to the front; returns where the others begin.</summary>
    private int Partition(int first, int count, int axis, float middle, ReadOnlySpan<Bounds> boxes)
    {
        int low = first;
        int high = first + count - 1;
        while (low <= high)
        {
            if (boxes[order[low]].Center[axis] < middle)
            {
                low++;
            }
            else
            {
                (order[low], order[high]) = (order[high], order[low]);
                high--;
            }
        }
        return low;
    }
}
