/*
 * Loads all content in one runtime and applies each rule to each loaded object. Faults are
 * gathered in one list and asserted at the end, so a single run reports them all.
 */
namespace Game.Tests.Content;

public sealed class ContentTests
{
    [Fact]
    public void All_content_loads_and_keeps_the_rules()
    {
        using var game = new Runtime(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn });
        game.Assets.Types.Add(AllContent.GameTypes);
        // One instance of each check serves the whole run, so a check may remember earlier
        // objects; it needs a public parameterless constructor.
        IContentCheck[] checks = typeof(IContentCheck).Assembly.GetTypes()
            .Where(type => type.IsClass && typeof(IContentCheck).IsAssignableFrom(type))
            .Select(type => (IContentCheck)Activator.CreateInstance(type)!).ToArray();
        List<string> faults = [];
        int count = 0;
        foreach (ContentItem item in AllContent.Load(game))
        {
            count++;
            if (item.Fault is { } fault)
            {
                faults.AddRange(fault is ContentException content ? content.Faults.Select(static f => f.Message) : [$"{item.File}: {fault}"]);
            }
            faults.AddRange(item.Objects.SelectMany(asset => checks.SelectMany(check => check.Check(asset))).Select(fault => $"{item.File}: {fault}"));
        }
        Assert.True(faults.Count == 0, string.Join("\n", faults.Distinct()));
        // Without this, an empty load would pass, since it yields no faults.
        Assert.NotEqual(0, count);
    }
}
