using Backend.Services;

namespace Backend.Content;

/// <summary>Reads the backend's own tables from the folder "server" of the content.</summary>
internal static class ServerTable
{
    /// <summary>Reads a table. If its file is missing, the table is empty.</summary>
    public static T Read<T>(BackendOptions options, string name)
        where T : new()
    {
        string path = Path.Combine(options.ContentFolder, "server", name + ".xml");
        return File.Exists(path) ? XmlRecords.Read<T>(File.ReadAllText(path)) : new T();
    }
}
