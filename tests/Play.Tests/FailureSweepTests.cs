using System.Collections.Concurrent;
using System.Globalization;
using System.IO;
using Backend.Faults;
using Brindlemoor.Characters;
using Brindlemoor.Creatures;
using Brindlemoor.Events;
using Brindlemoor.GameFlow;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>
/// Whatever request fails, the player reaches the goal or gets a message that leads on. A run without failures collects the requests;
/// then each fails in turn, and all at once. Normally each request fails in one way. QUILLHAVEN_FAULTS=1/1 tests all kinds of
/// failure; 2/8 tests the second eighth, for eight parallel processes.
/// </summary>
public sealed class FailureSweepTests
{
    /// <summary>A character that every player has from the start.</summary>
    private const string HERO = "Ember Fox";

    private static readonly string part = System.Environment.GetEnvironmentVariable("QUILLHAVEN_FAULTS") ?? "";

    /// <summary>Whether all kinds of failure are tested.</summary>
    internal static bool IsThorough => part.Length > 0;

    /// <summary>The buttons from the hub into a battle.</summary>
    private static readonly (string Button, Func<bool> IsReached)[] battleRoute =
    [
        ("Settings", static () => Finder.OfType<UIGameSettings>() != null),
        ("Close", static () => Finder.OfType<UIGameSettings>() == null),
        ("Store", static () => IsAt<UIStore>(HubState.STORE) && Finder.OfType<UIStore>()!.pSelectedCategory is not null),
        ("Stores/List/Summons", static () => IsAt<UIStore>(HubState.STORE) && Finder.ByName("DropRateText") != null),
        ("DropRateText", static () => Finder.AllOfType<UIDropRateInfoDB>().Any(static odds => odds.pVisible)),
        ("Close", static () => IsAt<UIStore>(HubState.STORE) && Finder.OfType<UIDropRateInfoDB>() == null),
        ("Main", static () => IsAt<UiMainHub>(HubState.MAIN)),
        ("RewardButton", static () => IsAt<UIRewards>(HubState.REWARDS)),
        ("Main", static () => IsAt<UiMainHub>(HubState.MAIN)),
        ("World", static () => IsAt<UiWorldMap>(HubState.WORLD_MAP)),
        ("Whisperleaf Wood", static () => IsAt<UiLevelSelect>(HubState.LEVEL_SELECTION) && Finder.OfType<UiLevelSelect>()!._Menu.pChildWidgets.Count > 0),
        ("The First Page", static () => Finder.AllOfType<UiLevelOverview>().Any(static overview => overview.pVisible)),
        ("Go", static () => IsAt<UICharacterInventory>(HubState.PRE_BATTLE)),
        ("Battle", static () => Runtime.Current.Scenes.Active.Name == "Gameplay" && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen),
    ];

    /// <summary>The buttons through the screens of the player's characters, and to the creation of a new one.</summary>
    private static readonly (string Button, Func<bool> IsReached)[] characterRoute =
    [
        ("Team", static () => IsAt<UICharacterInventory>(HubState.INVENTORY)),
        (HERO, static () => Finder.OfType<UICharacterDetails>() != null),
        ("Close", static () => Finder.OfType<UICharacterDetails>() == null && IsAt<UICharacterInventory>(HubState.INVENTORY)),
        ("Main", static () => IsAt<UiMainHub>(HubState.MAIN)),
        ("Codex", static () => Finder.OfType<UICharacterCodex>() != null),
        (HERO, static () => Finder.OfType<UICharacterDetails>() != null),
        ("Close", static () => Finder.OfType<UICharacterDetails>() == null && Finder.AllOfType<UICharacterCodex>().Any(static codex => codex.pVisible)),
        ("Close", static () => Finder.OfType<UICharacterCodex>() == null && IsAt<UiMainHub>(HubState.MAIN)),
        ("Summons", static () => IsAt<UiCharacterSummon>(HubState.SUMMONS)),
        ("Seal", static () => Finder.AllOfType<SummonCharacterEffect>()
            .Any(static reveal => reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation)),
        ("Tap", static () => Finder.OfType<UICharacterDetails>() != null),
        ("Close", static () => Finder.OfType<SummonCharacterEffect>() == null && IsAt<UiCharacterSummon>(HubState.SUMMONS)),
        ("Main", static () => IsAt<UiMainHub>(HubState.MAIN)),
    ];

