using System.Globalization;
using Brindlemoor.Items;
using Veltrix.Sounds;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

// The box appears and waits. Each tap takes out one card; a tap while a card is moving skips its animation. The animations call the
// public methods here.
public partial class UiRewardDisplay
{
    private const string SOUND_POOL = "SFX_Pool";

    public string _LootBoxInAnimParam = "lootboxIn";
    public string _EjectCardAnimParam = "ejectCard";
    public string _SkipEjectAnimParam = "skipEject";
    public UIWidget _LootBox;
    public UIWidget _LootBoxCount;

    /// <summary>Rays behind the box, shown and hidden with it.</summary>
    public UIWidget? _LootBoxRays;

    /// <summary>The card that has left the box, with its light effects.</summary>
    public SceneObject _Prize;

    public UiRewardCardThumbnail _CardInfo;
    public UIButton _ClaimAllButton;
    public UIWidget? _SpinningWheelWidget;

    /// <summary>The glow behind the card, in the colour of its rarity, or in <see cref="_PlainShine"/> if it has none.</summary>
    public ImageElement? _Shine;
    public Color _PlainShine = Color.White;
    public AudioClip? _LootBoxInSFX;
    public AudioClip? _CardSFX;

    /// <summary>Played for epic and legendary characters.</summary>
    public AudioClip? _RareCardSFX;

    private GraphPlayer? mAnimator;
    private bool mEjectingCard;

    /// <summary>Called by the animation when the box has come to rest.</summary>
    public void OnInAnimComplete()
    {
        _ClaimAllButton.pVisible = true;
        _ClaimAllButton.pState = mEjectingCard ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
    }

    /// <summary>Shows the number of cards left. Called by the animation when a card has left the box.</summary>
    public void OnLootCountAnimUpdate() => _LootBoxCount.pText = mRemainingRewardCount.ToString(CultureInfo.InvariantCulture);

    /// <summary>Called by the animation when a card has reached its position.</summary>
    public void OnCardDisplayAnimComplete()
    {
        if (!mEjectingCard)
        {
            return;
        }
        mEjectingCard = false;
        if (mRemainingRewardCount > 0)
        {
            _ClaimAllButton.pVisible = true;
            _ClaimAllButton.pState = WidgetState.INTERACTIVE;
            _LootBox.pState = WidgetState.INTERACTIVE;
        }
        else
        {
            _LootBox.pState = WidgetState.NOT_INTERACTIVE;
            _ClaimAllButton.pVisible = false;
            StartRoutine(ShowAllLoot());
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        mAnimator = Get<GraphPlayer>();
    }

    private void ShowRewards()
    {
        mIsPresenting = true;
        OnRewardsReady?.Invoke();
        if (this == null)
        {
            return;
        }
        pVisible = true;
        if (pParentUI == null)
        {
            SetExclusive(_Backdrop);
        }
        _RewardCardMenu.pVisible = false;
        PopulateRewardCardMenu();
        mRemainingRewardCount = mProcessedRewardData.Count;
        OnLootCountAnimUpdate();
        _LootBoxCount.pVisible = true;
        _LootBox.pVisible = true;
        SetVisible(_LootBoxRays, visible: true);
        Trigger(_LootBoxInAnimParam);
        SoundChannel.Play(_LootBoxInSFX, SOUND_POOL);
        ShowGear(false);
    }

    private void Trigger(string parameter)
    {
        if (mAnimator != null)
        {
            mAnimator.SetTrigger(parameter);
        }
    }

    /// <summary>Takes a card out of the box, beginning with the one that was created last.</summary>
    private void ShowRewardCard()
    {
        if (mRemainingRewardCount > 0)
        {
            OpenLootBox(mProcessedRewardData[mRemainingRewardCount - 1]);
        }
    }

    private void OpenLootBox(RewardData? rewardedItemData)
    {
        if (rewardedItemData is not null)
        {
            _CardInfo.pVisible = true;
            Trigger(_EjectCardAnimParam);
            _CardInfo.Setup(rewardedItemData);
            PlayCardEffects(rewardedItemData);
        }
        mRemainingRewardCount--;
        _LootBoxCount.pVisible = mRemainingRewardCount > 0;
    }

    private void PlayCardEffects(RewardData card)
    {
        RarityType rarity = card.pItemData is UserItemData entry && ItemCategory.IsCharacter(entry.Item)
            ? DataManager.pInstance.GetCharacterStats(entry.Item.ItemID)?._RarityType ?? RarityType.ANY
            : RarityType.ANY;
        if (_Shine != null)
        {
            _Shine.Color = rarity == RarityType.ANY || GameData.pInstance == null ? _PlainShine : GameData.pInstance.GetRarityColor(rarity);
        }
        SoundChannel.Play(rarity >= RarityType.EPIC ? _RareCardSFX : _CardSFX, SOUND_POOL);
    }

    private void OnLootBoxTapped()
    {
        _ClaimAllButton.pState = WidgetState.DISABLED;
        if (mEjectingCard)
        {
            Trigger(_SkipEjectAnimParam);
            OnLootCountAnimUpdate();
        }
        else if (mRemainingRewardCount > 0)
        {
            mEjectingCard = true;
            ShowRewardCard();
        }
    }

    /// <summary>Skips the remaining cards. The list of all cards appears when the animation has ended.</summary>
    private void ClaimAll()
    {
        mEjectingCard = true;
        _Prize.IsActive = false;
        _LootBoxCount.pVisible = false;
        _ClaimAllButton.pState = WidgetState.DISABLED;
        Trigger(_EjectCardAnimParam);
        SoundChannel.Play(_CardSFX, SOUND_POOL);
        mRemainingRewardCount = 0;
    }

    private IEnumerator ShowAllLoot()
    {
        yield return Wait.UnscaledSeconds(1f);
        _CardInfo.pVisible = false;
        _Prize.IsActive = true;
        _ClaimAllButton.pVisible = false;
        _RewardCardMenu.pVisible = true;
        ShowSpinningWheel(false);
        _LootBox.pVisible = false;
        SetVisible(_LootBoxRays, visible: false);
        ShowSummaryButtons();
        pIsComplete = true;
    }

    private void ShowSpinningWheel(bool show)
    {
        if (_SpinningWheelWidget != null)
        {
            _SpinningWheelWidget.pVisible = show;
        }
    }
}
