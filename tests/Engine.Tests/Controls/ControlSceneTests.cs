using System.IO;
using System.Runtime.CompilerServices;
using Engine.Tests.Content;

namespace Engine.Tests.Controls;

/// <summary>Plays with the controls of a scene that is laid out in a content file, as screens of the game are.</summary>
public sealed class ControlSceneTests : IDisposable
{
    private readonly SimulatedInput hand = new();
    private readonly SoftwareDisplay display = new(new Vector2(1080f, 1920f), 0.5f);
    private readonly Runtime game;
    private readonly List<string> log = [];

    public ControlSceneTests()
    {
        string here = Path.GetDirectoryName(ThisFile())!;
        game = new Runtime(new RuntimeOptions { Input = hand, Display = display, BuiltInContent = Path.GetFullPath(Path.Combine(here, "../../../content/builtin")) });
        EngineLog.Written += entry => log.Add(entry.Text);
        _ = new AssetSet(new TextSource(("Controls.scene.xml", File.ReadAllText(Path.Combine(here, "Controls.scene.xml")))), game.Assets);
        game.Scenes.Load("Controls");
        game.Step(0.02f);
        SceneObject dish = Find<ButtonControl>("Dish").Owner;
        for (int i = 2; i <= 12; i++)
        {
            EngineObject.Instantiate(dish, dish.Transform.Parent).GetBelow<TextElement>()!.Text = $"Dish {i}";
        }
        hand.Wait(0.1f);
    }

    public void Dispose()
    {
        game.Dispose();
        Assert.Empty(log);
    }

    [Fact]
    public void Look()
    {
        Save("1");
        hand.Tap(Find<InputField>("Guest"));
        hand.Type("Rowan Underhill of the Eastern Woods and Meadows");
        hand.Wait(0.1f);
        hand.HeldKeys.Add(KeyCode.LeftShift);
        hand.Type("", KeyCode.Left, KeyCode.Left, KeyCode.Left, KeyCode.Left);
        hand.Wait(0.1f);
        hand.HeldKeys.Clear();
        hand.Tap(Find<ToggleControl>("Cocoa"));
        hand.Press(ScreenPlaces.MiddleOf(Find<ButtonControl>("Order").Owner.Element!));
        hand.Wait(0.2f);
        Save("2");
        hand.Release();
        hand.Drag(new Vector2(500f, 300f), new Vector2(500f, 900f), 5);
        hand.Wait(0.2f);
        hand.Tap(Find<DropDownControl>("Size"));
        hand.Wait(0.2f);
        Save("3");
    }

    private void Save(string name) => File.WriteAllBytes($"/tmp/ptr-next/{name}.png", display.Screen.EncodePng());

    private static T Find<T>(string name) where T : Component => Finder.ByName(name)!.Get<T>()!;

    private static string ThisFile([CallerFilePath] string path = "") => path;
}
