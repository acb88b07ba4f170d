using System.IO;
using System.Xml.Linq;

namespace Game.Tests.Content;

/// <summary>Checks that texts have the sizes of the styles, and that none shrinks until it is unreadable. A new size needs a new style.</summary>
public sealed class TextSizeCheck : IContentCheck
{
    private const float SmallestReadableSize = 24f;

    private readonly HashSet<float> styleSizes = XDocument.Load(Path.Combine(AllContent.BuiltIn, "Texts.styles.xml")).Root!
        .Elements()
        .Select(static style => (float)style.Attribute("size")!)
        .ToHashSet();

    public IEnumerable<string> Check(EngineObject asset)
    {
        foreach (TextElement text in asset is SceneObject root ? root.GetAllBelow<TextElement>(includeInactive: true) : [])
        {
            if (!styleSizes.Contains(text.Size))
            {
                yield return $"the text of {text} has the size {text.Size}, which no style in Texts.styles.xml has.";
            }
            if (text.SmallestSize is > 0f and < SmallestReadableSize)
            {
                yield return $"the text of {text} may shrink to {text.SmallestSize}; below {SmallestReadableSize} it can't be read.";
            }
        }
    }
}
