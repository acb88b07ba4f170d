using System.Linq;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Items;

// The pictures: first of what is being bought, then of what the player has got, which is something else for packs and seals.
public partial class UIStoreSyncPopUp
{
    /// <summary>A card for each kind of thing; it stays in place as long as all fit.</summary>
    public UIMenu? _Received;

    /// <summary>Shines behind what was bought.</summary>
    public UIWidget? _Shine;

    /// <summary>What a purchase that only fills the purse has brought.</summary>
    public Sprite? _CoinPicture;

    public Sprite? _GemPicture;

    private const int MOST_IN_A_ROW = 3;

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
            // Who comes out of a seal is told by the crystal.
            AddCard(bought, count: 1);
            return;
        }
        PurchaseItemData forPurchase = mPurchase;
        foreach (IGrouping<int, CommonInventoryResponseItem> kind in received.GroupBy(static entry => entry.ItemID))
        {
            int count = kind.Count();
            ItemData.Load(kind.Key, (_, item, _) =>
            {
                // By now the next purchase may have begun.
                if (this != null && item is not null && pVisible && forPurchase == mPurchase)
                {
                    AddCard(item, count);
                }
            });
        }
    }

    /// <summary>Money goes into the purse without an entry of its own, also out of a pack.</summary>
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
            // A few cards lie in the middle, and a single one is large.
            grid.Count = Math.Min(cards, MOST_IN_A_ROW);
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
