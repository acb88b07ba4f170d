/*
 * Shows one bonus day with its label, its reward and whether it is claimable, claimed or still to
 * come. UIDailyBonus sets pUIDailyBonus and then calls SetUp, which derives the state from the
 * streak and fills the thumbnail. Items load asynchronously and arrive in OnItemDataReady, while
 * gems and coins are shown at once. After a claim the calendar calls ShowClaimState again.
 */
using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>One day in the calendar of the login bonus.</summary>
public class UIDailyBonusItem : UIWidget
{
    public UIWidget _Highlight;
    public UIWidget _CheckMark;
    public UIWidget _Quantity;
    public UIWidget _ClaimButton;
    public UiCardThumbnail _UiCardThumbnail;

    public UIDailyBonus? pUIDailyBonus { get; set; }

    public void SetUp(DailyBonus dailyBonus)
    {
        if (pUIDailyBonus == null || DailyBonusAndPromo.pInstance is not { } bonus)
        {
            return;
        }
        pText = pUIDailyBonus._DayCount.GetLocalizedString().Replace("{0}", $"{dailyBonus.Day}");
        // pDayCount is the day that can be claimed, or 0 if there is none. With pDayCount and
        // pCurrentDayCount both 5, day 5 is claimable and days 1 to 4 are done. With pDayCount 0,
        // day 5 is done too.
        bool isClaimable = dailyBonus.Day == bonus.pDayCount;
        bool isDone = !isClaimable && (dailyBonus.Day < bonus.pCurrentDayCount || (bonus.pDayCount == 0 && dailyBonus.Day <= bonus.pCurrentDayCount));
        ShowClaimState(isClaimable, isDone);
        if (dailyBonus.IconRes.Length > 0)
        {
            // The bonus has its own icon, so the single rewards are not shown.
            ItemManager.CreateBundleItemData(dailyBonus.IconRes, _UiCardThumbnail._Icon!, showLoadingItem: false);
            return;
        }
        foreach (DailyBonusRewards reward in dailyBonus.Rewards)
        {
            switch (reward.Type.ToUpperInvariant())
            {
                case "ITEM":
                    // The reward travels along as user data, because OnItemDataReady needs its
                    // quantity.
                    ItemData.Load(reward.Value, OnItemDataReady, reward);
                    break;
                case "GEMS":
                    ShowMoney(pUIDailyBonus._GemsIcon, pUIDailyBonus._GemsCount, reward.Quantity);
                    break;
                case "COINS":
                    ShowMoney(pUIDailyBonus._CoinsIcon, pUIDailyBonus._CoinsCount, reward.Quantity);
                    break;
            }
        }
    }

    /// <summary>Shows whether the day's bonus can be claimed now or was claimed.</summary>
    public void ShowClaimState(bool isClaimable, bool isDone)
    {
        _ClaimButton.pVisible = isClaimable;
        _Highlight.pVisible = isClaimable;
        _CheckMark.pVisible = isDone;
        // UIDailyBonus also reads this state: it takes DISABLED as claimed when it looks for the
        // day to scroll to.
        pState = isClaimable ? WidgetState.INTERACTIVE : isDone ? WidgetState.DISABLED : WidgetState.NOT_INTERACTIVE;
    }

    public void OnItemDataReady(int itemID, ItemData? dataItem, object? inUserData)
    {
        // The calendar may have been closed or refilled while the item was loading.
        if (this == null || dataItem is null)
        {
            return;
        }
        // A character without data for its first star level is shown as an ordinary item.
        if (ItemCategory.IsCharacter(dataItem) && CharacterData.GetDataForItemId(itemID, 1, StarLevel.STAR_1) is { } character)
        {
            _UiCardThumbnail.Setup(character, null, showFullMask: false);
        }
        else
        {
            _UiCardThumbnail.Setup(dataItem, loadIcon: true);
        }
        _UiCardThumbnail.pText = dataItem.ItemName;
        if (inUserData is DailyBonusRewards reward)
        {
            // A single item shows no number; three show "3".
            _Quantity.pVisible = reward.Quantity > 1;
            _Quantity.pText = $"{reward.Quantity}";
        }
    }

    /// <summary>
    /// The amount goes into the caption of the thumbnail, not into _Quantity.
    /// </summary>
    private void ShowMoney(Sprite icon, LocaleString text, int quantity)
    {
        _UiCardThumbnail._Icon!.pSprite = icon;
        _UiCardThumbnail._Icon.pVisible = true;
        _UiCardThumbnail.pText = text.GetLocalizedString().Replace("{0}", $"{quantity}");
    }
}
