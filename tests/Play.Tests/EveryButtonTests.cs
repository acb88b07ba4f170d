using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;
using Brindlemoor.Screens;
using Veltrix.Ui;
using static Play.Tests.Pressable;

namespace Play.Tests;

/// <summary>
/// Presses every button between the hub and the battle, including buttons added after this test was written. Each must have an
/// effect, and the player must be able to return to the hub.
/// </summary>
public sealed class EveryButtonTests : IDisposable
{
    private const int MaxSteps = 10;

    private readonly HubStage stage = new();

    private static LandData Wood => GameData.pInstance!._LandData[0];

    private static LevelData Level => Wood._DifficultyLevels[0]._Levels[0];

    internal static bool IsHome =>
        HubStage.Hub.pState == HubState.MAIN && Finder.OfType<UiMainHub>() != null && IsOnTop(Finder.OfType<UiMainHub>()!._BtnWorld!);

    public void Dispose() => stage.Dispose();

    /// <param name="firstButton">Button that is pressed first; then only the buttons that this adds are tested. Empty for none.</param>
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
    public void Every_button_has_an_effect_and_the_hub_can_be_reached_again(HubState state, string firstButton = "")
    {
        var progress = new PlayerProgress();
        progress.UpdateLandProgress(levelIndex: 2, landIndex: 0);
        progress.SavePlayerProgress(syncToServer: true);
        stage.Run.Hand.FrameSeconds = 0.05f;
        NoticeRun.ReenterHub();
        stage.Run.PassNotices();
        GoTo(state, "");
        IEnumerable<string> buttonsBefore = firstButton.Length > 0 ? FindButtons().Keys : [];
        GoHome();
        GoTo(state, firstButton);
        stage.Run.SaveScreenshot($"every {state} {firstButton}", after: 0f);
        string[] names = [.. FindButtons().Keys.Except(buttonsBefore)];
        GoHome();
        Assert.NotEmpty(names);
        var problems = new List<string>();
        foreach (string name in names)
        {
            GoTo(state, firstButton);
            if (!FindButtons().TryGetValue(name, out UIWidget? button))
            {
                problems.Add(name + " is gone");
                continue;
            }
            string screenBefore = DescribeScreen();
            bool mayDoNothing = MayDoNothing(button);
            stage.Run.Hand.Tap(button);
            stage.Run.Hand.Wait(1f);
            if (!mayDoNothing && screenBefore == DescribeScreen())
            {
                problems.Add(name + " does nothing");
            }
            if (!GoHome())
            {
                problems.Add(name + " leads away from the hub for good");
            }
        }
        Assert.Empty(problems);
    }

    private void GoTo(HubState state, string firstButton)
    {
        object[] parameters = state switch
        {
            HubState.LEVEL_SELECTION => [Wood, Wood._DifficultyLevels[0], Level],
            HubState.PRE_BATTLE => [new SelectedLevelInfo { _Land = Wood, _Difficulty = Wood._DifficultyLevels[0], _Level = Level }],
            _ => [],
        };
        HubStage.Hub.SetState(state, parameters);
        stage.Run.Hand.Wait(1.5f);
        if (firstButton.Length > 0)
        {
            stage.Run.Tap(firstButton);
            stage.Run.Hand.Wait(1f);
        }
    }

    /// <summary>Returns the buttons that can be pressed now, by their path. Toggles that are already on are left out, as pressing them does nothing.</summary>
    private static Dictionary<string, UIWidget> FindButtons()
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

    /// <summary>Describes the visible widgets without their texts, which may change by themselves.</summary>
    private static string DescribeScreen() =>
        HubStage.Hub.pState + string.Join("\n", Finder.AllOfType<UIWidget>()
            .Where(static widget => widget.pVisibleInHierarchy)
            .Select(static widget => $"{PathOf(widget)} {widget.pState} {widget is UIToggleButton { pChecked: true }}"));

    /// <summary>Whether pressing the widget may have no effect: input fields, rows that only show something, and empty rows.</summary>
    private static bool MayDoNothing(UIWidget widget) =>
        widget is UIEditBox or UiPreBattleAllyDetails or UiPreBattlePowerUpDetails { pData: PowerUp { pQuantity: 0 } }
            || widget.pData is ItemData
            || (widget is UiCardThumbnail && widget.pData is not (UserItemData or CharacterData));

    /// <summary>Presses back buttons until the player is in the hub. Returns false if that fails.</summary>
    private bool GoHome()
    {
        for (int i = 0; i < MaxSteps && !IsHome; i++)
        {
            UIWidget? backButton = FindBackButton();
            if (backButton != null)
            {
                stage.Run.Hand.Tap(backButton);
            }
            stage.Run.WaitUntil(static () =>
                Finder.ByName("PfUILoadingGears") == null && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen);
            stage.Run.Hand.Wait(0.5f);
        }
        return IsHome;
    }

    internal static UIWidget? FindBackButton()
    {
        IEnumerable<UIWidget> backButtons = Runtime.Current.Scenes.Active.Name == "Gameplay"
            ? Finder.AllOfType<UIWidget>().Where(static widget => widget.Name is "Settings" or "Map" or "Yes" or "PfStorySkip(Clone)")
            : [.. Finder.AllOfType<UI>().Select(static screen => screen._BackButton!), .. Finder.AllOfType<UiMainBottomHUD>().Select(static bar => bar._Main)];
        return backButtons.FirstOrDefault(static backButton => backButton != null && backButton.pInteractableInHierarchy && IsOnTop(backButton));
    }
}
