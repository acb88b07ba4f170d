using Brindlemoor.Creatures;
using Brindlemoor.Items;
using Veltrix.Tweening;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>The bar at the top of the hub: who the player is, what the player has, and the way to the settings.</summary>
public class UITopHud : UI
{
    private const float CHANGE_SECONDS = 0.3f;

    /// <summary>A figure that changes jumps a little.</summary>
    private static readonly Vector3 ChangeStrength = new(0.2f, 0.2f, 0f);

    public UIWidget? _PlayerName;
    public UIWidget? _PlayerLevel;
    public UIProgressBar? _XpProgressBar;
    public LocaleString _MaxLevelText = new("Max");
    public UIWidget? _TxtCoinsTotal;
    public UIWidget? _TxtGemsTotal;
    public UIButton _BtnSettings;

    /// <summary>Leads to where coins are sold.</summary>
    public UIButton? _BtnCoinsTotal;

    /// <summary>Leads to the player's own profile.</summary>
    public UIWidget? _ProfileName;

    /// <summary>The wallet's message.</summary>
    public void OnMoneyUpdated()
    {
        Show(_TxtCoinsTotal, Money.pGameCurrency);
        Show(_TxtGemsTotal, Money.pCashCurrency);
    }

    /// <summary>The message that the player's experience has changed.</summary>
    public void OnUpdateRank() => UpdateXpProgress();

    /// <summary>Lets the way out of the present place rest, or wakes it.</summary>
    public void DeactivateButtons(bool state)
    {
        foreach (UIWidget? way in (ReadOnlySpan<UIWidget?>)[_BtnCoinsTotal, _ProfileName])
        {
            if (way != null)
            {
                way.pState = state ? WidgetState.DISABLED : WidgetState.INTERACTIVE;
            }
        }
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        Money.AddNotificationObject(Owner);
        AvAvatar.pToolbar = Owner;
        string name = AvatarDataBrm.pAvatarData?.DisplayName is { Length: > 0 } shown ? shown : UserInfo.pInstance?.Username ?? "";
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

    /// <summary>The bar outlives the places of the hub, and in between the player can have gained experience.</summary>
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
