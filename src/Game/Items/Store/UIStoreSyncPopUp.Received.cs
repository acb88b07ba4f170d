using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

// Shows first the item that is being bought, then what the player has received, which is something else for packs and seals.
public partial class UIStoreSyncPopUp
{
    /// <summary>Has a card for each kind of item, and scrolls only if they don't all fit.</summary>
    public UIMenu? _Received;

    /// <summary>Effect behind the bought items.</summary>
    public UIWidget? _Shine;

    /// <summary>Image for received coins; the next one is for gems.</summary>
    public Sprite? _CoinPicture;

    public Sprite? _GemPicture;

    private const int MAX_CARDS_PER_ROW = 3;

    private void ShowOffer(ItemData item)
    {
        Clear();
        AddCard(item, count: 1);
    }

    private void ShowReceived(List<CommonInventoryResponseItem> received)
    {
        Clear();
        if (_Shine != null)
        {
            _Shine.pVisible = true;
        }
        ItemData bought = mPurchase._ItemData;
        bool hasMoney = AddMoney(_CoinPicture, CountMoney(bought, "CoinRedemptionValue")) | AddMoney(_GemPicture, CountMoney(bought, "VCashRedemptionValue"));
        if (hasMoney && received.Count == 0)
        {
            return;
        }
        if (received.Count == 0 || ItemCategory.IsSummonToken(bought))
        {
            // The summons screen shows which character comes out of a seal.
            AddCard(bought, count: 1);
            return;
        }
        PurchaseItemData shownPurchase = mPurchase;
        foreach (IGrouping<int, CommonInventoryResponseItem> itemGroup in received.GroupBy(static entry => entry.ItemID))
        {
            int count = itemGroup.Count();
            ItemData.Load(itemGroup.Key, (_, item, _) =>
            {
                // The next purchase may already have begun.
                if (this != null && item is not null && pVisible && shownPurchase == mPurchase)
                {
                    AddCard(item, count);
                }
            });
        }
    }

    /// <summary>
    /// Returns the coins or gems in a purchase, including those in a pack. They have no inventory entries, so the response doesn't
    /// list them.
    /// </summary>
    private static int CountMoney(ItemData bought, string attribute) => bought.GetAttribute(attribute, 0)
        + (bought.pBundledItems ?? []).Sum(part => part.GetAttribute(attribute, 0) * (bought.GetRelationshipItemQuantity(part.ItemID) ?? 1));

    private bool AddMoney(Sprite? picture, int sum)
    {
        if (sum > 0)
        {
            AddCard(picture, "", sum);
        }
        return sum > 0;
    }

    private void Clear()
    {
        if (_Received != null)
        {
            _Received.ClearChildren();
        }
        if (_Shine != null)
        {
            _Shine.pVisible = false;
        }
    }

    private void AddCard(ItemData item, int count)
    {
        UIWidget? card = AddCard(null, item.ItemName, count);
        if (card != null)
        {
            new StoreItemData(item, 0) { pWidget = card }.LoadResource();
        }
    }

    private UIWidget? AddCard(Sprite? picture, string name, int count)
    {
        UIWidget? card = _Received == null ? null : _Received.AddWidget(name);
        if (card == null)
        {
            return null;
        }
        int cards = _Received!.pChildWidgets.Count;
        if (_Received.pLayoutGroup is GridLayout grid)
        {
            // A few cards are centred, and a single one is enlarged.
            grid.Count = Math.Min(cards, MAX_CARDS_PER_ROW);
            grid.Transform.LocalScale = Vector3.One * (cards == 1 ? 1.6f : 1f);
        }
        card.pText = count > 1 ? (name.Length > 0 ? $"{name} x" : "+") + GameUtilities.FormatNumber(count) : name;
        if (picture != null)
        {
            StoreItemData.ShowPicture(card, picture);
        }
        return card;
    }
}
