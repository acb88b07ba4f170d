using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>One reward of a tier. A character is shown with its stars, and its details can be opened.</summary>
public class UISoloTitanEventRewardItem : UIWidget
{
    public UIWidget? _StarsParent;
    public UIWidget? _StarTemplate;

    /// <summary>Image of a star that the character doesn't have yet; if it is null, such stars are tinted.</summary>
    public Sprite? _DisabledSprite;
    public Color _DisabledStarColor = new(0f, 0f, 0f);
    public UIWidget? _QuantityHolder;

    public int _MaxStars { get; private set; }

    public int _Stars { get; private set; }

    /// <summary>Shows an item from a bundle.</summary>
    public void Show(ItemData item, ItemData bundle)
    {
        Owner.IsActive = true;
        pVisible = true;
        CharacterInfo.SetImage(this, item.IconName.Trim());
        pText = item.IsVCash() ? GameUtilities.FormatNumber(item.GetVCashValue()) : item.IsCoin() ? GameUtilities.FormatNumber(item.GetCoinValue()) : "";
        if (_QuantityHolder != null)
        {
            int? quantity = bundle.GetRelationshipItemQuantity(item.ItemID);
            _QuantityHolder.pText = $"X{(ItemCategory.CountBattleTokens(item, quantity ?? 1) is > 0 and var tokens ? tokens : quantity)}";
        }
        if (ItemCategory.IsCharacter(item))
        {
            (int star, float level) = (1, 1f);
            ItemManager.GetStarLevelStat(ref star, ref level, item, bundle);
            pData = CharacterData.GetDataForItemId(item.ItemID, (int)level, (StarLevel)star);
            ShowStars(DataManager.pInstance!.GetCharacterStats(item.ItemID)?._MaxStarLevel ?? 0, star);
        }
    }

    /// <summary>Shows the same reward as another widget.</summary>
    public void Show(UISoloTitanEventRewardItem other)
    {
        Owner.IsActive = true;
        pSprite = other.pSprite;
        pText = other.pText.Length > 0 || other._QuantityHolder == null ? other.pText : other._QuantityHolder.pText;
        if (other._Stars > 0)
        {
            ShowStars(other._MaxStars, other._Stars);
        }
    }

    public void ShowStars(int maxStar, int starLevel)
    {
        (_MaxStars, _Stars) = (maxStar, starLevel);
        StarRow.Show(_StarsParent, _StarTemplate, maxStar, starLevel, _DisabledSprite, _DisabledStarColor);
    }
}
