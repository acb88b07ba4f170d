using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Pressable;

namespace Play.Tests;

/// <summary>Presses whatever can be pressed on the way from the hub into battle, also what came later than this test: it leads somewhere, and from there the player finds home.</summary>
public sealed class EveryButtonTests : IDisposable
{
    private const int MostSteps = 10;

    private readonly HubStage stage = new();

    private static LandData Wood => GameData.pInstance!._LandData[0];

    private static LevelData Level => Wood._DifficultyLevels[0]._Levels[0];

    internal static bool IsHome => HubStage.Hub.pState == HubState.MAIN && Finder.OfType<UiMainHub>() != null && IsOnTop(Finder.OfType<UiMainHub>()!._BtnWorld!);

    public void Dispose() => stage.Dispose();

    /// <param name="opened">What is pressed there first; then only what it brings is tried.</param>
    [Theory]
    [InlineData(HubState.MAIN)]
    [InlineData(HubState.FRIENDS, "BtnAddFriends")]
    [InlineData(HubState.WORLD_MAP)]
    [InlineData(HubState.WORLD_MAP, "WorldChest")]
    [InlineData(HubState.LEVEL_SELECTION)]
    [InlineData(HubState.LEVEL_SELECTION, "EnemiesTab")]
    [InlineData(HubState.LEVEL_SELECTION, "Choice")]
    [InlineData(HubState.PRE_BATTLE)]
    [InlineData(HubState.PRE_BATTLE, "Edit")]
    [InlineData(HubState.PRE_BATTLE, "FirstPlace")]
    public void Every_button_leads_somewhere_and_back(HubState place, string opened = "")
    {
        var progress = new PlayerProgress();
        progress.UpdateLandProgress(levelIndex: 2, landIndex: 0);
        progress.SavePlayerProgress(syncToServer: true);
        stage.Run.Hand.FrameSeconds = 0.05f;
        NoticeRun.ComeHome();
        stage.Run.PassNotices();
        Go(place, "");
        IEnumerable<string> known = opened.Length > 0 ? Buttons().Keys : [];
        GoHome();
        Go(place, opened);
        stage.Run.Show($"every {place} {opened}", after: 0f);
        string[] names = [.. Buttons().Keys.Except(known)];
        GoHome();
        Assert.NotEmpty(names);
        var faults = new List<string>();
        foreach (string name in names)
        {
            Go(place, opened);
            if (!Buttons().TryGetValue(name, out UIWidget? button))
            {
                faults.Add(name + " is gone");
                continue;
            }
            string before = Look();
            bool maySleep = MayDoNothing(button);
            stage.Run.Hand.Tap(button);
            stage.Run.Hand.Wait(1f);
            if (!maySleep && before == Look())
            {
                faults.Add(name + " does nothing");
            }
            if (!GoHome())
            {
                faults.Add(name + " leads away for good");
            }
        }
        Assert.Empty(faults);
    }

    private void Go(HubState place, string opened)
    {
        object[] parameters = place switch
        {
            HubState.LEVEL_SELECTION => [Wood, Wood._DifficultyLevels[0], Level],
            HubState.PRE_BATTLE => [new SelectedLevelInfo { _Land = Wood, _Difficulty = Wood._DifficultyLevels[0], _Level = Level }],
            _ => [],
        };
        HubStage.Hub.SetState(place, parameters);
        stage.Run.Hand.Wait(1.5f);
        if (opened.Length > 0)
        {
            stage.Run.Tap(opened);
            stage.Run.Hand.Wait(1f);
        }
    }

    /// <summary>What can be pressed now, by its place in the tree. Choices that are made already have nothing more to offer.</summary>
    private static Dictionary<string, UIWidget> Buttons()
    {
        var found = new Dictionary<string, UIWidget>();
        foreach (UIWidget widget in Pressable.All.Where(static widget => widget is not UIToggleButton { pChecked: true }))
        {
            string name = PathOf(widget);
            for (int i = 2; !found.TryAdd(name, widget); i++)
            {
                name = PathOf(widget) + " " + i;
            }
        }
        return found;
    }

    /// <summary>What is seen, but for texts, which change by themselves.</summary>
    private static string Look() => HubStage.Hub.pState + string.Join("\n", Finder.AllOfType<UIWidget>().Where(static widget => widget.pVisibleInHierarchy)
        .Select(static widget => $"{PathOf(widget)} {widget.pState} {widget is UIToggleButton { pChecked: true }}"));

    /// <summary>Fields to write in, and rows that only show something, or as long as nothing is in them.</summary>
    private static bool MayDoNothing(UIWidget widget) =>
        widget is UIEditBox or UiPreBattleAllyDetails or UiPreBattlePowerUpDetails { pData: PowerUp { pQuantity: 0 } } || widget.pData is ItemData || (widget is UiCardThumbnail && widget.pData is not (UserItemData or CharacterData));

    /// <summary>Presses what leads back, as a player does who wants to go home.</summary>
    private bool GoHome()
    {
        for (int i = 0; i < MostSteps && !IsHome; i++)
        {
            UIWidget? way = FindWayBack();
            if (way != null)
            {
                stage.Run.Hand.Tap(way);
            }
            stage.Run.PlayUntil(static () => Finder.ByName("PfUILoadingGears") == null && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen, "the end of a load");
            stage.Run.Hand.Wait(0.5f);
        }
        return IsHome;
    }

    internal static UIWidget? FindWayBack()
    {
        IEnumerable<UIWidget> ways = Runtime.Current.Scenes.Active.Name == "Gameplay"
            ? Finder.AllOfType<UIWidget>().Where(static widget => widget.Name is "Settings" or "Map" or "Yes" or "PfStorySkip(Clone)")
            : [.. Finder.AllOfType<UI>().Select(static screen => screen._BackButton!), .. Finder.AllOfType<UiMainBottomHUD>().Select(static bar => bar._Main)];
        return ways.FirstOrDefault(static way => way != null && way.pInteractableInHierarchy && IsOnTop(way));
    }
}
