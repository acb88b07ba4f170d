using System.Linq;
using Brindlemoor.Battles;
using Brindlemoor.Creatures;
using Veltrix.Achievement;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>Celebrates a won level: its banner, the boxes, the experience, and what a new rank brings. Then the player chooses where to go on.</summary>
public partial class UiResultScreenWin : UI
{
    private const float BOX_PATIENCE = 10f;

    public UIWidget _ResultBanner;
    public UIWidget _TitleBanner;

    /// <summary>Holds the leader, who cheers in the first banner.</summary>
    public UIWidget? _Hero;

    /// <summary>Names the level in both banners.</summary>
    public List<UIWidget> _LevelNames = [];
    public UiResultScreenXpReward _UiXpReward;
    public UIButton _OkBtn;
    public UIButton _ReplayButton;
    public UIButton _NextButton;
    public float _DelayAfterWinBanner = 1.8f;
    public float _DelayAfterXPReward = 0.3f;
    public AudioClip? _WinFX;
    public LocaleString _ErrorText = new("Something went wrong");

    private UIWumbleDisplay? mHero;
    private bool mNextAllowed = true;
    private bool mReplayAllowed = true;
    private bool mPlayerProgressUpdated;
    private bool mIsLeaving;
    private bool mAreBoxesAnswered;
    private List<LootRarity> mlootRarityList = [];
    private SelectedLevelInfo mSelectedLevelInfo = new();

    public AchievementReward[] mRewards { get; set; } = [];

    private static GameData pData => GameData.pInstance!;

    private UiResultScreen pResult => (UiResultScreen)pParentUI!;

    public void SetXPReward(int coins, int gems, int xpReward)
    {
        _UiXpReward.pCoinsReward = coins;
        _UiXpReward.pGemsReward = gems;
        _UiXpReward.pXPReward = xpReward;
    }

    /// <summary>Begins to celebrate, while the boxes go into the inventory.</summary>
    public void Load(SelectedLevelInfo levelInfo, List<LootRarity> lootRarityList)
    {
        mSelectedLevelInfo = levelInfo;
        mlootRarityList = lootRarityList;
        mReplayAllowed = !pResult.ForceLoadHub();
        mNextAllowed = mReplayAllowed && levelInfo._Difficulty is { } difficulty && levelInfo.pLevelIndex < difficulty._Levels.Length - 1;
        // Only what can be pressed in the end has a place.
        _ReplayButton.Owner.IsActive = mReplayAllowed && !UiResultScreen.IsSkipTicketUsed;
        _NextButton.Owner.IsActive = mNextAllowed && !UiResultScreen.IsSkipTicketUsed;
        _LevelNames.ForEach(name => name.pText = levelInfo._Level?._Name ?? "");
        pVisible = true;
        if (_Hero != null)
        {
            UIWumbleDisplay.Load((display, _) => mHero = display, _Hero, UiResultScreen.pHero, showNonParts: false);
        }
        Tween.ScaleTo(_ResultBanner.Owner, Vector3.One * 0.2f, Vector3.One, new TweenParam(0.5f, 0f, 1, false, EaseType.EaseOutBack));
        pResult.pReport!.GiveBoxes((success, answer) => OnInventorySaveEventHandler(success, null, answer));
        StartRoutine(GoOnWithoutBoxes());
    }

    /// <summary>Records the victory and leads on without any celebration.</summary>
    public void Leave(SelectedLevelInfo levelInfo)
    {
        mSelectedLevelInfo = levelInfo;
        StartRoutine(UpdatePlayerProgress(_OkBtn));
    }

    /// <summary>Boxes that could not be given stay noted, and come later.</summary>
    public void OnInventorySaveEventHandler(bool success, object? userData, CommonInventoryResponse? response)
    {
        VlxDebug.Log("InventorySave:" + success);
        if (this == null || mAreBoxesAnswered)
        {
            return;
        }
        mAreBoxesAnswered = true;
        if (success)
        {
            StartRoutine(StartSequence());
        }
        else
        {
            GameUtilities.DisplayGenericDB("PfUIGenericDB", _ErrorText.GetLocalizedString(), "", Owner, nameof(SkipToRewardClosed));
        }
    }

    /// <summary>Called by the dialog that tells of missing boxes.</summary>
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

    /// <summary>The banner doesn't stay for long when the services are silent.</summary>
    private IEnumerator GoOnWithoutBoxes()
    {
        yield return Wait.Seconds(BOX_PATIENCE);
        if (!mAreBoxesAnswered)
        {
            OnInventorySaveEventHandler(false, null, null);
        }
    }

    private IEnumerator StartSequence()
    {
        yield return Wait.Seconds(_DelayAfterWinBanner / 3f);
        if (mHero != null)
        {
            mHero.Act("tCheer");
        }
        yield return Wait.Seconds(_DelayAfterWinBanner * 2f / 3f);
        ShowTitle();
        _UiXpReward.pVisible = false;
        if (GameManager.pGameMode == GameMode.SOLO_TITAN)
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
            OpenRewards(OnRankItemsLoaded, static () => { });
        }
    }
}
