using System.Linq;
using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Workbench;

/// <summary>Tries everything on that creatures can wear, on each species and in all motions.</summary>
public class WardrobePage : GuestPage
{
    /// <summary>The items of the species.</summary>
    public int[] _Species = [];
    public int[] _Clothes = [];
    public UIWidget _Stage;

    private readonly Dictionary<int, ItemData> mItems = [];
    private readonly Dictionary<int, ItemData?> mWorn = [];
    private UIWumbleDisplay? mDisplay;
    private int mAwaited;
    private int mAt;

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        switch (widget.Name)
        {
            case "Next":
                mAt = (mAt + 1) % _Species.Length;
                Show();
                break;
            case "Fall":
                mDisplay!.ShowDead(!mDisplay.pMotion!.GetBool("bDie"));
                break;
            case "Attack" or "Cheer" or "Spawn":
                mDisplay!.Act("t" + widget.Name);
                break;
            default:
                if (int.TryParse(widget.Name, out int category))
                {
                    Change(category);
                }
                break;
        }
    }

    protected override IEnumerator Enter()
    {
        GameData.Init();
        yield return Wait.Until(static () => GameData.pIsReady);
        mAwaited = _Species.Length + _Clothes.Length;
        foreach (int id in (int[])[.. _Species, .. _Clothes])
        {
            ItemData.Load(id, (_, item, _) =>
            {
                mAwaited--;
                if (item is not null)
                {
                    mItems[id] = item;
                }
            });
        }
        yield return Wait.Until(() => mAwaited == 0);
        if (Array.TrueForAll(_Species, mItems.ContainsKey))
        {
            UIWumbleDisplay.Load(
                (display, _) =>
                {
                    mDisplay = display;
                    pState = WidgetState.INTERACTIVE;
                    Change(ItemCategory.BACKGROUND);
                },
                _Stage,
                null,
                showNonParts: true);
        }
    }

    /// <summary>Puts the next piece of a category on; after the last one comes none.</summary>
    private void Change(int category)
    {
        List<ItemData> pieces = [.. Array.FindAll(_Clothes, id => mItems.TryGetValue(id, out ItemData? item) && item.HasCategory(category)).Select(id => mItems[id])];
        int next = mWorn.GetValueOrDefault(category) is { } worn ? pieces.IndexOf(worn) + 1 : 0;
        mWorn[category] = next < pieces.Count ? pieces[next] : null;
        Show();
    }

    private void Show()
    {
        ItemData species = mItems[_Species[mAt]];
        List<ItemData> worn = [.. mWorn.Values.OfType<ItemData>()];
        mDisplay!.SetWumbleDisplay(species);
        worn.ForEach(item => mDisplay.SetWumbleDisplay(species, item));
        Tell(string.Join(", ", worn.Select(static item => item.ItemName).Prepend(species.ItemName)));
    }
}
