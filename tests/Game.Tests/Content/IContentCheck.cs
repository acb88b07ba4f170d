namespace Game.Tests.Content;

/// <summary>
/// A rule that all content must follow. Every class that implements this interface is found and applied automatically, so a new rule
/// only needs a new file here.
/// </summary>
public interface IContentCheck
{
    /// <summary>Returns what is wrong with an asset or with a root object of a scene. The caller adds the file name.</summary>
    IEnumerable<string> Check(EngineObject asset);
}
