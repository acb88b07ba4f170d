using Veltrix.Achievement;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

public delegate void OnRewardUILoaded(UiRewardDisplay rewardUI);

/// <summary>
/// Shows what the player has won. The caller opens a display, fills its queue and calls <see cref="RedeemAllRewards"/>. Then a box
/// appears, gives out its cards one by one, and finally all of them are listed.
/// </summary>
public partial class UiRewardDisplay : UI
{
    private const string mAssetPath = "RS_DATA/pfuirewarddisplay/PfUiRewardDisplay";

    private static ScreenRequest? mRequest;

    public UIMenu _RewardCardMenu;
    public ImageElement _LootBoxOpen;
    public ImageElement _LootBoxClose;
    public UIButton? _OkButton;

    private readonly List<Reward> unprocessedRewards = [];
    private readonly List<RewardData> mProcessedRewardData = [];
    private bool mAllowSell;
    private bool mIsClosed;

    /// <summary>Raised when a display starts to show its box.</summary>
    public static event Action? OnRewardsReady;

    /// <summary>Raised when the display closes, also if there was nothing to show.</summary>
    public event Action? OnOkButtonClicked;

    /// <summary>Whether the list of all cards is shown, or the display has closed.</summary>
    public bool pIsComplete { get; private set; }

    /// <summary>Loads the display before it is needed, so that it appears at once.</summary>
    public static void Preload() => ResourceManager.KeepInScene(mAssetPath);

    /// <summary>Loads a display and passes it, still hidden, to the callback. A new call cancels a display that is still loading.</summary>
    /// <param name="container">The screen that the display fills; if null, the display is a screen of its own above all others.</param>
    /// <param name="allowSell">Whether characters can be sold in the list of cards.</param>
    /// <param name="onGivenUp">Called instead of the callback if the display failed to load and the player went on without it.</param>
    public static void DisplayRewardDrop(OnRewardUILoaded callback, UI? container, bool allowSell, Action? onGivenUp = null)
    {
        mRequest?.Cancel();
        mRequest = ScreenRequest.For<UiRewardDisplay>(
            mAssetPath,
            display => display.Open(callback, container, allowSell),
            () =>
            {
                VlxDebug.Log("Failed To Load RewardDrop Prefab");
                onGivenUp?.Invoke();
            });
        mRequest.Send();
    }

    /// <summary>Lets the callback fill the display, which stays hidden until its box appears.</summary>
    public void Open(OnRewardUILoaded callback, UI? container, bool allowSell)
    {
        mAllowSell = allowSell;
        pVisible = false;
        ShowGear(true);
        StartRoutine(WatchProgress());
        callback(this);
        if (container != null && this != null)
        {
            container.AddUI(this);
            pRectTransform.LocalScale = Vector3.One;
            pRectTransform.AnchorMin = Vector2.Zero;
            pRectTransform.AnchorMax = Vector2.One;
            pRectTransform.AnchoredPosition = Vector2.Zero;
            pRectTransform.SizeDelta = Vector2.Zero;
        }
    }

    public void AddLootBoxRewards(int lootBoxId) => unprocessedRewards.Add(new Reward(RewardCategory.LOOT_BOX, lootBoxId, null, null));

    /// <param name="inventoryID">
    /// ID of the inventory entry that the item has become, because the player may already have owned a character of the same kind.
    /// </param>
    public void AddItemReward(int itemID, int quantity, int inventoryID = 0) =>
        unprocessedRewards.Add(new Reward(RewardCategory.ITEM, itemID, null, quantity) { pInventoryID = inventoryID });

    /// <summary>Adds a card for an inventory entry that the player already has.</summary>
    public void AddItemReward(UserItemData userItemData) => AddCard(RewardCategory.ITEM, userItemData.Quantity > 1 ? userItemData.Quantity : 0, userItemData);

    public void AddAchievmentReward(int AchID) => unprocessedRewards.Add(new Reward(RewardCategory.ACHIEVEMENT, AchID, null, null));

    public void AddRedeemableAchievmentReward(UserAchievementTask inUserAchievementTask) =>
        unprocessedRewards.Add(new Reward(RewardCategory.REDEEMABLE_ACHIEVEMENT, inUserAchievementTask));

    public void AddPayoutRewards(string moduleName, int points) => unprocessedRewards.Add(new Reward(RewardCategory.PAYOUT, null, moduleName, points));

    public void AddCashRewards(int coins, int Vcash)
    {
        if (coins != 0)
        {
            unprocessedRewards.Add(new Reward(RewardCategory.CASH, null, null, coins));
        }
        if (Vcash != 0)
        {
            unprocessedRewards.Add(new Reward(RewardCategory.VCASH, null, null, Vcash));
        }
    }

    /// <summary>Sets the picture of the box. If there is none for the rarity, the picture stays as it is.</summary>
    public void SetLootBoxRarity(RarityType lootrarity, RewardLootBoxType rewardLootBoxType)
    {
        GameData? data = GameData.pInstance;
        if (data == null)
        {
            return;
        }
        List<GameData.RaritySprites>? looks = rewardLootBoxType switch
        {
            RewardLootBoxType.GAMEPLAY => data._GameplayLootBoxSprites,
            RewardLootBoxType.DAILY_REWARD => data._DailyRewardsLootBoxSprites,
            RewardLootBoxType.PARENT => data._ParentLootBoxSprites,
            RewardLootBoxType.ACHIEVEMENT => data._AchievementsLootBoxSprites,
            _ => null,
        };
        if (looks?.Find(look => look._RarityType == lootrarity) is { } found)
        {
            _LootBoxOpen.Sprite = found._OpenSprite;
            _LootBoxClose.Sprite = found._Sprite;
        }
    }

    public void SetOkButtonText(string value)
    {
        if (_OkButton != null)
        {
            _OkButton.pText = value;
        }
    }

    protected override void OnDestroyed()
    {
        // Code that waits until this is true must not wait forever.
        pIsComplete = true;
        if (!mIsClosed)
        {
            ShowGear(false);
        }
        base.OnDestroyed();
    }

    private void AddCard(RewardCategory type, int quantity, UserItemData? entry)
    {
        if (mIsPresenting)
        {
            return;
        }
        var card = new RewardData { pType = type, pQuantity = quantity, pItemData = entry };
        if (entry is not null)
        {
            card.pEntries.Add(entry);
        }
        mProcessedRewardData.Add(card);
    }

    /// <summary>Closes the display and raises <see cref="OnOkButtonClicked"/>.</summary>
    private void OnHandleOk()
    {
        if (mIsClosed)
        {
            return;
        }
        mIsClosed = true;
        pIsComplete = true;
        ShowGear(false);
        OnOkButtonClicked?.Invoke();
        GamePairData.Save();
        Dismiss();
    }
}
