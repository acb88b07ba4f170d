/*
 * Shows the titan's level, the player's tokens with their refill countdown, and cards for
 * characters from the reward ladder. SoloTitanTokenManager feeds the token widgets through two
 * events, which are subscribed in OnStarted and released in OnDestroyed. OnEnabled asks
 * LadderHeroes for the characters, and ShowRewards turns the answer into cards. The battle button
 * uses the static GoToBattle, which the rewards popup calls as well.
 */
using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>First tab of the event, with the titan, the player's tokens, and characters that can be won on the ladder.</summary>
public class UISoloTitanEventMain : TitanScreen
{
    public UIWidget _BossLevel;
    public UIWidget _Energy;
    public UIWidget _TokenReplenishTimer;
    public UIWidget _BtnGoToBattle;
    public UIMenu? _RewardsMenu;
    public UIWidget _RewardsTitle;
    public LocaleString _EnergyTitle = new("Solo Titan Energy");

    /// <summary>Minimum number of characters shown, if the ladder has that many.</summary>
    public int _PossibleRewardCount;

    /// <summary>
    /// Set from the request until ShowRewards runs. The menu is still empty in that time, so
    /// without this flag hiding and reopening the tab would start a second load and add the cards
    /// twice.
    /// </summary>
    private bool mIsLoadingRewards;

    private static SoloTitanTokenManager pTokens => SoloTitanTokenManager.pInstance!;

    /// <summary>Opens the party screen before the battle, or tells the player that the event has ended.</summary>
    public static void GoToBattle()
    {
        if (pEvents.CanFightTitan())
        {
            StateManager.pInstance!.SetState(
                HubState.SOLO_TITAN_PRE_BATTLE, new SelectedLevelInfo { _Level = pEvents.pParticipatedBossBattleEvent?.pLevelData });
        }
        else
        {
            pEvents.ShowEventEndDB();
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        ShowTitan();
        pTokens.OnSoloTitanTokenUpdate += ShowTokens;
        pTokens.OnSoloTitanTokenRefillCountdown += ShowCountdown;
        // Comes after both subscriptions, so that the handlers already listen to whatever this
        // update raises.
        pTokens.OnTokenDataUpdate();
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (_RewardsMenu != null && _RewardsMenu.pChildWidgets.Count == 0 && !mIsLoadingRewards)
        {
            mIsLoadingRewards = true;
            LadderHeroes.Load(pEvents.pParticipatedBossBattleEvent?.pRewardLadder ?? [], _PossibleRewardCount, ShowRewards);
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The manager may be destroyed before this screen, and pTokens would then be null.
        if (SoloTitanTokenManager.pInstance != null)
        {
            pTokens.OnSoloTitanTokenUpdate -= ShowTokens;
            pTokens.OnSoloTitanTokenRefillCountdown -= ShowCountdown;
        }
    }

    protected override void ShowTitan()
    {
        base.ShowTitan();
        _BossLevel.pText = "LV. " + pTitan?.pLevel;
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BtnGoToBattle)
        {
            GoToBattle();
        }
        else if (widget.pData is CharacterData hero)
        {
            ShowCharacter(hero);
        }
    }

    private void ShowTokens(int tokens, int max) => _Energy.pText = $"{_EnergyTitle.GetLocalizedString()}: {tokens}/{max}";

    private void ShowCountdown(double seconds) => SoloTitanTokenManager.ShowCountdown(_TokenReplenishTimer, seconds);

    private void ShowRewards(List<LadderHeroes.Hero> heroes)
    {
        // The load can outlast the screen, and a destroyed screen compares equal to null.
        if (this == null)
        {
            return;
        }
        // With an empty result the menu stays empty, so the next OnEnabled loads again.
        mIsLoadingRewards = false;
        _RewardsTitle.pVisible = heroes.Count > 0;
        foreach ((CharacterData character, ItemData item) in heroes)
        {
            var card = (UiCardThumbnail)_RewardsMenu!.AddWidget(character.pName)!;
            card.Setup(character, item);
            card.ShowStars(character);
        }
    }
}
