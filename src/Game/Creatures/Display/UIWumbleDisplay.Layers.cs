using Veltrix.Ui;

namespace Brindlemoor.Creatures;

// The layers, and what is worn on them.
public partial class UIWumbleDisplay
{
    /// <summary>Stands for the species in the paths of pictures.</summary>
    public const string SPECIES = "[species]";

    public ElementRect? _BackgroundsParent;
    public ElementRect? _ForegroundsParent;
    public ElementRect? _PartsParent;

    /// <summary>The pictures of such items are the same for all species.</summary>
    public int _BackgroundItemCategory = 587;

    /// <summary>Puts one item on.</summary>
    /// <param name="wumble">The species.</param>
    public void SetWumbleDisplay(ItemData wumble, ItemData item)
    {
    }

    /// <summary>Shows the present creature with an item in place of what it wears there.</summary>
    public void PreviewItem(ItemData previewItem)
    {
    }

    /// <summary>Takes one item off; the others stay.</summary>
    /// <param name="wumble">The species.</param>
    public void ResetWumbleDisplay(ItemData wumble, ItemData removedItem, List<ItemData> otherItems)
    {
    }

    /// <summary>Takes off what is worn of a category.</summary>
    public void ResetWumbleDisplay(int categoryId)
    {
    }

    /// <summary>Shows nothing any more, and lets the pictures go.</summary>
    public void ResetData()
    {
    }

    public UIWidget? GetPartWidget(string partType) => null;

    /// <summary>Without what stands before and behind it, the creature has the whole space.</summary>
    public void DisplayNonParts(bool showNonParts)
    {
    }
}
