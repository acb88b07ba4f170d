using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>The place from which the player goes against a titan, with a party of its own.</summary>
public class SoloTitanState : BaseStateLogic
{
    public string _UISoloTitanEventPath = "";

    private UISoloTitanEventSummary.SummaryTab mTab;

    /// <summary>The player has been here since the game began.</summary>
    public static bool Triggered { get; private set; }

    public static void Reset()
    {
        Triggered = false;
        SoloTitanPreBattleState.Reset();
    }

    /// <summary>From here on the party is the one for titans.</summary>
    public static void TakeTitanParty()
    {
        GameManager.pGameMode = GameMode.SOLO_TITAN;
        CharacterInventoryManager parties = CharacterInventoryManager.pInstance!;
        // Members could be sold once, and players who did so would send their leader alone.
        bool isLeaderLeft = parties.GetSoloTitanParty().Count == 1 && parties.pSoloTitanParty.Contains('-');
        if (parties.GetCurrentPartySize() == 0 || isLeaderLeft)
        {
            parties.FormDefaultSoloTitanParty();
        }
    }

    /// <summary>The player leaves the titans, and has the usual party again.</summary>
    public static void TakeUsualParty()
    {
        GameManager.pGameMode = GameMode.NORMAL;
        CharacterInventoryManager parties = CharacterInventoryManager.pInstance!;
        parties.GetPartySelected(parties.GetActivePartyIndex());
        parties.SetupLeaderForEnergy();
    }

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        TakeTitanParty();
        mTab = stateParams is [UISoloTitanEventSummary.SummaryTab tab, ..] ? tab : UISoloTitanEventSummary.SummaryTab.NONE;
        pStateManager.SetContent(_UISoloTitanEventPath, showLoadingGear: true, (ui, _) =>
        {
            mAdditionalUI.Add(ui);
            ((UISoloTitanEventSummary)ui!).SetContent(mTab);
        });
        pStateManager.ShowTopHud(true);
        pStateManager.SetBottomActionBar(null, instantiate: false);
        Triggered = true;
    }

    public override void DeInitialize()
    {
        CharacterInventoryManager.pInstance!.HideUI();
        base.DeInitialize();
        if (pStateManager.pState != HubState.SOLO_TITAN_PRE_BATTLE)
        {
            TakeUsualParty();
        }
    }
}
