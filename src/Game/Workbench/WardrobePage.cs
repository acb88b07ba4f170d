/*
 * Loads species and clothes by ID, then shows one species wearing at most one chosen item per
 * category. LoadContent must finish loading the items before it creates the display, whose
 * callback makes the page interactive. After that, clicks change the species, the worn items or
 * the animation. Show rebuilds the whole outfit from the stored choices, so clothes stay on when
 * the species changes.
 */
using System.Linq;
using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Tries on everything that creatures can wear, on each species and with all animations.</summary>
public class WardrobePage : GuestPage
{
    /// <summary>Item IDs of the species.</summary>
    public int[] _Species = [];
    public int[] _Clothes = [];
    public UIWidget _Stage;

    /// <summary>
    /// Loaded items by ID; an ID whose load gave no item is absent.
    /// </summary>
    private readonly Dictionary<int, ItemData> mItems = [];
    /// <summary>
    /// Worn item by category, with null for a category that was cycled back to nothing.
    /// </summary>
    private readonly Dictionary<int, ItemData?> mWorn = [];
    private UIWumbleDisplay? mDisplay;
    private int mPendingCount;
    private int mSpeciesIndex;

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        switch (widget.Name)
        {
            case "Next":
                mSpeciesIndex = (mSpeciesIndex + 1) % _Species.Length;
                Show();
                break;
            case "Fall":
                mDisplay!.ShowDead(!mDisplay.pAnimator!.GetBool("bDie"));
                break;
            case "Attack" or "Cheer" or "Spawn":
                mDisplay!.SetAnimationTrigger("t" + widget.Name);
                break;
            default:
                // Buttons for clothes are named with their category's number; other names do
                // nothing.
                if (int.TryParse(widget.Name, out int category))
                {
                    PutOnNext(category);
                }
                break;
        }
    }

    protected override IEnumerator LoadContent()
    {
        GameData.Init();
        yield return Wait.Until(static () => GameData.pIsReady);
        // Set before the first load, so that a callback that comes at once is counted too.
        mPendingCount = _Species.Length + _Clothes.Length;
        foreach (int id in (int[])[.. _Species, .. _Clothes])
        {
            ItemData.Load(id, (_, item, _) =>
            {
                // Counts down even without an item, so a failed load doesn't block the wait.
                mPendingCount--;
                if (item is not null)
                {
                    mItems[id] = item;
                }
            });
        }
        yield return Wait.Until(() => mPendingCount == 0);
        // Show looks up species without a check, so all must be present; missing clothes are
        // merely skipped.
        if (Array.TrueForAll(_Species, mItems.ContainsKey))
        {
            UIWumbleDisplay.Load(
                (display, _) =>
                {
                    mDisplay = display;
                    pState = WidgetState.INTERACTIVE;
                    PutOnNext(ItemCategory.BACKGROUND);
                },
                _Stage,
                null,
                showNonParts: true);
        }
    }

    /// <summary>Puts on the next item of a category; after the last one, nothing is worn.</summary>
    private void PutOnNext(int category)
    {
        List<ItemData> pieces =
            [.. Array.FindAll(_Clothes, id => mItems.TryGetValue(id, out ItemData? item) && item.HasCategory(category)).Select(id => mItems[id])];
        // With two pieces, the index goes from 0 to 1 to 2; 2 is past the end, so null is stored
        // and the next click starts at 0.
        int next = mWorn.GetValueOrDefault(category) is { } worn ? pieces.IndexOf(worn) + 1 : 0;
        mWorn[category] = next < pieces.Count ? pieces[next] : null;
        Show();
    }

    private void Show()
    {
        ItemData species = mItems[_Species[mSpeciesIndex]];
        List<ItemData> worn = [.. mWorn.Values.OfType<ItemData>()];
        mDisplay!.SetWumbleDisplay(species);
        worn.ForEach(item => mDisplay.SetWumbleDisplay(species, item));
        ShowReport(string.Join(", ", worn.Select(static item => item.ItemName).Prepend(species.ItemName)));
    }
}
