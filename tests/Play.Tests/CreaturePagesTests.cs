/*
 * Opens a player's profile on a HubStage with made-up creatures and checks that page, name, level,
 * arrows and loading sign agree. CreateWumbles supplies numbered creatures, Open shows them, and
 * Turn and GetVisibleIndex move between pages and measure which one is in view. The expected texts
 * follow from the index alone, so index 2 must read "Nib 3" and "Lv. 3". After a page change the
 * tests wait for the movement to end before they read anything.
 */
using Backend.Faults;
using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>A player's profile shows one creature on each page, with the details of the visible one.</summary>
public sealed class CreaturePagesTests : IDisposable
{
    private static readonly int[] species = [17001, 17005, 17006, 17007];

    private readonly HubStage stage = new();

    private static UIPlayerProfile Profile => Finder.OfType<UIPlayerProfile>()!;

    private static PageFlip Pages => Profile._UIPlayerWumblesMenu.Get<PageFlip>()!;

    public void Dispose() => stage.Dispose();

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(4)]
    public void Each_page_shows_the_details_of_its_creature(int count)
    {
        Open(count);
        stage.Run.SaveScreenshot($"pages {count}");
        Assert.Equal((count == 0, count > 1), (Profile._NoWumbles!.pVisible, Pages._Next!.pVisible));
        // Without creatures there is still one page, which carries the notice.
        Assert.Equal(Math.Max(count, 1), Pages.pTotalPage);
        for (int i = 0; i < count; i++)
        {
            Assert.Equal(($"Nib {i + 1}", $"Lv. {i + 1}"), (Profile._WumbleName.pText, Profile._WumbleLevel.pText));
            Assert.Equal((i > 0, i < count - 1), (Pages._Previous!.pState == WidgetState.INTERACTIVE, Pages._Next.pState == WidgetState.INTERACTIVE));
            Assert.Equal(i, GetVisibleIndex());
            // On the last page this must change nothing. With 4 creatures the loop below starts at
            // index 2 and expects "Nib 3" after one step back, which fails if this turn had left
            // "Nib 4".
            Turn(Pages._Next);
        }
        stage.Run.SaveScreenshot($"pages {count} last");
        for (int i = count - 2; i >= 0; i--)
        {
            Turn(Pages._Previous!);
            Assert.Equal($"Nib {i + 1}", Profile._WumbleName.pText);
        }
    }

    [Fact]
    public void Loading_other_creatures_replaces_the_pages()
    {
        // The fault has to be in place before the profile opens, since that is when the species
        // are requested.
        stage.Run.Backend.Faults.Add(new Fault(FaultKind.Error, "/GetItem"));
        Open(4);
        UIPlayerWumblesMenu menu = Profile._UIPlayerWumblesMenu;
        // Creatures whose species could not be loaded still have a page.
        Assert.Equal(["Nib 1", "Nib 2", "Nib 3", "Nib 4"], menu.pChildWidgets.Select(static entry => entry.Name));
        stage.Run.Backend.Faults.Clear();
        // Pages are counted from 1. Starting on the last of four makes the smaller menu loaded
        // below deal with a position it does not have.
        Pages.GoTo(4);
        stage.Run.Hand.Wait(1f);

        List<string> selected = [];
        // Both events write to one list, items by their inventory id and creatures by their name,
        // so the last entry tells what was reported most recently.
        menu.OnItemSelected += item => selected.Add($"{item.UserInventoryID}");
        menu.OnWumbleSelected += wumble => selected.Add(wumble._Name!);
        menu.LoadMenu(CreateWumbles(2));
        stage.Run.WaitUntil(() => selected.Count > 0);
        stage.Run.Hand.Wait(1f);
        Assert.Equal((2, 2, selected[^1]), (Pages.pTotalPage, menu.pChildWidgets.Count, $"Nib {GetVisibleIndex() + 1}"));
        selected.Clear();
        // There are two pages now, so page 3 must be ignored without reporting a selection.
        Pages.GoTo(3);
        stage.Run.Hand.Wait(1f);
        Assert.Empty(selected);
        Pages.GoTo(2);
        stage.Run.Hand.Wait(1f);
        Assert.Equal(["Nib 2"], selected);

        UserItemData[] ownCreatures = CommonInventoryData.pInstance.GetItems(ItemCategory.WUMBLE_LEADER)!;
        menu.LoadMenu(ownCreatures);
        stage.Run.Hand.Wait(1f);
        string id = $"{Assert.Single(ownCreatures).UserInventoryID}";
        Assert.Equal((id, id, 0, false), (selected[^1], Assert.Single(menu.pChildWidgets).Name, GetVisibleIndex(), Pages._Next!.pVisible));
        menu.LoadMenu(CreateWumbles(0));
        stage.Run.Hand.Wait(1f);
        Assert.Empty(menu.pChildWidgets);
        Assert.Null(Finder.ByName("PfUILoadingGears"));
    }

    /// <summary>
    /// Index 1 gives inventory id 901, "Nib 2" and level 2. Take limits the result to the four
    /// species, and 0 gives an empty list.
    /// </summary>
    private static PlayerWumbles CreateWumbles(int count) => new()
    {
        _Wumbles = [.. species.Take(count)
            .Select(static (id, i) => new WumbleData { _InventoryID = 900 + i, _Id = id, _Name = $"Nib {i + 1}", _Level = i + 1 })],
    };

    /// <summary>
    /// A hidden arrow is skipped, which lets the theory use the same steps for 0 and 1 creatures.
    /// </summary>
    private void Turn(UIWidget arrow)
    {
        if (arrow.pVisible)
        {
            stage.Run.Hand.Tap(arrow);
            stage.Run.Hand.Wait(0.7f);
        }
    }

    /// <summary>Returns the index of the creature in the middle of the view.</summary>
    private static int GetVisibleIndex()
    {
        // Compares centres with a tolerance of 20 units. The result is -1 if no entry is that
        // close, for example in the middle of a turn.
        UIPlayerWumblesMenu menu = Profile._UIPlayerWumblesMenu;
        return menu.pChildWidgets.FindIndex(entry =>
            Vector2.Distance(entry.pRectTransform.WorldRect.Center, menu._ViewPortRectTransform!.WorldRect.Center) < 20f);
    }

    private void Open(int count)
    {
        stage.Run.PassNotices();
        UIPlayerProfile.DisplayPlayerProfile("c098563f-7e9a-58d9-9dcf-95db57bae5f0", CreateWumbles(count), null);
        stage.WaitFor<UIPlayerProfile>();
        // The loading sign must be gone before the extra second starts, or the pages could be read
        // while they are still being filled.
        stage.Run.WaitUntil(static () => Finder.ByName("PfUILoadingGears") == null);
        stage.Run.Hand.Wait(1f);
    }
}
