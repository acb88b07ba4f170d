namespace Game.Tests.Content;

/// <summary>A mesh that bends needs all its bones in the figure that shows it.</summary>
public sealed class SkinCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject made)
    {
        foreach (SkinRenderer skin in made is SceneObject root ? root.GetAllBelow<SkinRenderer>(includeInactive: true) : [])
        {
            if (skin.MissingBone is { } bone)
            {
                yield return $"{skin} shows a mesh that hangs on \"{bone}\", which is no bone of this figure.";
            }
        }
    }
}
