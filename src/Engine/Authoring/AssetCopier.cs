/*
 * Duplicates an asset by one of two paths: textures and sprites are rebuilt through their
 * constructors, while other types are created empty and then filled member by member through their
 * AuthoredType.
 */
using System.Reflection;

namespace Engine;

/// <summary>Copies assets. Their own data is copied; other assets that they use are shared.</summary>
internal static class AssetCopier
{
    public static EngineObject Copy(EngineObject original, CopyRun run)
    {
        EngineObject copy = original switch
        {
            Texture texture => new Texture(texture.Width, texture.Height, (byte[])texture.Pixels.Clone())
            {
                IsRenderTarget = texture.IsRenderTarget,
                IsSmooth = texture.IsSmooth,
                Repeats = texture.Repeats,
            },
            Sprite sprite => new Sprite(sprite.Texture, sprite.PixelRect, density: sprite.Density) { Pivot = sprite.Pivot, Border = sprite.Border },
            _ => CopyMembers(original, run),
        };
        // Set last, so it replaces whatever name either path left; copying "Stone(Clone)" gives
        // "Stone(Clone)(Clone)".
        copy.Name = original.Name + "(Clone)";
        return copy;
    }

    private static EngineObject CopyMembers(EngineObject original, CopyRun run)
    {
        Type type = original.GetType();
        // A non-public constructor is enough, but it must take no parameters.
        if (type.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, Type.EmptyTypes) is not { } constructor)
        {
            throw new NotSupportedException($"{original} can't be copied: a {type.Name} is always shared.");
        }
        var copy = (EngineObject)constructor.Invoke(null);
        // Registered before the members are copied, so the run already knows this pair if a member
        // leads back to the original.
        run.Register(original, copy);
        // Members that aren't authored keep what the constructor gave them.
        AuthoredType.Get(type).Copy(original, copy, run);
        return copy;
    }
}
