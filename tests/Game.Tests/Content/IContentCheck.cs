namespace Game.Tests.Content;

/// <summary>
/// A rule that all content must keep. Every class with this interface is found and applied by itself: a new rule is a new
/// file here.
/// </summary>
public interface IContentCheck
{
    /// <summary>Says what is wrong with an asset or with one of a scene's root objects; the file is added by the caller.</summary>
    IEnumerable<string> Check(EngineObject made);
}
