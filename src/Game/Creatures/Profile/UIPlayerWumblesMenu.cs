/*
 * Builds one page per creature and reports the current one, so that the profile screen can show
 * its details. Inventory entries are shown at once, whereas records wait until the items of all
 * their species have answered. Each widget keeps its creature in pData, whose type decides which
 * of the two events is raised. An event comes from SelectFirst after loading and from OnFrame when
 * the page changes.
 */
using System.Globalization;
using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>A player's creatures, one on each page.</summary>
public class UIPlayerWumblesMenu : UIMenu
{
    private PageFlip? mPageFlip;
    /// <summary>
    /// The page last reported, counted from 1.
    /// </summary>
    private int mPage = 1;

    /// <summary>The creatures that the menu was last told to show. Species that are loaded late for earlier ones are ignored.</summary>
    private object? mShown;

    /// <summary>Raised with the current creature if the menu shows the player's inventory entries.</summary>
    public event Action<UserItemData>? OnItemSelected;

    /// <summary>Raised with the current creature if the menu shows records.</summary>
    public event Action<WumbleData>? OnWumbleSelected;

    public override void Initialize(UI? parentUI)
    {
        base.Initialize(parentUI);
        mPageFlip = Get<PageFlip>();
    }

    public void LoadMenu(UserItemData[] wumbles)
    {
        mShown = wumbles;
        ClearChildren();
        foreach (UserItemData wumble in wumbles)
        {
            Add(wumble.UserInventoryID.ToString(CultureInfo.InvariantCulture), wumble).SetDetails();
        }
        SelectFirst();
    }

    /// <summary>Shows records, which may be another player's, once their species are loaded.</summary>
    public void LoadMenu(PlayerWumbles playerWumbles)
    {
        // The new array also identifies this call: a later LoadMenu replaces mShown, and the
        // comparison below then fails.
        WumbleData[] wumbles = [.. playerWumbles._Wumbles];
        mShown = wumbles;
        ClearChildren();
        if (wumbles.Length == 0)
        {
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(true);
        var species = new Dictionary<int, ItemData?>();
        // Counts creatures, not species, and is complete before the first load starts. Three
        // creatures of two species need three answers and leave two dictionary entries.
        int pendingCount = wumbles.Length;
        foreach (WumbleData wumble in wumbles)
        {
            ItemData.Load(wumble._Id, (id, item, _) =>
            {
                species[id] = item;
                if (--pendingCount == 0)
                {
                    // Hidden even if the result is no longer wanted, since this call has turned
                    // the gear on.
                    UICursorManager.ShowExclusiveLoadingGear(false);
                    if (this != null && mShown == wumbles)
                    {
                        Show(wumbles, species);
                    }
                }
            });
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mPageFlip != null && mPageFlip.pCurrentPage > 0 && mPageFlip.pCurrentPage != mPage)
        {
            mPage = mPageFlip.pCurrentPage;
            // Page 3 is the widget at index 2. A page without a widget gives null, which raises
            // nothing.
            RaiseSelected(pChildWidgets.ElementAtOrDefault(mPage - 1));
        }
    }

    private void Show(WumbleData[] wumbles, Dictionary<int, ItemData?> species)
    {
        foreach (WumbleData wumble in wumbles)
        {
            UIPlayerWumble entry = Add(wumble._Name ?? "", wumble);
            // A creature whose species didn't load keeps its page without details, so that pages
            // and records stay in the same order.
            if (species.GetValueOrDefault(wumble._Id) is { } item)
            {
                entry.SetDetails(item, wumble);
            }
        }
        SelectFirst();
    }

    private UIPlayerWumble Add(string name, object wumble)
    {
        // The cast requires that the menu's entries are UIPlayerWumble widgets.
        var entry = (UIPlayerWumble)AddWidget(name)!;
        entry.pData = wumble;
        return entry;
    }

    private void SelectFirst()
    {
        // Reset first, so that OnFrame doesn't report page 1 a second time.
        mPage = 1;
        if (pChildWidgets is [var first, ..])
        {
            pSelectedWidget = first;
            RaiseSelected(first);
        }
    }

    private void RaiseSelected(UIWidget? entry)
    {
        switch (entry == null ? null : entry.pData)
        {
            case UserItemData item:
                OnItemSelected?.Invoke(item);
                break;
            case WumbleData wumble:
                OnWumbleSelected?.Invoke(wumble);
                break;
        }
    }
}
