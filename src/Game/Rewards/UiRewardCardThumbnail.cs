using System.Linq;
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The card of a reward: a character, another item, coins or gems.</summary>
public class UiRewardCardThumbnail : UiCardThumbnail
{
    public UIWidget? _Quantity;

    /// <summary>Shows a character's name below the card, because its card shows the level where others show the name.</summary>
    public UIWidget? _HeroName;

    public Sprite? _CoinSprite;
    public Sprite? _VCashSprite;

    /// <summary>The inventory entries that are removed when the card is sold.</summary>
    public IReadOnlyList<UserItemData> pEntries { get; private set; } = [];

    public bool pIsCharacter => pData is UserItemData entry && ItemCategory.IsCharacter(entry.Item);

    /// <summary>Whether the card can be sold: it must be a character with an inventory entry on the server.</summary>
    public bool pCanBeSold => pIsCharacter && pEntries.Count > 0;

    public void Setup(RewardData inData)
    {
        ResetCardThumbnail();
        pData = null;
        pEntries = [.. inData.pEntries.Where(static entry => entry.UserInventoryID > 0)];
        SetVisible(_Quantity, false);
        SetVisible(_HeroName, false);
        if (inData.pType is RewardCategory.CASH or RewardCategory.VCASH)
        {
            ShowMoney(inData);
        }
        else if (inData is { pType: RewardCategory.ITEM, pItemData: UserItemData entry })
        {
            Setup(entry, loadIcon: true);
            if (ItemCategory.IsAscendMaterial(entry.Item))
            {
                // Materials have no level, so the name is shown.
                SetVisible(_NameWidget, true);
            }
            else if (pIsCharacter && _HeroName != null)
            {
                _HeroName.pVisible = true;
                _HeroName.pText = entry.Item.ItemName ?? "";
            }
            // If the item contains money, the amount is shown.
            int money = Math.Max(entry.Item.GetCoinValue(), entry.Item.GetVCashValue()) * Math.Max(inData.pQuantity, 1);
            if ((money > 0 || inData.pQuantity > 1) && _Quantity != null)
            {
                _Quantity.pVisible = true;
                _Quantity.pText = money > 0 ? "+" + GameUtilities.FormatNumber(money) : "x" + GameUtilities.FormatNumber(inData.pQuantity);
            }
        }
    }

    private void ShowMoney(RewardData money)
    {
        pData = money;
        Sprite? picture = money.pType == RewardCategory.CASH ? _CoinSprite : _VCashSprite;
        if (_Icon != null)
        {
            if (_Icon._Background != null)
            {
                _Icon.pSprite = picture;
            }
            else if (_Icon._RawImageBackground != null)
            {
                _Icon.pTexture = picture == null ? null : picture.Texture;
            }
            _Icon.pVisible = true;
        }
        if (_LevelWidget != null)
        {
            _LevelWidget.pVisible = true;
            string unit = money.pType == RewardCategory.CASH ? " COIN" : " GEM";
            _LevelWidget.pText = GameUtilities.FormatNumber(money.pQuantity) + unit + (money.pQuantity == 1 ? "" : "S");
        }
        if (_StarTemplate != null)
        {
            _StarTemplate.Owner.IsActive = false;
        }
        Show(_Mask, true);
        SetVisible(_NameWidget, false);
    }
}
