/*
 * Nodes sit in their parent's dictionary under the key of their name, beside plain values, and
 * link back to the parent. AddContainer and AppendContainer set both directions, GetContainer
 * walks down by name, and GetContainerPath walks up through the parent links. When adding,
 * deleting or looking up, a null container means the object itself, and changes are refused while
 * that object is read-only.
 */
using System.Linq;

namespace Veltrix.Content.Util;

// Adds, removes and finds nodes of the tree.
public partial class Data
{
    public Container? AddContainer(Container? parentContainer, string newContainerName)
    {
        if (mReadOnly)
        {
            return Fail<Container?>(Status.ERROR_INVALID_OPERATION, null);
        }
        Container parent = parentContainer ?? this;
        var container = new Container();
        InitContainer(parent, container, newContainerName);
        parent[Key.Get(newContainerName)] = container;
        return container;
    }

    /// <summary>
    /// Nodes and values share one dictionary, so this also removes a plain value stored under that
    /// name.
    /// </summary>
    public Status DeleteContainer(Container? parentContainer, string containerName)
    {
        if (mReadOnly)
        {
            return mLastStatus = Status.ERROR_INVALID_OPERATION;
        }
        bool isFound = (parentContainer ?? this).Remove(Key.Get(containerName));
        return mLastStatus = isFound ? Status.NO_ERROR : Status.ERROR_NOT_FOUND;
    }

    public Data? AppendContainer(Container? parentContainer, Data data)
    {
        if (mReadOnly)
        {
            return Fail<Data?>(Status.ERROR_INVALID_OPERATION, null);
        }
        if (data.pName is not { } name)
        {
            return Fail<Data?>(Status.ERROR_PARAMS, null);
        }
        Container parent = parentContainer ?? this;
        parent[Key.Get(name)] = data;
        data[mParent] = parent;
        return data;
    }

    public IData? CopyContainer(Container? inContainer) => null;

    public Container? GetContainer(string? inPathStr) => GetContainer(null, inPathStr);

    /// <summary>
    /// Follows the path name by name: "A:B" looks up A in the start node, then B in A. A null path
    /// returns the start node. A plain value on the way makes the cast throw.
    /// </summary>
    public Container? GetContainer(Container? inParentContainer, string? inSubPathStr)
    {
        Container container = inParentContainer ?? this;
        foreach (string part in inSubPathStr?.Split(CONTAINER_DELIMITER) ?? [])
        {
            if (!container.TryGetValue(Key.Get(part), out object? found) || IsNullOrDestroyed(found))
            {
                return Fail<Container?>(Status.ERROR_NOT_FOUND, null);
            }
            container = (Container)found;
        }
        return container;
    }

    public string? GetContainerName(Container? inContainer) => ResolveContainer(inContainer).pName;

    public string GetContainerPath(Container? inContainer) =>
        string.Join(CONTAINER_DELIMITER, ConstructPathToRoot(ResolveContainer(inContainer)).Reverse());

    /// <summary>
    /// A null parent leaves an existing parent link as it is. Table and schema are replaced
    /// together, because the schema holds positions in the table.
    /// </summary>
    internal static void InitContainer(Container? inParent, Container inContainer, string inName)
    {
        inContainer[mTable] = new Table();
        inContainer[mSchema] = new Dict();
        inContainer[mName] = inName;
        if (inParent is not null)
        {
            inContainer[mParent] = inParent;
        }
    }

    /// <summary>
    /// Starts at the parent, so the node's own name is left out. The nearest name comes first,
    /// which is why GetContainerPath reverses the result.
    /// </summary>
    private static IEnumerable<string?> ConstructPathToRoot(Container inContainer)
    {
        for (Data? parent = inContainer.pParent; parent is not null; parent = parent.pParent)
        {
            yield return parent.pName;
        }
    }
}
