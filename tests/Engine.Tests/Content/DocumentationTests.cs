/*
 * Runs the XML examples of the documentation as real content, so that text and engine cannot drift
 * apart. The examples are taken by position: the first block must be the button's template and the
 * second the scene that uses it.
 */
using System.IO;
using System.Text.RegularExpressions;

namespace Engine.Tests.Content;

public sealed class DocumentationTests
{
    [Fact]
    public void The_example_screen_of_the_documentation_works()
    {
        // Singleline lets the dot span lines, and the lazy match ends each example at its own
        // closing fence.
        string[] examples = Regex.Matches(File.ReadAllText(Path.Combine(SourceTree.Root, "docs/content.md")), "```xml\n(.*?)```", RegexOptions.Singleline)
            .Select(m => m.Groups[1].Value)
            .ToArray();
        var hand = new SimulatedInput();
        using var game = new Runtime(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn, Input = hand });
        // The set is not kept in a variable; constructing it with the library is enough for the
        // scene to be found.
        _ = new AssetSet(new MemorySource(("TavernButton.template.xml", examples[0]), ("Tavern.scene.xml", examples[1])), game.Assets);
        List<string> log = [];
        // Subscribed before loading, so that messages from loading and from the first frame both
        // fail the test.
        EngineLog.EntryWritten += entry => log.Add(entry.Text);

        game.Scenes.Load("Tavern");
        game.Step(0.1f);

        Assert.Empty(log);
        Assert.Equal("Order", Finder.ByName("Order/Label")!.Get<TextElement>()!.Text);
        hand.Tap(Finder.ByName("Order")!);
        Assert.True(Finder.OfType<AudioSource>()!.IsPlaying);
    }
}