    /// <summary>The buttons through the screens of the titan event.</summary>
    private static readonly (string Button, Func<bool> IsReached)[] titanRoute =
    [
        ("Titan", static () => Finder.OfType<UISoloTitanEventStory>() != null),
        ("GoOn", static () => IsAt<UISoloTitanEventMain>(HubState.SOLO_TITAN)),
        ("Stats", static () => Finder.OfType<UICharacterDetails>() != null),
        ("Close", static () => Finder.OfType<UICharacterDetails>() == null && IsAt<UISoloTitanEventMain>(HubState.SOLO_TITAN)),
        ("PartyTab", static () => IsAt<UICharacterInventory>(HubState.SOLO_TITAN)),
        ("LadderTab", static () => IsAt<UISoloTitanEventRewards>(HubState.SOLO_TITAN)),
        ("BestTab", static () => IsAt<UISoloTitleEventLeaderboard>(HubState.SOLO_TITAN)),
        ("TitanTab", static () => Finder.OfType<UISoloTitanEventMain>() != null && Finder.OfType<UISoloTitanEventMain>()!.pVisibleInHierarchy),
        ("ToBattle", static () => IsAt<UICharacterInventory>(HubState.SOLO_TITAN_PRE_BATTLE) && Finder.OfType<UiPreBattleProgression>() != null),
        ("Battle", static () => Runtime.Current.Scenes.Active.Name == "Gameplay" && !ResourceManager.pLevelLoading && !ResourceManager.pLevelLoadingScreen),
    ];

    /// <summary>The buttons through the friends screens and the profiles of players.</summary>
    private static readonly (string Button, Func<bool> IsReached)[] friendsRoute =
    [
        ("Friends", static () => IsAt<UIFriends>(HubState.FRIENDS)),
        ("Hazel Inkwell", static () => Finder.OfType<UIPlayerProfile>() != null),
        ("Close", static () => Finder.OfType<UIPlayerProfile>() == null && IsAt<UIFriends>(HubState.FRIENDS)),
        ("BtnAddFriends", static () => Finder.ByName("Invite") != null),
        ("Invite", static () => Finder.OfType<UIInviteFriends>() != null),
        ("Close", static () => Finder.OfType<UIInviteFriends>() == null && IsAt<UIFriends>(HubState.FRIENDS)),
        ("BtnProfile", static () => Finder.OfType<UIPlayerProfile>() != null),
        ("Close", static () => Finder.OfType<UIPlayerProfile>() == null && IsAt<UIFriends>(HubState.FRIENDS)),
        ("Main", static () => IsAt<UiMainHub>(HubState.MAIN)),
    ];

    /// <summary>The buttons to the creature's clothes and back.</summary>
    private static readonly (string Button, Func<bool> IsReached)[] wardrobeRoute =
    [
        ("Figure", static () =>
            IsAt<UIWumbleCustomization>(HubState.CUSTOMIZATION)
                && Finder.AllOfType<UICustomizationMenu>().Any(static clothes => clothes.pChildWidgets.Count > 0)),
        ("Back", static () => IsAt<UiMainHub>(HubState.MAIN)),
    ];

    [Fact]
    public void The_hub_is_reached_whatever_request_fails() => Sweep(static (fault, onRequest) => Start(null, fault, onRequest));

    [Fact]
    public void The_hub_is_reached_with_saved_data_whatever_request_fails()
    {
        DirectoryInfo savedFolder = Directory.CreateTempSubdirectory("quillhaven-kept-");
        Assert.Null(Start(savedFolder, null, null));
        Sweep((fault, onRequest) => Start(savedFolder, fault, onRequest));
        savedFolder.Delete(recursive: true);
    }

    [Fact]
    public void A_battle_is_reached_whatever_request_fails() => Sweep(static (fault, onRequest) => Visit(battleRoute, fault, onRequest));

    [Fact]
    public void The_character_screens_open_whatever_request_fails() => Sweep(static (fault, onRequest) => Visit(characterRoute, fault, onRequest));

    [Fact]
    public void The_friends_screens_open_whatever_request_fails() => Sweep(static (fault, onRequest) => Visit(friendsRoute, fault, onRequest));

    [Fact]
    public void The_wardrobe_opens_whatever_request_fails() => Sweep(static (fault, onRequest) => Visit(wardrobeRoute, fault, onRequest));

