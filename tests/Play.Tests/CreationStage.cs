using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A new player with an egg, in a game that can be closed at any moment.</summary>
internal sealed class CreationStage : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("quillhaven-egg-");

    /// <param name="faults">What is wrong with the services from the start.</param>
    public CreationStage(params Fault[] faults) => Run = Enter(faults);

    public GameRun Run { get; private set; }

    public static StateManager Hub => StateManager.pInstance!;

    public static UserItemData[] Creatures => CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER) ?? [];

    public static int Eggs => CommonInventoryData.pInstance.GetItems(ItemCategory.CREATION_TOKEN)?.Sum(static egg => egg.Quantity) ?? 0;

    public static UIWumbleCreationActionBar Bar => Finder.OfType<UIWumbleCreationActionBar>()!;

    /// <summary>From the forest into the first battle.</summary>
    public static (string Button, Func<bool> IsThere)[] WayIntoBattle { get; } =
    [
        ("World", static () => Finder.OfType<UiWorldMap>() != null),
        ("Whisperleaf Wood", static () => Finder.AllOfType<UiLevelSelect>().Any(static levels => levels._Menu.pChildWidgets.Count > 0)),
        ("The First Page", static () => Finder.AllOfType<UiLevelOverview>().Any(static overview => overview.pVisible)),
        ("Go", static () => Finder.OfType<UICharacterInventory>() != null && Finder.OfType<UiPreBattleProgression>() != null),
        ("Battle", static () => Runtime.Current.Scenes.Active.Name == "Gameplay" && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen),
    ];

    private static bool AreSpeciesThere => Finder.AllOfType<UIWumbleSelectionMenu>().Any(static menu => menu.pChildWidgets.Count == 4) && Bar != null;

    /// <summary>What the services have of the player's: eggs and creatures.</summary>
    public (int Eggs, int Creatures) Stored => (
        Run.Backend.State.Value<int>($"SELECT coalesce(sum(quantity), 0) FROM inventory WHERE item = 17361 AND user = {UserInfo.pInstance!.UserID.ToString()}"),
        Run.Backend.State.Value<int>($"SELECT count(*) FROM inventory WHERE item IN (17001, 17005, 17006, 17007) AND user = {UserInfo.pInstance!.UserID.ToString()}"));

    /// <summary>Closes the game and opens it again.</summary>
    public void Restart()
    {
        Run.Dispose();
        Run = Enter();
    }

    /// <summary>Kills the game, which so can't send or write anything any more, and opens it again.</summary>
    public void Kill()
    {
        string left = folder.FullName + "-left";
        KillTests.Copy(folder.FullName, left);
        Run.Dispose();
        folder.Delete(recursive: true);
        Directory.Move(left, folder.FullName);
        Run = Enter();
    }

    public void WaitForSpecies()
    {
        Run.PlayUntil(static () => AreSpeciesThere, "the species");
        Run.Hand.Wait(0.5f);
    }

    public void Choose(string species) => Run.Hand.Tap(Finder.OfType<UIWumbleSelectionMenu>()!.pChildWidgets.First(entry => entry.Name == species));

    public void Name(string name)
    {
        Bar._NameEditBox.pText = name;
        Run.Hand.Wait(0.1f);
    }

    /// <summary>Looks into a kind of clothes, and taps one of them.</summary>
    public void Wear(string kind, string item)
    {
        Run.Hand.Tap(Finder.OfType<UICustomizationCategoryMenu>()!.pChildWidgets.First(entry => entry.Name == kind));
        Run.Hand.Wait(0.2f);
        Run.Hand.Tap(Finder.OfType<UICustomizationMenu>()!.pChildWidgets.First(entry => entry.Name == item));
    }

    public void ReadMessage(string text)
    {
        Run.PlayUntil(static () => UI._GlobalExclusiveUI is UIGenericDB, text);
        Assert.Equal(text, ((UIGenericDB)UI._GlobalExclusiveUI!)._TxtDialog!.pText);
        Run.Hand.Tap(((UIGenericDB)UI._GlobalExclusiveUI!)._BtnOK!);
        Run.Hand.Wait(0.2f);
    }

    /// <summary>Does what the game asks for until a creature is at home; tells what is in the way, if anything.</summary>
    public string? GoOn()
    {
        for (float waited = 0f; waited < 120f; waited += 0.5f)
        {
            Run.Hand.Wait(0.5f);
            SceneObject? button = Newcomer.FindButton();
            if (button != null)
            {
                Run.Hand.Tap(button);
            }
            else if (LoginPopup.pInstance != null)
            {
                Run.Hand.Tap(LoginPopup.pInstance._Screens._BackButton!);
            }
            else if (Hub.pState == HubState.MAIN && Creatures.Length > 0 && CharacterInventoryManager.pInstance!.pLeaderInParty is not null)
            {
                return null;
            }
            else if (Hub.pState == HubState.CREATION && Finder.ByName("PfUILoadingGears") == null && AreSpeciesThere)
            {
                if (!Finder.OfType<UIWumbleSelectionMenu>()!.pVisible)
                {
                    Next();
                    continue;
                }
                Choose("Spring Otter");
                Next();
                Name("Zippy");
                Next();
            }
        }
        return "nothing moves in " + Hub.pState;
    }

    public void Next() => Run.Hand.Tap(Bar._NextButton);

    /// <summary>From the egg to a named creature.</summary>
    public void Make(string species, string name)
    {
        WaitForSpecies();
        Choose(species);
        Next();
        Name(name);
        Next();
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
