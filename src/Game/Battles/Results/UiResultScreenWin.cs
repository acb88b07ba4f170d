using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Veltrix.Achievement;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>
/// The result screen after a victory. It shows the banner, the boxes, the experience and the rewards of a new rank; then the player
/// chooses where to go.
/// </summary>
public partial class UiResultScreenWin : UI
{
    private const float BOX_TIMEOUT_SECONDS = 10f;

    public UIWidget _ResultBanner;
    public UIWidget _TitleBanner;

    /// <summary>Widget for the party's leader, who cheers in the first banner.</summary>
    public UIWidget? _Hero;

    /// <summary>Labels for the level's name in both banners.</summary>
    public List<UIWidget> _LevelNames = [];
    public UiResultScreenXpReward _UiXpReward;
    public UIButton _OkBtn;
    public UIButton _ReplayButton;
    public UIButton _NextButton;
    public float _DelayAfterWinBanner = 1.2f;
    public float _DelayAfterXPReward = 0.3f;
    public AudioClip? _WinFX;
    public LocaleString _ErrorText = new("Something went wrong");
    public LocaleString _LevelsText = new("To the levels");

    private UIWumbleDisplay? mHero;
    private bool mNextAllowed = true;
    private bool mReplayAllowed = true;
    private bool mPlayerProgressUpdated;
    private bool mIsLeaving;
    private bool mHasBoxResponse;
    private List<LootRarity> mlootRarityList = [];
    private SelectedLevelInfo mSelectedLevelInfo = new();

    public AchievementReward[] mRewards { get; set; } = [];

    private static GameData pData => GameData.pInstance!;

    private UiResultScreen pResultScreen => (UiResultScreen)pParentUI!;

    public void SetXPReward(int coins, int gems, int xpReward)
    {
        _UiXpReward.pCoinsReward = coins;
        _UiXpReward.pGemsReward = gems;
        _UiXpReward.pXPReward = xpReward;
    }

    /// <summary>Starts the celebration while the boxes are added to the inventory.</summary>
    public void Load(SelectedLevelInfo levelInfo, List<LootRarity> lootRarityList)
    {
        mSelectedLevelInfo = levelInfo;
        mlootRarityList = lootRarityList;
        mReplayAllowed = !pResultScreen.ForceLoadHub();
        mNextAllowed = mReplayAllowed && levelInfo._Difficulty is { } difficulty && levelInfo.pLevelIndex < difficulty._Levels.Length - 1;
        // Buttons that will never be enabled are hidden and take up no space.
        _ReplayButton.Owner.IsActive = mReplayAllowed && !UiResultScreen.IsSkipTicketUsed;
        _NextButton.Owner.IsActive = mNextAllowed && !UiResultScreen.IsSkipTicketUsed;
        if (_ReplayButton.Owner.IsActive)
        {
            // Beside the other buttons, it must be clear where this one leads.
            _OkBtn.pText = _LevelsText.GetLocalizedString();
        }
        _LevelNames.ForEach(name => name.pText = levelInfo._Level?._Name ?? "");
        pVisible = true;
        if (_Hero != null)
        {
            UIWumbleDisplay.Load((display, _) => mHero = display, _Hero, UiResultScreen.pHero, showNonParts: false);
        }
        Tween.ScaleTo(_ResultBanner.Owner, Vector3.One * 0.2f, Vector3.One, new TweenParam(0.5f, 0f, 1, false, EaseType.EaseOutBack));
        pResultScreen.pReport!.AddBoxesToInventory((success, response) => OnInventorySaveEventHandler(success, null, response));
        StartRoutine(ContinueWithoutBoxes());
    }

    /// <summary>Records the victory and leaves the screen without a celebration.</summary>
    public void Leave(SelectedLevelInfo levelInfo)
    {
        mSelectedLevelInfo = levelInfo;
        StartRoutine(UpdatePlayerProgress(_OkBtn));
    }

    /// <summary>Called when the boxes have been added to the inventory, or could not be. Boxes that failed stay stored and are added later.</summary>
    public void OnInventorySaveEventHandler(bool success, object? userData, CommonInventoryResponse? response)
    {
        VlxDebug.Log("InventorySave:" + success);
        if (this == null || mHasBoxResponse)
        {
            return;
        }
        mHasBoxResponse = true;
        if (success)
        {
            StartRoutine(StartSequence());
        }
        else
        {
            GameUtilities.DisplayGenericDB("PfUIGenericDB", _ErrorText.GetLocalizedString(), "", Owner, nameof(SkipToRewardClosed));
        }
    }

    /// <summary>Called by name from the dialog that reports missing boxes.</summary>
    public void SkipToRewardClosed()
    {
        ShowTitle();
        HandleOnRewardsClosed();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _OkBtn || widget == _NextButton || widget == _ReplayButton)
        {
            StartRoutine(UpdatePlayerProgress(widget));
        }
    }

    /// <summary>Continues without the boxes if the server does not respond in time.</summary>
    private IEnumerator ContinueWithoutBoxes()
    {
        yield return Wait.Seconds(BOX_TIMEOUT_SECONDS);
        if (!mHasBoxResponse)
        {
            OnInventorySaveEventHandler(false, null, null);
        }
    }

    private IEnumerator StartSequence()
    {
        yield return Wait.Seconds(_DelayAfterWinBanner / 3f);
        if (mHero != null)
        {
            mHero.SetAnimationTrigger("tCheer");
        }
        yield return Wait.Seconds(_DelayAfterWinBanner * 2f / 3f);
        ShowTitle();
        _UiXpReward.pVisible = false;
        if (GameManager.pGameMode == GameMode.SOLO_TITAN || (GameData.pIsFirstBattleDone && !pBoxes.Any()))
        {
            HandleOnRewardsClosed();
        }
        else
        {
            OpenRewards(OnBoxesLoaded, HandleOnRewardsClosed);
        }
    }

    private void ShowTitle()
    {
        _ResultBanner.pVisible = false;
        _TitleBanner.pVisible = true;
    }

    private IEnumerator ShowXP()
    {
        if (!GameData.pIsFirstBattleDone)
        {
            CloseResults();
            yield break;
        }
        _UiXpReward.pVisible = true;
        while (!_UiXpReward.pIsComplete)
        {
            yield return null;
        }
        yield return Wait.Seconds(_DelayAfterXPReward);
        _OkBtn.pState = WidgetState.INTERACTIVE;
        _ReplayButton.pState = mReplayAllowed && !UiResultScreen.IsSkipTicketUsed ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        _NextButton.pState = mNextAllowed && !UiResultScreen.IsSkipTicketUsed ? WidgetState.INTERACTIVE : WidgetState.DISABLED;
        if (pRankItems.Any())
        {
            OpenRewards(OnRankItemsLoaded, RetryDialog.JustClose);
        }
    }
}
