using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Runs the game for a new player with an egg; the game can be restarted or killed at any moment.</summary>
internal sealed class CreationStage : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-egg-");

    /// <param name="faults">Faults of the backend that apply from the start.</param>
    public CreationStage(params Fault[] faults) => Run = Enter(faults);

    public GameRun Run { get; private set; }

    public static StateManager Hub => StateManager.pInstance!;

    public static UserItemData[] Creatures => CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) ?? [];

    public static int Eggs => CommonInventoryData.pInstance.GetItems(ItemCategory.CREATION_TOKEN)?.Sum(static egg => egg.Quantity) ?? 0;

    public static UIWumbleCreationActionBar Bar => Finder.OfType<UIWumbleCreationActionBar>()!;

    /// <summary>The buttons from the hub into the first battle, each with a check that its screen has opened.</summary>
    public static (string Button, Func<bool> IsOpen)[] StepsIntoBattle { get; } =
    [
        ("World", static () => Finder.OfType<UiWorldMap>() != null),
        ("Whisperleaf Wood", static () => Finder.AllOfType<UiLevelSelect>().Any(static levels => levels._Menu.pChildWidgets.Count > 0)),
        ("The First Page", static () => Finder.AllOfType<UiLevelOverview>().Any(static overview => overview.pVisible)),
        ("Go", static () => Finder.OfType<UICharacterInventory>() != null && Finder.OfType<UiPreBattleProgression>() != null),
        ("Battle", static () => Runtime.Current.Scenes.Active.Name == "Gameplay" && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen),
    ];

    private static bool AreSpeciesShown => Finder.AllOfType<UIWumbleSelectionMenu>().Any(static menu => menu.pChildWidgets.Count == 4) && Bar != null;

    /// <summary>Number of the player's eggs and creatures that the server has stored.</summary>
    public (int Eggs, int Creatures) Stored => (
        Run.Backend.State.QueryValue<int>(
            $"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE item = 17361 AND user = {UserInfo.pInstance!.UserID.ToString()}"),
        Run.Backend.State.QueryValue<int>(
            $"SELECT count(*) FROM inventory WHERE item IN (17001, 17005, 17006, 17007) AND user = {UserInfo.pInstance!.UserID.ToString()}"));

    /// <summary>Closes the game normally and starts it again.</summary>
    public void Restart()
    {
        Run.Dispose();
        Run = Enter();
    }

    /// <summary>Kills the game, so that it can't send or save anything more, and starts it again.</summary>
    public void Kill()
    {
        string copiedFolder = folder.FullName + "-left";
        KillTests.CopyAsKilled(folder.FullName, copiedFolder);
        Run.Dispose();
        folder.Delete(recursive: true);
        Directory.Move(copiedFolder, folder.FullName);
        Run = Enter();
    }

    public void WaitForSpecies()
    {
        Run.WaitUntil(static () => AreSpeciesShown);
        Run.Hand.Wait(0.5f);
    }

    public void Choose(string species) => Run.Hand.Tap(Finder.OfType<UIWumbleSelectionMenu>()!.pChildWidgets.First(entry => entry.Name == species));

    /// <summary>Types the creature's name.</summary>
    public void TypeName(string name)
    {
        Bar._NameEditBox.pText = name;
        Run.Hand.Wait(0.1f);
    }

    /// <summary>Opens a category of clothes and taps an item.</summary>
    public void Wear(string category, string item)
    {
        Run.Hand.Tap(Finder.OfType<UICustomizationCategoryMenu>()!.pChildWidgets.First(entry => entry.Name == category));
        Run.Hand.Wait(0.2f);
        Run.Hand.Tap(Finder.OfType<UICustomizationMenu>()!.pChildWidgets.First(entry => entry.Name == item));
    }

    public void ReadMessage(string text)
    {
        Run.WaitUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, text);
        Assert.Equal(text, ((UIGenericDB)UI._GlobalExclusiveUI!)._TxtDialog!.pText);
        Run.Hand.Tap(((UIGenericDB)UI._GlobalExclusiveUI!)._BtnOK!);
        Run.Hand.Wait(0.2f);
    }

    /// <summary>Does what the game asks for until the player is in the hub with a creature. Returns null, or what blocks the way.</summary>
    public string? ReachHub()
    {
        for (float elapsed = 0f; elapsed < 120f; elapsed += 0.5f)
        {
            Run.Hand.Wait(0.5f);
            SceneObject? button = Newcomer.FindMessageButton();
            if (button != null)
            {
                Run.Hand.Tap(button);
            }
            else if (LoginPopup.pInstance != null)
            {
                Run.Hand.Tap(LoginPopup.pInstance._BtnDecline!);
            }
            else if (Hub.pState == HubState.MAIN && Creatures.Length > 0 && CharacterInventoryManager.pInstance!.pLeaderInParty is not null)
            {
                return null;
            }
            else if (Hub.pState == HubState.CREATION && Finder.ByName("PfUILoadingGears") == null && AreSpeciesShown)
            {
                if (!Finder.OfType<UIWumbleSelectionMenu>()!.pVisible)
                {
                    TapNext();
                    continue;
                }
                Choose("Spring Otter");
                TapNext();
                TypeName("Zippy");
                TapNext();
            }
        }
        return "nothing moves in " + Hub.pState;
    }

    public void TapNext() => Run.Hand.Tap(Bar._NextButton);

    /// <summary>Creates a named creature from the egg.</summary>
    public void HatchEgg(string species, string name)
    {
        WaitForSpecies();
        Choose(species);
        TapNext();
        TypeName(name);
        TapNext();
    }

    public void Dispose()
    {
        Run.Dispose();
        folder.Delete(recursive: true);
    }

    private GameRun Enter(params Fault[] faults)
    {
        var run = new GameRun(userFolder: folder.FullName, hasEgg: true);
        Array.ForEach(faults, run.Backend.Faults.Add);
        var player = new Newcomer(run);
        run.Game.Scenes.Load("Startup");
        Assert.Null(player.Reach(() => run.IsSceneReady("Hub") && (Hub.pState == HubState.CREATION || LoginPopup.pInstance != null || player.IsHome)));
        run.Hand.FrameSeconds = 0.05f;
        return run;
    }
}
