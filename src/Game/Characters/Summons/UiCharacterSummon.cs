using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// The place where friends are summoned: the player brings a token to the crystal, the server draws who comes, and the reveal
/// shows it. One summon runs at a time; until it ends, everything else rests.
/// </summary>
public partial class UiCharacterSummon : UI
{
    public UIWidget? _SummonArea;

    /// <summary>Seen when there is no token to bring.</summary>
    public UIWidget? _NoTokens;

    /// <summary>Leads to all who have come.</summary>
    public UIButton? _BtnInventory;

    public AudioClip? _SummonSFX;

    private const string SOUNDS = "SFX_Pool";

    /// <summary>From the moment at which a token is taken up until the summon has ended.</summary>
    private bool mIsBusy;

    /// <summary>How many entries had come to the inventory when the tokens were listed.</summary>
    private int mArrivals;

    /// <summary>The tutorial says itself what can be touched.</summary>
    private static bool pIsTutorial => SummonsTutorialManager.pInstance != null;

    public void OnShowInventoryClicked() => StateManager.pInstance!.SetState(HubState.INVENTORY);

    protected override void OnInitialize()
    {
        base.OnInitialize();
        AnalyticAgent.LogApplicationEvent(EngineApplicationEvent.SCREEN_VISIT, "Summons");
        if (_AdRewardUI != null)
        {
            _AdRewardUI.pVisible = false;
            _AdRewardUI.pEventReceiver.OnClick += OnClick;
        }
        SummonCharacterEffect.OnSummonEffectFinished += LoadCharacterStatsUI;
        ListTokens();
        ReadAdCooldown();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        FetchReveal();
        ShowDragHint();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        SummonCharacterEffect.OnSummonEffectFinished -= LoadCharacterStatsUI;
        UICharacterDetails.OnHandleClose -= OnCharacterCardClose;
        EndReveal();
        if (mIsBusy)
        {
            // The bars outlive the place.
            SetBars(WidgetState.INTERACTIVE);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        CountAdCooldown(Runtime.Current.Time.Delta);
        if (!mIsBusy && CommonInventoryData.pIsReady && CommonInventoryData.pInstance.pArrivals != mArrivals)
        {
            ListTokens();
        }
        if (pIsTutorial && !mIsBusy && pFirstToken == null)
        {
            // A summon without an answer has used the last one up. The friend is there, and the lesson has nothing more to ask for.
            SummonsTutorialManager.Advance(SummonsTutorialManager.SEAL);
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _PlayButton || widget == _WatchAd)
        {
            WatchAd();
        }
        else if (widget == _BtnInventory)
        {
            OnShowInventoryClicked();
        }
        else if (widget == _ClaimAdRewardButton)
        {
            _AdRewardUI!.pVisible = false;
        }
        else if (!mIsBusy && pTokenWidgets.Contains(widget.pParentWidget))
        {
            SendToken(widget);
        }
    }

    private void SetBusy(bool busy)
    {
        mIsBusy = busy;
        if (pIsTutorial)
        {
            if (!busy)
            {
                ShowDragHint();
            }
            return;
        }
        WidgetState state = busy ? WidgetState.NOT_INTERACTIVE : WidgetState.INTERACTIVE;
        foreach (UIWidget? widget in pTokenWidgets)
        {
            if (widget != null)
            {
                widget.pState = state;
            }
        }
        foreach (UIWidget? widget in (ReadOnlySpan<UIWidget?>)[_WatchAd, _BtnInventory])
        {
            if (widget != null)
            {
                widget.pState = state;
            }
        }
        SetBars(state);
    }

    private static void SetBars(WidgetState state)
    {
        if (StateManager.pInstance == null)
        {
            return;
        }
        foreach (UI? bar in (ReadOnlySpan<UI?>)[StateManager.pInstance.pBottomHud, StateManager.pInstance.pTopHud])
        {
            if (bar != null)
            {
                bar.pState = state;
            }
        }
    }
}