    [Fact]
    public void The_titan_battle_is_reached_whatever_request_fails() =>
        Sweep(static (fault, onRequest) => Visit(titanRoute, fault, onRequest, TitanJourneyTests.TimeUntilTitanIsAwake(), TitanJourneyTests.Qualify));

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.CutOff)]
    public void The_player_stays_signed_in_while_the_services_are_down(FaultKind kind)
    {
        using var run = new GameRun();
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        TokenMonitor.pCheckToken = true;
        string token = WebService.pUserToken;
        run.Backend.Faults.Add(new Fault(kind));
        ServerTime.Init(inForceInit: true);
        run.Hand.Wait(300f);
        Assert.Null(player.Reach(() => player.IsHome));
        // The token has not changed, so no message has signed the player out and in again.
        Assert.Equal(token, WebService.pUserToken);
    }

    private static string? Start(DirectoryInfo? savedFolder, Fault? fault, Action<string>? onRequest)
    {
        using var run = new GameRun(userFolder: savedFolder?.FullName);
        AddFault(run, fault, onRequest);
        return new Newcomer(run).Start();
    }

    /// <summary>
    /// Presses the buttons of a route one after another. The cache of preloaded bundles is cleared first, so that every screen has to
    /// be downloaded.
    /// </summary>
    private static string? Visit(
        (string Button, Func<bool> IsReached)[] route, Fault? fault, Action<string>? onRequest, TimeSpan later = default, Action? prepare = null)
    {
        using var run = new GameRun(later: later);
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        prepare?.Invoke();
        run.Hand.Wait(1.5f);
        run.Game.BundleCache.Clear();
        AddFault(run, fault, onRequest);
        bool isOnRoute = true;
        for (int i = 0; i < route.Length && isOnRoute; i++)
        {
            (string button, Func<bool> isReached) = route[i];
            Press(run, button);
            string? problem = player.Reach(isReached);
            if (problem is not null && fault is not null && (UI._GlobalExclusiveUI == null || UI._GlobalExclusiveUI.FindWidget(button) != null))
            {
                // A message may have appeared at the same moment and received the press instead.
                Press(run, button);
                problem = player.Reach(isReached);
            }
            if (problem is not null)
            {
                return $"{problem}, after \"{button}\"";
            }
            // A message may have led back to the hub.
            isOnRoute = isReached();
        }
        return fault is null && !isOnRoute ? "the route was left before its end" : null;
    }

    /// <summary>Presses a button, found by its name, text or path. Many screens have a "Close"; the one in front is preferred.</summary>
    private static void Press(GameRun run, string name)
    {
        UIWidget? button = UI._GlobalExclusiveUI == null ? null : UI._GlobalExclusiveUI.FindWidget(name);
        if (button == null)
        {
            button = Finder.AllOfType<UIWidget>()
                .Where(widget => (widget.Name == name || (widget._Text != null && widget.pText == name)) && widget.pVisibleInHierarchy)
                .MaxBy(static widget => UI._GlobalExclusiveUI != null && widget.Transform.IsSameOrBelow(UI._GlobalExclusiveUI.Transform));
        }
        if (button == null)
        {
            run.Tap(name);
        }
        else
        {
            run.Hand.Tap(button);
        }
    }

    private static void AddFault(GameRun run, Fault? fault, Action<string>? onRequest)
    {
        run.Backend.Faults.RequestReceived += onRequest;
        if (fault is not null)
        {
            run.Backend.Faults.Add(fault);
        }
    }

    /// <summary>
    /// Plays once without a failure to collect the requests, then again with a failure for each of them. <paramref
    /// name="playThrough"/> gets the fault and a handler for requests, and returns null or what went wrong.
    /// </summary>
    internal static void Sweep(Func<Fault?, Action<string>?, string?> playThrough)
    {
        var requests = new ConcurrentDictionary<string, bool>();
        Assert.Null(playThrough(null, path => requests[path] = true));
        List<string> problems = [];
        foreach (Fault fault in Choose([.. requests.Keys.Order(StringComparer.Ordinal), ""]))
        {
            if (playThrough(fault, null) is { } problem)
            {
                problems.Add($"{fault.Kind} for \"{fault.Path}\" {(fault.Times == 1 ? "once" : "always")}: {problem}");
            }
        }
        Assert.True(problems.Count == 0, string.Join("\n", problems));
    }

    private static IEnumerable<Fault> Choose(IReadOnlyList<string> requests)
    {
        Fault[] kinds = [.. Enum.GetValues<FaultKind>().SelectMany(static kind => new[] { new Fault(kind), new Fault(kind, Times: 1) })];
        if (part.Length == 0)
        {
            // Steps of 5 go through all 12 kinds, as 5 and 12 have no common divisor.
            return requests.Select((path, i) => kinds[i * 5 % kinds.Length] with { Path = path });
        }
        return Share(requests.SelectMany(path => kinds.Select(kind => kind with { Path = path })));
    }

    /// <summary>Returns the part of all cases that this process has to test.</summary>
    internal static IEnumerable<T> Share<T>(IEnumerable<T> cases)
    {
        int[] numbers = [.. part.Split('/').Select(static number => int.Parse(number, CultureInfo.InvariantCulture))];
        return cases.Where((_, i) => i % numbers[1] == numbers[0] - 1);
    }

    private static bool IsAt<T>(HubState state) where T : UI =>
        StateManager.pInstance != null && StateManager.pInstance.pState == state && Finder.OfType<T>() != null;
}
