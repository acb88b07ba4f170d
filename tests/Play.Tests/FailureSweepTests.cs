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
/// Whatever fails on the player's way, it leads to its end or to a message that leads on. A healthy walk tells which
/// requests there are; each of them then fails in turn, and so do all at once. A usual run meets each request with one kind
/// of failure. QUILLHAVEN_FAULTS=1/1 tries all kinds; 2/8 the second eighth, for eight processes side by side.
/// </summary>
public sealed class FailureSweepTests
{
    /// <summary>Everybody begins with this one.</summary>
    private const string HERO = "Ember Fox";

    private static readonly string part = System.Environment.GetEnvironmentVariable("QUILLHAVEN_FAULTS") ?? "";

    /// <summary>All kinds of failure are tried.</summary>
    internal static bool IsThorough => part.Length > 0;

    /// <summary>The way from the forest into a battle.</summary>
    private static readonly (string Button, Func<bool> IsThere)[] places =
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

    /// <summary>The way to the player's characters, past all that there are, and to a new one.</summary>
    private static readonly (string Button, Func<bool> IsThere)[] characters =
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
        ("Seal", static () => Finder.AllOfType<SummonCharacterEffect>().Any(static reveal => reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation)),
        ("Tap", static () => Finder.OfType<UICharacterDetails>() != null),
        ("Close", static () => Finder.OfType<SummonCharacterEffect>() == null && IsAt<UiCharacterSummon>(HubState.SUMMONS)),
        ("Main", static () => IsAt<UiMainHub>(HubState.MAIN)),
    ];

    /// <summary>The way to the titan, past all that is told of it.</summary>
    private static readonly (string Button, Func<bool> IsThere)[] titans =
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

    /// <summary>The way to the player's friends, and to everything that is told of players.</summary>
    private static readonly (string Button, Func<bool> IsThere)[] friends =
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

    /// <summary>The way to the creature's clothes.</summary>
    private static readonly (string Button, Func<bool> IsThere)[] wardrobe =
    [
        ("Figure", static () => IsAt<UIWumbleCustomization>(HubState.CUSTOMIZATION) && Finder.AllOfType<UICustomizationMenu>().Any(static clothes => clothes.pChildWidgets.Count > 0)),
        ("Back", static () => IsAt<UiMainHub>(HubState.MAIN)),
    ];

    [Fact]
    public void Leads_into_the_forest() => Sweep(static (fault, asked) => Start(null, fault, asked));

    [Fact]
    public void Leads_into_the_forest_with_what_an_earlier_start_kept()
    {
        DirectoryInfo kept = Directory.CreateTempSubdirectory("quillhaven-kept-");
        Assert.Null(Start(kept, null, null));
        Sweep((fault, asked) => Start(kept, fault, asked));
        kept.Delete(recursive: true);
    }

    [Fact]
    public void Leads_through_the_places_of_the_forest() => Sweep(static (fault, asked) => Visit(places, fault, asked));

    [Fact]
    public void Leads_around_the_characters_and_to_a_new_one() => Sweep(static (fault, asked) => Visit(characters, fault, asked));

    [Fact]
    public void Leads_to_friends_and_their_profiles() => Sweep(static (fault, asked) => Visit(friends, fault, asked));

    [Fact]
    public void Leads_to_the_wardrobe() => Sweep(static (fault, asked) => Visit(wardrobe, fault, asked));

    [Fact]
    public void Leads_to_the_titan() => Sweep(static (fault, asked) => Visit(titans, fault, asked, TitanJourneyTests.WhileATitanIsAwake(), TitanJourneyTests.Qualify));

    [Theory]
    [InlineData(FaultKind.Error)]
    [InlineData(FaultKind.NoAnswer)]
    [InlineData(FaultKind.HangUp)]
    [InlineData(FaultKind.CutOff)]
    public void The_player_stays_in_the_forest_while_the_services_are_away(FaultKind kind)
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
        // No message has led them out and in again.
        Assert.Equal(token, WebService.pUserToken);
    }

    private static string? Start(DirectoryInfo? kept, Fault? fault, Action<string>? asked)
    {
        using var run = new GameRun(userFolder: kept?.FullName);
        Arm(run, fault, asked);
        return new Newcomer(run).Start();
    }

    /// <summary>Goes from place to place while nothing is kept that was downloaded ahead.</summary>
    private static string? Visit((string Button, Func<bool> IsThere)[] places, Fault? fault, Action<string>? asked, TimeSpan later = default, Action? prepare = null)
    {
        using var run = new GameRun(later: later);
        var player = new Newcomer(run);
        Assert.Null(player.Start());
        prepare?.Invoke();
        run.Hand.Wait(1.5f);
        run.Game.BundleCache.Clear();
        Arm(run, fault, asked);
        bool isOnItsWay = true;
        for (int i = 0; i < places.Length && isOnItsWay; i++)
        {
            (string button, Func<bool> isThere) = places[i];
            Press(run, button);
            string? trouble = player.Reach(isThere);
            if (trouble is not null && fault is not null && (UI._GlobalExclusiveUI == null || UI._GlobalExclusiveUI.FindWidget(button) != null))
            {
                // A message may have come just as the button was pressed, and taken the press.
                Press(run, button);
                trouble = player.Reach(isThere);
            }
            if (trouble is not null)
            {
                return $"{trouble}, after \"{button}\"";
            }
            // A message may lead back into the forest.
            isOnItsWay = isThere();
        }
        return fault is null && !isOnItsWay ? "the way does not lead to its end" : null;
    }

    /// <summary>Presses a button by its name, its text or its path. Many screens have a "Close": the one in front is meant.</summary>
    private static void Press(GameRun run, string name)
    {
        UIWidget? button = UI._GlobalExclusiveUI == null ? null : UI._GlobalExclusiveUI.FindWidget(name);
        if (button == null)
        {
            button = Finder.AllOfType<UIWidget>().Where(widget => (widget.Name == name || (widget._Text != null && widget.pText == name)) && widget.pVisibleInHierarchy)
                .MaxBy(static widget => UI._GlobalExclusiveUI != null && widget.Transform.IsBelow(UI._GlobalExclusiveUI.Transform));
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

    private static void Arm(GameRun run, Fault? fault, Action<string>? asked)
    {
        run.Backend.Faults.Asked += asked;
        if (fault is not null)
        {
            run.Backend.Faults.Add(fault);
        }
    }

    internal static void Sweep(Func<Fault?, Action<string>?, string?> walk)
    {
        var asked = new ConcurrentDictionary<string, bool>();
        Assert.Null(walk(null, path => asked[path] = true));
        List<string> stuck = [];
        foreach (Fault fault in Choose([.. asked.Keys.Order(StringComparer.Ordinal), ""]))
        {
            if (walk(fault, null) is { } trouble)
            {
                stuck.Add($"{fault.Kind} for \"{fault.Path}\" {(fault.Times == 1 ? "once" : "always")}: {trouble}");
            }
        }
        Assert.True(stuck.Count == 0, string.Join("\n", stuck));
    }

    private static IEnumerable<Fault> Choose(IReadOnlyList<string> requests)
    {
        Fault[] kinds = [.. Enum.GetValues<FaultKind>().SelectMany(static kind => new[] { new Fault(kind), new Fault(kind, Times: 1) })];
        if (part.Length == 0)
        {
            // Five and twelve have no common divisor: all kinds have their turn.
            return requests.Select((path, i) => kinds[i * 5 % kinds.Length] with { Path = path });
        }
        return Share(requests.SelectMany(path => kinds.Select(kind => kind with { Path = path })));
    }

    /// <summary>The share of all cases that is to be tried.</summary>
    internal static IEnumerable<T> Share<T>(IEnumerable<T> cases)
    {
        int[] numbers = [.. part.Split('/').Select(static number => int.Parse(number, CultureInfo.InvariantCulture))];
        return cases.Where((_, i) => i % numbers[1] == numbers[0] - 1);
    }

    private static bool IsAt<T>(HubState place) where T : UI => StateManager.pInstance != null && StateManager.pInstance.pState == place && Finder.OfType<T>() != null;
}
