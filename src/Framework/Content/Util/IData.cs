namespace Veltrix.Content.Util;

/// <summary>
/// A tree of named values, nested containers and records. A null container means the root of the tree. A record index of -1 means the
/// container's own value of that name.
/// </summary>
public interface IData
{
    /// <summary>The result of the last operation that sets one.</summary>
    Status pLastStatus { get; }

    Status Clear();

    Container? AddContainer(Container? parentContainer, string newContainerName);

    Status DeleteContainer(Container? parentContainer, string containerName);

    Data? AppendContainer(Container? parentContainer, Data data);

    /// <summary>Not supported: does nothing and returns null.</summary>
    IData? CopyContainer(Container? inContainer);

    /// <summary>Finds a container by its path, the container names separated by ":".</summary>
    Container? GetContainer(string? inPathStr);

    Container? GetContainer(Container? inParentContainer, string? inSubPathStr);

    string? GetContainerName(Container? inContainer);

    /// <summary>Returns the names of the enclosing containers, separated by ":" and the outermost first. The container's own name is not included.</summary>
    string GetContainerPath(Container? inContainer);

    Status SetValue<T>(Container? inContainer, string inKeyName, T? inValue);

    Status SetValue<T>(Container? inContainer, string inKeyName, T? inValue, int inRecordIdx);

    Status SetArrayElementValue<T>(Container? inContainer, string inKeyName, T? inValue, int inRecordIdx, int inArrayIdx);

    T? GetValue<T>(Container? inContainer, string inKeyName);

    T? GetValue<T>(Container? inContainer, string inKeyName, int inRecordIdx);

    T? GetArrayElementValue<T>(Container? inContainer, string inKeyName, int inRecordIdx, int inArrayIdx);

    int GetArrayElementCount(Container? inContainer, string inKeyName, int recordIdx);

    /// <summary>Whether the container has a value or a field of this name.</summary>
    bool HasKey(Container? inContainer, string inKeyName);

    DataType GetKeyType(Container? inContainer, string inKeyName);

    int GetRecordCount(Container? inContainer);

    int AddRecord(Container? inContainer);

    int FindRecord<T>(Container? inContainer, int inStartRecIdx, string inKeyName, T inMatchValue);

    /// <summary>Copies a record into another tree and adds the fields that are missing there.</summary>
    Status CopyRecord(Container? inSrcContainer, int inSrcRecordIdx, Data inDstData, Container? inDstContainer, int inDstRecordIdx);

    Status RemoveRecord(Container? inContainer, int inRecordIdx);

    Status ReadFromResource(byte[] inResource, bool inReadOnly);

    Status WriteToResource(out byte[]? outResource);
}
