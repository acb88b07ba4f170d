/*
 * Plays the built-in content in a GameProcess with simulated input and a stepped clock, so taps,
 * drags and keys go through the console's own window. The constructor starts the process, adds the
 * managers and templates, and then switches the console on; the tests act through the hand or
 * VlxConsole.Execute and read the result from widgets and components. Dispose also fails a test if
 * an error was logged along the way. Each test has a temporary user folder, in which the log file
 * is found.
 */
using System.IO;
using Veltrix.Ui;

namespace Game.Tests.Console;

/// <summary>Tests the console and the developers' overlay that the content defines.</summary>
public sealed class ConsoleTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("quillhaven-console-").FullName;
    private readonly SimulatedInput hand = new();
    private readonly SteppedClock clock = new();
    private readonly GameProcess process;

    public ConsoleTests()
    {
        // The process must be running before the first SceneObject is created below.
        process = GameProcess.Begin(
            new RuntimeOptions { Input = hand, TimeProvider = clock, UserFolder = folder, BuiltInContentFolder = AllContent.BuiltIn },
            AllContent.GameTypes);
        clock.Follow(hand);
        new SceneObject("Managers").Add<UIManager>();
        InstantiateTemplate("PfConsole");
        InstantiateTemplate("PfUIDebugInfo");
        new SceneObject("PfLogConsole").Add<LogConsole>();
        new SceneObject("MemoryManager").Add<MemoryManager>();
        // The new components get time to start before the console is switched on, and the console
        // gets time to show its window before a test looks for it.
        hand.Wait(0.1f);
        VlxConsole.pConsoleEnabled = true;
        VlxConsole.pUnlocked = true;
        hand.Wait(0.1f);
    }

    public void Dispose()
    {
        // The errors are copied while the process still exists, but asserted last, so a failure
        // doesn't keep the process running or leave the folder behind. The stack is preferred to
        // the text because it shows where the error arose.
        string[] errors = [.. process.Log.Where(static entry => entry.Kind is LogKind.Error or LogKind.Exception)
            .Select(static entry => entry.Stack.Length > 0 ? entry.Stack : entry.Text)];
        process.Dispose();
        Directory.Delete(folder, recursive: true);
        Assert.Empty(errors);
    }

    [Fact]
    public void A_closed_window_leaves_a_button_that_opens_it_again()
    {
        hand.Tap(CenterOf("Window/Close"));
        Assert.False(VlxConsole.pConsoleWindowVisible);
        // A drag that begins on the button must not count as a tap. The centre is looked up again
        // for the tap below, because the drag may have moved the button.
        hand.Drag(CenterOf("Launcher/Open"), CenterOf("Launcher/Open") + new Vector2(-100f, -100f));
        Assert.False(VlxConsole.pConsoleWindowVisible);
        hand.Tap(CenterOf("Launcher/Open"));
        Assert.True(VlxConsole.pConsoleWindowVisible);
    }

    [Fact]
    public void The_window_grows_with_its_corner_and_moves_with_the_rest()
    {
        ElementRect window = Finder.ByName("Window")!.Element!;
        Vector2 size = window.SizeDelta;
        Vector2 center = window.WorldRect.Center;
        Vector2 corner = CenterOf("Window/Resize");
        hand.Drag(corner, corner + new Vector2(-50f, 30f));
        // The width shrinks by twice the drag, 100 for 50, because the window stays centred from
        // side to side. The height shrinks by just the 30 of the drag, because the top edge stays
        // where it is.
        Assert.Equal(size + new Vector2(-100f, -30f), window.SizeDelta);
        Vector2 edge = CenterOf("Window/Output") with { Y = window.WorldRect.Max.Y - 10f };
        hand.Drag(edge, edge + new Vector2(0f, -200f));
        // Losing 30 at the bottom raised the centre by 15; dragging the window then lowered it by
        // 200.
        Assert.Equal(center.Y + 15f - 200f, window.WorldRect.Center.Y, 1f);
    }

    [Fact]
    public void Prompts_complete_the_command_and_the_up_key_recalls_it()
    {
        UIConsole window = Finder.OfType<UIConsole>()!;
        hand.Tap(FindPrompt("Debug"));
        hand.Wait(0.1f);
        hand.Tap(FindPrompt("10"));
        // Each tapped prompt adds its text and a space, so the next prompt or typed letter begins
        // a new word.
        Assert.Equal("Debug 10 ", window.pCurrentCommand);
        window.SetFocusOnCommandInput();
        hand.Wait(0.1f);
        // In a slow frame, the last letter arrives together with the enter key.
        hand.Type("1", KeyCode.Enter);
        hand.Wait(0.1f);
        Assert.Equal("", window.pCurrentCommand);
        hand.Type("", KeyCode.Up);
        hand.Wait(0.1f);
        Assert.Equal("Debug 10 1", window.pCurrentCommand);

        // Last throws if there is no such prompt, so the search also checks that the prompt is
        // offered.
        static UIWidget FindPrompt(string text) => Finder.AllOfType<UIWidget>().Last(widget => widget.Name == "PromptWidget" && widget.pText == text);
    }

    [Fact]
    public void A_failed_command_can_be_corrected_at_once()
    {
        UIConsole window = Finder.OfType<UIConsole>()!;
        window.pCurrentCommand = "Debug lmt x ";
        // With nothing selected, the 7 typed below can only arrive if the failed command itself
        // returns the focus to the input. The text must also survive the exception.
        process.Game.Pointer.Select(null);
        Assert.ThrowsAny<Exception>(window.ProcessCurrentCommand);
        hand.Wait(0.1f);
        hand.Type("7");
        hand.Wait(0.1f);
        Assert.Equal("Debug lmt x 7", window.pCurrentCommand);
    }

    [Fact]
    public void A_closed_console_ignores_keys()
    {
        UIConsole window = Finder.OfType<UIConsole>()!;
        // A command has to be run first. Without one to recall, the up key would leave the input
        // empty even in an open console, and the test would prove nothing.
        window.pCurrentCommand = "Debug show";
        window.ProcessCurrentCommand();
        VlxConsole.pConsoleEnabled = false;
        hand.Wait(0.1f);
        hand.Type("", KeyCode.Up);
        hand.Wait(0.1f);
        Assert.Equal("", window.pCurrentCommand);
    }

    [Fact]
    public void Commands_find_the_log_the_overlay_and_the_memory_manager()
    {
        Assert.True(VlxConsole.Execute("Log we"));
        Assert.False(Finder.OfType<LogConsole>()!._ShowStackTrace);
        VlxConsole.Execute("Debug lmt 3 7");
        // The second number becomes the upper end of the threshold, which shows that the command
        // reached the manager in the scene.
        Assert.Equal(7f, MemoryManager.pInstance!._LowMemoryThreshold.Max);
        VlxConsole.Execute("Debug show");
        // The overlay gets more than a second to refresh its text.
        hand.Wait(1.2f);
        Assert.Contains("Mem Threshold", Finder.OfType<UiDebugInfo>()!._TxtMemInfo!.pText, StringComparison.Ordinal);
    }

    [Fact]
    public void The_log_file_says_where_a_warning_came_from()
    {
        EngineLog.Warning("Something is odd");
        string log = ReadLog();
        Assert.Contains("Something is odd", log, StringComparison.Ordinal);
        // The name of this method can only come from the stack trace, as the warning's text
        // doesn't contain it.
        Assert.Contains(nameof(The_log_file_says_where_a_warning_came_from), log, StringComparison.Ordinal);
    }

    [Fact]
    public void Repeated_warnings_do_not_fill_the_disk()
    {
        string text = new('x', 1024 * 1024);
        for (int i = 0; i < 40; i++)
        {
            EngineLog.Warning(text);
        }
        // The 40 warnings hold 40 MiB of text. The file has to stop short of that, but the lower
        // bound makes sure that warnings are written until the limit is near.
        Assert.InRange(new FileInfo(Path.Combine(folder, "DeviceLog.txt")).Length, 30 << 20, 34 << 20);
    }

    /// <summary>
    /// Two numbers give a range that includes both ends, while "quantity5" gives the number of one
    /// item. Zero and a word that is no number are answered with a failure, and the last two
    /// commands add and print nothing.
    /// </summary>
    [Theory]
    [InlineData("Inventory 12 14", "12:1 13:1 14:1", "--- Added item = 12 thru = 14", 4)]
    [InlineData("Inventory 12 quantity5", "12:5", "Item [Item 12] added quantity = 5", 1)]
    [InlineData("Inventory 0", "", "- inventory failed.", 1)]
    [InlineData("Inventory x", "", "- inventory failed.", 1)]
    [InlineData("Inventory pa", "", "", 0)]
    [InlineData("Inventory remove", "", "", 0)]
    public void The_inventory_command_adds_items(string command, string expectedItems, string firstLine, int lineCount)
    {
        for (int id = 12; id <= 14; id++)
        {
            // The command finds its items in this cache, and the name appears in its answer.
            ItemData.AddToCache(new ItemData { ItemID = id, ItemName = "Item " + id });
        }
        CommonInventoryData.Init(new CommonInventoryData());
        // The output already has lines from before, so only those after this count belong to the
        // command.
        string[] before = ReadOutputLines();
        VlxConsole.Execute(command);
        UserItemData[] items = CommonInventoryData.pInstance.GetItems(CommonInventoryData.NO_CATEGORY) ?? [];
        Assert.Equal(expectedItems, string.Join(" ", items.Select(static entry => $"{entry.Item.ItemID}:{entry.Quantity}")));
        string[] newLines = ReadOutputLines()[before.Length..];
        Assert.Equal((firstLine, lineCount), (newLines.FirstOrDefault(""), newLines.Length));

        static string[] ReadOutputLines() => Finder.OfType<UIConsole>()!._ConsoleText!.pText.Split('\n', StringSplitOptions.RemoveEmptyEntries);
    }

    [Fact]
    public void Avatar_commands_move_and_describe_the_avatar()
    {
        // These two run before there is an avatar. Their spelling also shows that the case of a
        // command's name doesn't matter.
        Assert.Equal("ERROR: Avatar not found", Run("teleportavatarposition 1,2,3"));
        Assert.Equal("Error in getting Avatar Object", Run("SpeedData on"));
        var ground = new SceneObject("Ground");
        // The box is 1 high, so its top lies at height 0. It reaches 25 to each side, which is why
        // no valid position is found 90 away from the tower.
        ground.Transform.Position = new Vector3(0f, -0.5f, 0f);
        ground.Add<BoxCollider>().Size = new Vector3(50f, 1f, 50f);
        new SceneObject("Tower").Transform.Position = new Vector3(5f, 1f, 0f);
        AvAvatar.pObject = new SceneObject("Figure");
        // Two states are set in a row so that AvatarState has an old one to report.
        AvAvatar.pState = AvatarState.MOVING;
        AvAvatar.pState = AvatarState.IDLE;
        // The order matters: GetAvatarPosition reports where the teleport before it led.
        // Coordinates that are no numbers become 0, and 2.56 is shown as 2.6. The argument of
        // joyaim, unlike the command's name, is only understood in lower case.
        foreach ((string command, string answer) in new[]
        {
            ("TeleportAvatarPosition", "ERROR: No agruments"),
            ("TeleportAvatarPosition 1, 2, 3", "ERROR: Position must be defined as <float>,<float>,<float> with no spaces"),
            ("TeleportAvatarPosition x,NaN,2.56", "Avatar teleported to (0.0, 0.0, 2.6)"),
            ("TeleportAvatarObject Nowhere", "ERROR: Can't find Nowhere"),
            ("TeleportAvatarObject Tower 90", "ERROR: Can't find valid position near Tower"),
            ("TeleportAvatarObject Tower 3", "Avatar teleported to (5.0, 0.0, 3.0)"),
            ("GetAvatarPosition", "Avatar position (5.0, 0.0, 3.0)"),
            ("joyaim", ""),
            ("joyaim OFF", ""),
            ("joyaim off", "joyaim OFF"),
            ("SpeedData", "Error in command. Try help."),
            ("SpeedData on", "Error in getting Avatar Controller"),
            ("AvatarState", "Current State IDLE SubState NORMAL\nOld State MOVING"),
        })
        {
            Assert.Equal(answer, Run(command));
        }
        // The avatar stands 3 in front of the tower and looks back at it along -Z. Its view stays
        // level, although the tower's position is 1 higher.
        Assert.Equal((-1f, 0f), (AvAvatar.forward.Z, AvAvatar.forward.Y));
        Assert.False(AvatarController.mAimControlMode);

        AvAvatar.pObject.Add<AvatarController>();
        Assert.Equal("Ferrun Speed Data Display ON", Run("speeddata on"));
        Assert.Equal("", Run("SpeedData OFF"));
        // OFF in upper case printed nothing and left the display on.
        Assert.True(AvAvatar.pObject.Get<AvatarController>()!.mDisplayFlyingData);

        // Returns only what the command added, by cutting off the text that was there before; this
        // needs an output that grows at its end.
        static string Run(string command)
        {
            UIWidget output = Finder.OfType<UIConsole>()!._ConsoleText!;
            int before = output.pText.Length;
            Assert.True(VlxConsole.Execute(command));
            return output.pText[before..].Trim('\n');
        }
    }

    private static void InstantiateTemplate(string template) =>
        Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>(template)!).Name = template;

    private static Vector2 CenterOf(string path) => Finder.ByName(path)!.Element!.WorldRect.Center;

    private string ReadLog()
    {
        // The running process still has the file open for writing, so the reader must allow that
        // in its share mode, or opening could fail.
        using var reader = new StreamReader(new FileStream(Path.Combine(folder, "DeviceLog.txt"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite));
        return reader.ReadToEnd();
    }
}
