using System.Linq;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>
/// The screen for summoning characters. The player brings a token, which the game's texts call a seal, to the crystal. The server
/// draws a character, and the reveal shows it. Only one summon runs at a time; all other controls are disabled meanwhile.
/// </summary>
public partial class UiCharacterSummon : UI
{
    public UIWidget? _SummonArea;

    /// <summary>Visible while the player has no tokens.</summary>
    public UIWidget? _NoTokens;

    /// <summary>Tells the player to tap a token; visible while there is one.</summary>
    public UIWidget? _TapHint;

    /// <summary>Opens the list of the player's characters.</summary>
    public UIButton? _BtnInventory;

    public AudioClip? _SummonSFX;

    private const string SOUND_POOL = "SFX_Pool";

    /// <summary>Whether a summon is in progress. It begins when the player picks up a token.</summary>
    private bool mIsBusy;

    /// <summary>Value of <see cref="CommonInventoryData.pAddedCount"/> when the tokens were last listed.</summary>
    private int mLastAddedCount;

    /// <summary>Whether the tutorial is running. It decides itself which controls are enabled.</summary>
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
        UpdateAdButton();
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        PreloadReveal();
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
            // The bars still exist after this screen is closed.
            SetHudState(WidgetState.INTERACTIVE);
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        UpdateAdCooldown();
        if (!mIsBusy && CommonInventoryData.pIsReady && CommonInventoryData.pInstance.pAddedCount != mLastAddedCount)
        {
            ListTokens();
        }
        if (pIsTutorial && !mIsBusy && pFirstToken == null)
        {
            // A summon without a response has used up the last token. The character has arrived anyway, so the tutorial can end.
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
        else if (widget == _SummonArea)
        {
            // Players who tap the crystal first are shown how to use a token.
            ShowDragHint();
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
        SetHudState(state);
    }

    private static void SetHudState(WidgetState state)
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
