using System.IO;
using System.Xml.Linq;

namespace Game.Tests.Content;

/// <summary>Texts have the sizes of the styles, and none shrinks until it can't be read. A new size is a new style.</summary>
public sealed class TextSizeCheck : IContentCheck
{
    private const float Smallest = 24f;

    private readonly HashSet<float> sizes = XDocument.Load(Path.Combine(AllContent.BuiltIn, "Texts.styles.xml")).Root!.Elements().Select(static style => (float)style.Attribute("size")!).ToHashSet();

    public IEnumerable<string> Check(EngineObject made)
    {
        foreach (TextElement text in made is SceneObject root ? root.GetAllBelow<TextElement>(includeInactive: true) : [])
        {
            if (!sizes.Contains(text.Size))
            {
                yield return $"the text of {text} has the size {text.Size}, which no style in Texts.styles.xml has.";
            }
            if (text.SmallestSize is > 0f and < Smallest)
            {
                yield return $"the text of {text} may shrink to {text.SmallestSize}; below {Smallest} it can't be read.";
            }
        }
    }
}
