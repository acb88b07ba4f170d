using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>The last look at the party before a titan, which costs tokens.</summary>
public class SoloTitanPreBattleState : BeforeBattleState
{
    public string _UIPreBattlePath = "RS_DATA/pfuisolotitanprebattle/PfUISoloTitanPreBattle";
    public LocaleString _EventExpireTitleText = new("Alert");
    public LocaleString _EventExpireText = new("Event will be expering soon");

    private CharacterData? mSelectedAlly;
    private List<PowerUp> mSelectedPowerUps = [];
    private int mTokens = -1;
    private bool mIsBattleStarted;

    /// <summary>When the last fight against a titan began.</summary>
    public static DateTime pBattleStartTime { get; private set; }

    private static BossBattleManager pEvents => BossBattleManager.pInstance!;

    private static SoloTitanTokenManager pTokens => SoloTitanTokenManager.pInstance!;

    public static void Reset() => pBattleStartTime = default;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        mIsBattleStarted = false;
        SoloTitanState.TakeTitanParty();
        LoadScreen(_UIPreBattlePath);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        if (pStateManager.pState != HubState.SOLO_TITAN && !mIsBattleStarted)
        {
            SoloTitanState.TakeUsualParty();
        }
    }

    /// <summary>Goes against the titan, as soon as the battle's scene is there. The tokens are taken then.</summary>
    public void EnterBossBattle(CharacterData? selectedAlly, List<PowerUp> selectedPowerUps, int tokens)
    {
        mTokens = tokens;
        EnterBattle(selectedAlly, selectedPowerUps);
    }

    /// <summary>The player sets out although there is little time left; called by the warning's button.</summary>
    public void OnOkClicked() => EnterBossBattle(mSelectedAlly, mSelectedPowerUps, mTokens);

    protected override void OnBackClicked() => pStateManager.SetState(HubState.SOLO_TITAN);

    protected override void OnBattleClicked(CharacterData? ally, List<PowerUp> powerUps)
    {
        (mSelectedAlly, mSelectedPowerUps) = (ally, powerUps);
        mTokens = pEvents.pPlayTokensCost + (ally is null ? 0 : pEvents.pEventFriendTokensCost);
        if (!CanPay())
        {
            return;
        }
        if (ServerTime.pCurrentTime.AddMinutes(pEvents._EndThresholdTime) > pEvents.pActiveBossBattleEvent!.pEndDate)
        {
            GameUtilities.DisplayGenericDB("PfUiGenericDB", _EventExpireText.GetLocalizedString(), _EventExpireTitleText.GetLocalizedString(), Owner, nameof(OnOkClicked), closeMessage: "OnClose");
        }
        else
        {
            OnOkClicked();
        }
    }

    protected override bool CanPay()
    {
        if (!pEvents.IsHuntOpen())
        {
            pEvents.ShowEventEndDB();
            return false;
        }
        if (!pTokens.IsHavingTokens(mTokens))
        {
            UISoloTitanEventTokenPurchase.ShowSoloTitanTokenPurchasePopUp();
            return false;
        }
        return true;
    }

    /// <summary>While the scene was under way, the event may have ended.</summary>
    protected override bool Pay() => CanPay() && pTokens.RemoveToken(mTokens);

    protected override void OnBattleBegins()
    {
        mIsBattleStarted = true;
        pBattleStartTime = ServerTime.pCurrentTime;
        AnalyticAgent.LogEvent("Boss Battle session", new Dictionary<string, object>
        {
            ["EVENT_ID"] = pEvents.pActiveBossBattleEvent!._ID,
            ["TOKEN_START"] = pTokens.pSoloTitanTokens + mTokens,
            ["TOKEN_AFTER"] = pTokens.pSoloTitanTokens,
        });
        pEvents.BeginFight();
    }
}
