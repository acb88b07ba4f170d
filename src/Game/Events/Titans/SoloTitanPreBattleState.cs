/*
 * Prepares a titan fight: it selects the titan party, loads the party screen, and checks the event
 * and the tokens before the battle. OnBattleClicked works out the cost, and EnterBossBattle hands
 * over to the base class, directly or after a warning that the event ends soon. Pay repeats the
 * checks and removes the tokens, and OnBattleBegins then records the fight. The chosen ally,
 * power-ups and cost are kept in fields between these steps.
 */
using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>Hub state in which the player checks the party before a fight against a titan, which costs tokens.</summary>
public class SoloTitanPreBattleState : BattlePreparationState
{
    public string _UIPreBattlePath = "RS_DATA/pfuisolotitanprebattle/PfUISoloTitanPreBattle";
    public LocaleString _EventExpireTitleText = new("Alert");
    public LocaleString _EventExpireText = new("Event will be expering soon");

    /// <summary>
    /// Kept with the power-ups and the cost because the warning's button calls OnOkClicked by name,
    /// without arguments.
    /// </summary>
    private CharacterData? mSelectedAlly;
    private List<PowerUp> mSelectedPowerUps = [];
    private int mTokenCost = -1;
    private bool mIsBattleStarted;

    /// <summary>Start of the last fight against a titan.</summary>
    public static DateTime pBattleStartTime { get; private set; }

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    private static SoloTitanTokenManager pTokens => SoloTitanTokenManager.pInstance!;

    public static void Reset() => pBattleStartTime = default;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        mIsBattleStarted = false;
        SoloTitanState.SelectTitanParty();
        LoadScreen(_UIPreBattlePath);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        // The titan party stays selected on the way back to the event or into the battle. Leaving
        // for another state restores the normal party.
        if (pStateManager.pState != HubState.SOLO_TITAN && !mIsBattleStarted)
        {
            SoloTitanState.SelectNormalParty();
        }
    }

    /// <summary>Starts the battle. The tokens are spent when its scene is loaded.</summary>
    public void EnterBossBattle(CharacterData? selectedAlly, List<PowerUp> selectedPowerUps, int tokens)
    {
        mTokenCost = tokens;
        EnterBattle(selectedAlly, selectedPowerUps);
    }

    /// <summary>Starts the battle although little time is left; called by the warning's button.</summary>
    public void OnOkClicked() => EnterBossBattle(mSelectedAlly, mSelectedPowerUps, mTokenCost);

    protected override void OnBackClicked() => pStateManager.SetState(HubState.SOLO_TITAN);

    protected override void OnBattleClicked(CharacterData? ally, List<PowerUp> powerUps)
    {
        (mSelectedAlly, mSelectedPowerUps) = (ally, powerUps);
        // An ally adds its own cost: with 1 token for the fight and 2 for a friend, the total is
        // 3, or 1 without an ally. Must be set before CanPay, which reads it.
        mTokenCost = pEvents.pPlayTokensCost + (ally is null ? 0 : pEvents.pEventFriendTokensCost);
        if (!CanPay())
        {
            return;
        }
        // With a threshold of 10 minutes and an end at 12:00, the player is warned at 11:51 but
        // not at exactly 11:50.
        if (ServerTime.pCurrentTime.AddMinutes(pEvents._EndThresholdTime) > pEvents.pActiveBossBattleEvent!.pEndDate)
        {
            GameUtilities.DisplayGenericDB(
                "PfUiGenericDB",
                _EventExpireText.GetLocalizedString(),
                _EventExpireTitleText.GetLocalizedString(),
                Owner,
                nameof(OnOkClicked),
                closeMessage: "OnClose");
        }
        else
        {
            OnOkClicked();
        }
    }

    protected override bool CanPay()
    {
        // The event is checked before the tokens, so nobody is sent to buy tokens for an event
        // that is over.
        if (!pEvents.CanFightTitan())
        {
            pEvents.ShowEventEndDB();
            return false;
        }
        if (!pTokens.IsHavingTokens(mTokenCost))
        {
            UISoloTitanEventTokenPurchase.ShowSoloTitanTokenPurchasePopUp();
            return false;
        }
        return true;
    }

    /// <summary>Checks again, because the event may have ended while the scene was loading.</summary>
    protected override bool Pay() => CanPay() && pTokens.RemoveToken(mTokenCost);

    protected override void OnBattleBegins()
    {
        // Tells DeInitialize to keep the titan party.
        mIsBattleStarted = true;
        pBattleStartTime = ServerTime.pCurrentTime;
        // The cost has been deducted by now, so it is added back for the starting count: 3 tokens
        // left after a cost of 2 are logged as 5 and 3.
        AnalyticAgent.LogEvent("Boss Battle session", new Dictionary<string, object>
        {
            ["EVENT_ID"] = pEvents.pActiveBossBattleEvent!._ID,
            ["TOKEN_START"] = pTokens.pSoloTitanTokens + mTokenCost,
            ["TOKEN_AFTER"] = pTokens.pSoloTitanTokens,
        });
        pEvents.RecordFight();
    }
}
