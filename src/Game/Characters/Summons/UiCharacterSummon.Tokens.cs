/*
 * Sorts the player's summon tokens by kind and shows how many of each are left. ListTokens refills
 * the widgets' lists from the inventory through AddToken, and UpdateCounts then drops used-up
 * entries and sets the numbers and hints. The dragging code lowers only the shown number; its
 * reset calls UpdateCounts, which restores the real sum.
 */
using System.Globalization;
using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Each kind of token has a widget, whose data is the list of the player's entries of that kind. Its child is the picture that is
// dragged.
public partial class UiCharacterSummon
{
    public UIWidget? _CommonTokenWidget;
    public UIWidget? _RareTokenWidget;
    public UIWidget? _EpicTokenWidget;
    public UIWidget? _LegendaryTokenWidget;
    public UIWidget? _GrandTokenWidget;

    /// <summary>
    /// The order matters: the drag hint starts at the first active widget, so common tokens come
    /// before rare ones.
    /// </summary>
    private UIWidget?[] pTokenWidgets => [_CommonTokenWidget, _RareTokenWidget, _EpicTokenWidget, _LegendaryTokenWidget, _GrandTokenWidget];

    /// <summary>
    /// Stores a new list in the widget if it has none, so changes to the returned list persist.
    /// </summary>
    private static List<UserItemData> GetTokens(UIWidget widget)
    {
        if (widget.pData is not List<UserItemData> tokens)
        {
            widget.pData = tokens = [];
        }
        return tokens;
    }

    private void ListTokens()
    {
        mLastAddedCount = CommonInventoryData.pInstance.pAddedCount;
        foreach (UIWidget? widget in pTokenWidgets)
        {
            if (widget != null)
            {
                GetTokens(widget).Clear();
            }
        }
        foreach (UserItemData token in CommonInventoryData.pInstance.GetItems(ItemCategory.SUMMON_TOKEN) ?? [])
        {
            AddToken(token, updateCount: false);
        }
        UpdateCounts();
    }

    /// <summary>
    /// The first matching category wins; null if none matches or its widget is not set.
    /// </summary>
    private UIWidget? FindWidgetFor(ItemData token) =>
        token.HasCategory(ItemCategory.COMMON_SUMMON_TOKEN) ? _CommonTokenWidget
        : token.HasCategory(ItemCategory.RARE_SUMMON_TOKEN) ? _RareTokenWidget
        : token.HasCategory(ItemCategory.EPIC_SUMMON_TOKEN) ? _EpicTokenWidget
        : token.HasCategory(ItemCategory.LEGENDARY_SUMMON_TOKEN) ? _LegendaryTokenWidget
        : token.HasCategory(ItemCategory.GRAND_SUMMON_TOKEN) ? _GrandTokenWidget
        : null;

    private void AddToken(UserItemData token, bool updateCount)
    {
        UIWidget? widget = FindWidgetFor(token.Item);
        if (widget == null)
        {
            return;
        }
        List<UserItemData> tokens = GetTokens(widget);
        // A second copy of an entry would count its quantity twice.
        if (!tokens.Exists(held => held.UserInventoryID == token.UserInventoryID))
        {
            tokens.Add(token);
        }
        if (updateCount)
        {
            UpdateCount(widget);
        }
    }

    private void UpdateCounts()
    {
        int count = 0;
        foreach (UIWidget? widget in pTokenWidgets)
        {
            count += widget == null ? 0 : UpdateCount(widget);
        }
        SetVisible(_NoTokens, count == 0);
        SetVisible(_TapHint, count > 0);
    }

    private static int UpdateCount(UIWidget widget)
    {
        List<UserItemData> tokens = GetTokens(widget);
        // TryPickUp takes the first entry, so an empty one must not stay in front. Quantities 0, 2
        // and 3 leave two entries and give 5.
        tokens.RemoveAll(static token => token.Quantity < 1);
        int count = tokens.Sum(static token => token.Quantity);
        ShowCount(widget, count);
        return count;
    }

    private static void ShowCount(UIWidget widget, int count)
    {
        if (widget._Text != null)
        {
            widget.pText = count.ToString(CultureInfo.InvariantCulture);
        }
        // An inactive widget is also skipped by the drag hint.
        widget.Owner.IsActive = count > 0;
    }
}
