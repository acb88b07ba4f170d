/*
 * Checks how a text element takes values from a named style in the built-in content folder, and
 * what a misspelled style name reports.
 */
using System.IO;

namespace Engine.Tests.Content;

public sealed class TextStyleTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory().FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void A_text_overrides_its_style_with_its_own_values()
    {
        // Written before the runtime that is given this folder is created.
        File.WriteAllText(Path.Combine(folder, "Texts.styles.xml"), "<Styles><Text name='Loud' size='50' color='#FF0000' wraps='false'/></Styles>");
        using var game = new Runtime(new RuntimeOptions { BuiltInContentFolder = folder });
        var assets = new AssetSet(new MemorySource(
            ("Sign.template.xml", "<Object rect='fill'><TextElement size='40' Style='loud'/></Object>"),
            ("Wrong.template.xml", "<Object rect='fill'><TextElement style='Lout'/></Object>")), game.Assets);

        var text = assets.Load<SceneObject>("Sign")!.Get<TextElement>()!;

        // The size 40 stands in the element itself and wins over the style's 50; color and
        // wrapping come from the style. The lookup ignores case, as "loud" finds Loud.
        Assert.Equal((40f, new Color(1f, 0f, 0f), false), (text.Size, text.Color, text.Wraps));
        Assert.Contains("Did you mean \"Loud\"?", Assert.Throws<ContentException>(() => assets.Load<SceneObject>("Wrong")).Message);
    }
}
