using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar at the top of the hub, with the player's name, level and money, and the settings button.</summary>
public class UITopHud : UI
{
    private const float CHANGE_SECONDS = 0.3f;

    /// <summary>Strength of the animation when a number changes.</summary>
    private static readonly Vector3 ChangeStrength = new(0.2f, 0.2f, 0f);

    public UIWidget? _PlayerName;
    public UIWidget? _PlayerLevel;
    public UIProgressBar? _XpProgressBar;
    public LocaleString _MaxLevelText = new("Max");
    public UIWidget? _TxtCoinsTotal;
    public UIWidget? _TxtGemsTotal;
    public UIButton _BtnSettings;

    /// <summary>Opens the store's coin packs.</summary>
    public UIButton? _BtnCoinsTotal;

    /// <summary>Opens the player's own profile.</summary>
    public UIWidget? _ProfileName;

    /// <summary>Called by <see cref="Money"/> when an amount has changed.</summary>
    public void OnMoneyUpdated()
    {
        Show(_TxtCoinsTotal, Money.pGameCurrency);
        Show(_TxtGemsTotal, Money.pCashCurrency);
    }

    /// <summary>Called when the player's experience has changed.</summary>
    public void OnUpdateRank() => UpdateXpProgress();

    /// <summary>Disables the buttons that lead to other screens if <paramref name="state"/> is true, otherwise enables them.</summary>
    public void DeactivateButtons(bool state)
    {
        foreach (UIWidget? button in (ReadOnlySpan<UIWidget?>)[_BtnCoinsTotal, _ProfileName])
        {
            if (button != null)
            {
                button.pState = state ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
            }
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Money.AddNotificationObject(Owner);
        AvAvatar.pToolbar = Owner;
        string name = AvatarDataBrm.pAvatarData?.DisplayName is { Length: > 0 } displayName ? displayName : UserInfo.pInstance?.Username ?? "";
        if (name.Length > 0)
        {
            SetText(_PlayerName, name);
        }
        UpdateXpProgress();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Money.RemoveNotificationObject(Owner);
    }

    /// <summary>Updates the experience, which may have changed while the bar was hidden.</summary>
    protected override void OnVisibleChanged(bool newVisible)
    {
        base.OnVisibleChanged(newVisible);
        if (newVisible)
        {
            UpdateXpProgress();
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (CharacterInventoryManager.pInstance != null)
        {
            CharacterInventoryManager.pInstance.ResetUncompleteParty();
        }
        if (widget == _BtnSettings)
        {
            GameSettings.DisplaySettings(isInBattle: false);
        }
        else if (widget == _ProfileName)
        {
            UIPlayerProfile.DisplayPlayerProfile();
        }
        else if (widget == _BtnCoinsTotal && !UIStoreBrm.ShowCoinPacks())
        {
            StateManager.pInstance!.SetState(HubState.STORE, UIStoreBrm.COIN_STORE, UIStoreBrm.COIN_CATEGORY);
        }
    }

    private static void Show(UIWidget? widget, int number)
    {
        string text = GameUtilities.FormatNumber(number);
        if (widget != null && widget.pText != text)
        {
            widget.pText = text;
            Tween.Complete(widget.Owner);
            Tween.PunchScale(widget.Owner, ChangeStrength, CHANGE_SECONDS, vibrations: 1, elasticity: 1f);
        }
    }

    private void UpdateXpProgress()
    {
        if (UserRankData.pIsReady && UserRankData.pInstance?.AchievementPointTotal is { } points)
        {
            Show(_PlayerLevel, RankProgress.Show(points, _XpProgressBar, _MaxLevelText));
        }
    }
}
