namespace Game.Tests.Content;

/// <summary>Checks that a figure has all the bones that its skinned meshes need.</summary>
public sealed class SkinCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject asset)
    {
        foreach (SkinRenderer skin in asset is SceneObject root ? root.GetAllBelow<SkinRenderer>(includeInactive: true) : [])
        {
            if (skin.MissingBone is { } bone)
            {
                yield return $"{skin} shows a mesh that hangs on \"{bone}\", which is no bone of this figure.";
            }
        }
    }
}
