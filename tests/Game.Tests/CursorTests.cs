/*
 * Plays through the cursor's behaviour with simulated input and simulated waiting: the loading
 * cursor, the loading gear, and the switch between the game's cursor and the system's. The tests
 * act through static members of UICursorManager, so each one gets its own game process, begun in
 * the constructor and ended in Dispose.
 */
using Veltrix.Ui;

namespace Game.Tests;

public sealed class CursorTests : IDisposable
{
    private readonly SimulatedInput hand = new();
    private readonly GameProcess process;

    /// <summary>
    /// xUnit creates a new instance for each test, so this setup runs before every one. The process
    /// must begin first, because loading the cursor prefab goes through Runtime.Current.
    /// </summary>
    public CursorTests()
    {
        process = GameProcess.Begin(new RuntimeOptions { Input = hand, BuiltInContentFolder = AllContent.BuiltIn }, typeof(UI).Assembly);
        new SceneObject("Managers").Add<UIManager>();
        Instantiate(Runtime.Current.Assets.LoadBuiltIn<SceneObject>("PfUICursorManager")!);
        hand.Move(new Vector2(500f, 500f));
    }

    [Fact]
    public void The_loading_cursor_follows_the_mouse()
    {
        UICursorManager.pVisibility = true;
        UICursorManager.SetCursor("Loading", true);
        hand.Move(new Vector2(300f, 700f));
        UIWidget busy = UICursorManager.GetCursorItem()!;
        Assert.Equal(("Loading", true), (busy.Name, busy.pVisibleInHierarchy));
        Assert.Equal(new Vector3(300f, 700f, 0f), busy.pPosition);
        Assert.False(Runtime.Current.Screen.IsCursorVisible);
        // A long rest without movement must not hide the cursor while something loads.
        hand.Wait(5f);
        Assert.True(busy.pVisibleInHierarchy, "The cursor disappears while the mouse rests.");
        UICursorManager.SetCursor("Arrow", true);
        Assert.False(busy.pVisibleInHierarchy);
    }

    /// <summary>The gear can be hidden while something else is still loading; then the cursor shows that again.</summary>
    [Fact]
    public void The_loading_cursor_has_no_wheel_while_the_gear_is_visible()
    {
        UICursorManager.pVisibility = true;
        UICursorManager.SetCursor("Loading", true);
        UIWidget cursor = UICursorManager.GetCursorItem()!;
        Assert.Equal((true, true), GetVisibility());
        UICursorManager.ShowExclusiveLoadingGear(true);
        Assert.Equal((true, false), GetVisibility());
        UICursorManager.ShowExclusiveLoadingGear(false);
        Assert.Equal((true, true), GetVisibility());

        (bool Pointer, bool Wheel) GetVisibility()
        {
            // The short wait lets the game react to the last call before the state is read.
            hand.Wait(0.1f);
            return (cursor.pVisibleInHierarchy, cursor.FindWidget("Wheel")!.pVisibleInHierarchy);
        }
    }

    /// <summary>Several short loads in a row count as one.</summary>
    [Fact]
    public void The_gear_appears_only_if_loading_takes_long()
    {
        UICursorManager.ShowExclusiveLoadingGear(true);
        LoadingGear gear = Finder.OfType<LoadingGear>()!;
        hand.Wait(0.5f);
        // The gear already holds the place of the exclusive UI while its sign is still hidden.
        Assert.Equal((gear, false), (UI._GlobalExclusiveUI, gear._Sign.IsActive));
        UICursorManager.ShowExclusiveLoadingGear(false);
        // This pause ends the first series of loads, so its half second doesn't count towards the
        // next one.
        hand.Wait(1f);
        // Both rounds load for 0.5 s with no pause between them. After the first, the total is 0.5
        // s and the sign stays hidden; after the second it is 1 s and the sign shows. Even then it
        // is hidden at the moment the second round starts.
        foreach (bool isShown in new[] { false, true })
        {
            UICursorManager.ShowExclusiveLoadingGear(true);
            Assert.False(gear._Sign.IsActive);
            hand.Wait(0.5f);
            Assert.Equal(isShown, gear._Sign.IsActive);
            UICursorManager.ShowExclusiveLoadingGear(false);
        }
    }

    /// <summary>The loading screen hides the cursors, but a dialog may be open above it. A scene may also have no cursors.</summary>
    [Fact]
    public void The_system_cursor_appears_when_the_game_shows_none()
    {
        UICursorManager.pVisibility = true;
        Assert.False(Runtime.Current.Screen.IsCursorVisible);
        UICursorManager.pVisibility = false;
        Assert.True(Runtime.Current.Screen.IsCursorVisible);
        UICursorManager.pVisibility = true;
        // Visibility is switched on again beforehand, so that only the loss of the manager can
        // bring the system cursor back.
        Destroy(UICursorManager.pCursorManager!.Owner);
        hand.Wait(0.1f);
        Assert.True(Runtime.Current.Screen.IsCursorVisible);
    }

    public void Dispose() => process.Dispose();
}
