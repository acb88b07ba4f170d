/*
 * Drives buttons, an input field and a drop-down in a scene loaded from Controls.scene.xml, with a
 * simulated hand as the runtime's input. The constructor loads the scene, adds copies of one dish
 * and lets a moment pass; each test then presses, types or waits and reads the state of the
 * controls. Dispose adds a check to each test: nothing may have been logged.
 */
using System.IO;

namespace Engine.Tests.Controls;

/// <summary>Tests the controls of a scene that is defined in a content file, like the game's screens.</summary>
public sealed class ControlSceneTests : IDisposable
{
    private readonly SimulatedInput hand = new();
    private readonly Runtime game;
    private readonly List<string> log = [];

    public ControlSceneTests()
    {
        game = new Runtime(new RuntimeOptions { Input = hand, BuiltInContentFolder = AllContent.BuiltIn });
        // Subscribed before the scene is loaded, so that faults in the scene file count too.
        EngineLog.EntryWritten += entry => log.Add(entry.Text);
        _ = new AssetSet(
            new MemorySource(("Controls.scene.xml", File.ReadAllText(Path.Combine(SourceTree.Root, "tests/Engine.Tests/Controls/Controls.scene.xml")))),
            game.Assets);
        game.Scenes.Load("Controls");
        game.Step(0.02f);
        SceneObject dish = Find<ButtonControl>("Dish").Owner;
        // Adds eleven copies beside the dish that the file defines, captioned Dish 2 to Dish 12.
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
    public void A_button_goes_down_with_its_caption_and_comes_back()
    {
        ButtonControl order = Find<ButtonControl>("Order");
        var face = (ImageElement)order.Owner.Get<Graphic>()!;
        // Read before the press, because the release must bring the caption back to exactly this
        // height.
        float normalY = order.Caption!.AnchoredPosition.Y;
        hand.Press(ScreenCoordinates.GetCenter(order.Owner.Element!));
        Assert.Equal(("ButtonGreenPressed", normalY - order.CaptionPressDistance), (face.Sprite!.Name, order.Caption.AnchoredPosition.Y));
        hand.Release();
        Assert.Equal(("ButtonGreen", normalY), (face.Sprite.Name, order.Caption.AnchoredPosition.Y));
        Assert.Equal("ButtonGrey", ((ImageElement)Find<ButtonControl>("SoldOut").Owner.Get<Graphic>()!).Sprite!.Name);
    }

    [Fact]
    public void A_pressed_control_is_tinted_gradually_and_leaves_its_color_alone()
    {
        Graphic dish = Find<ButtonControl>("Dish").Owner.Get<Graphic>()!;
        hand.Press(ScreenCoordinates.GetCenter(dish.Element));
        // Right after the press the red part is still above its goal of 0.85, which shows that the
        // change takes time.
        Assert.InRange(dish.Tint.R, 0.86f, 1f);
        hand.Wait(0.2f);
        Assert.Equal((0.85f, Color.White), (dish.Tint.R, dish.Color));
        hand.Release();
        hand.Wait(0.2f);
        Assert.Equal(Color.White, dish.Tint);
    }

    [Fact]
    public void A_long_text_scrolls_to_the_caret_which_a_press_can_move()
    {
        InputField guest = Find<InputField>("Guest");
        TextElement text = guest.Display!;
        Assert.True(guest.Placeholder!.Enabled);
        hand.Tap(guest);
        hand.Type("Rowan Underhill of the Eastern Woods and Meadows");
        hand.Wait(0.05f);
        Assert.False(guest.Placeholder.Enabled);
        // The text is too long for its field, so it is shifted left to show the caret at its end;
        // Home brings it back to 0.
        Assert.True(text.Element.AnchoredPosition.X < -100f);
        hand.Type("", KeyCode.Home);
        hand.Wait(0.05f);
        Assert.Equal(0f, text.Element.AnchoredPosition.X);
        Rect caretRect = text.GetCaret(5);
        // The element's centre on screen minus its local centre is the screen position of its
        // local origin. Adding the caret's local centre gives the point before character 5, just
        // after "Rowan". This holds while one local unit is one screen unit.
        hand.Tap(ScreenCoordinates.GetCenter(text.Element) - text.Element.LocalRect.Center + caretRect.Center);
        hand.Type("!");
        hand.Wait(0.05f);
        Assert.StartsWith("Rowan! Under", guest.Text);
        guest.Kind = TextKind.Pin;
        guest.Text = "123";
        Assert.Equal("•••", text.Text);
    }

    [Fact]
    public void A_drop_down_opens_above_everything_and_closes_by_a_choice_or_a_press_elsewhere()
    {
        DropDownControl size = Find<DropDownControl>("Size");
        List<int> reportedChoices = [];
        size.Changed.Add(reportedChoices.Add);
        hand.Tap(size);
        hand.Wait(0.05f);
        // Index 2 is the third choice, and the same number is what Changed reports.
        SceneObject large = size.List!.Owner.GetAllBelow<ButtonControl>()[2].Owner;
        hand.Tap(large);
        Assert.Equal([2], reportedChoices);
        Assert.Equal("Large", size.Display!.Text);
        Assert.False(size.IsOpen || size.List.Owner.IsActive);
        hand.Tap(size);
        Assert.True(size.IsOpen);
        hand.Tap(new Vector2(900f, 300f));
        // A press elsewhere closes the list without a choice, so reportedChoices keeps its single
        // entry.
        Assert.False(size.IsOpen);
        Assert.Equal([2], reportedChoices);
    }

    private static T Find<T>(string name) where T : Component => Finder.ByName(name)!.Get<T>()!;
}
