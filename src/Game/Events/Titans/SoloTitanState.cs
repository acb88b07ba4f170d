using Brindlemoor.Battles;

namespace Brindlemoor.Events;

/// <summary>Hub state of the titan event, for which the player has a separate party.</summary>
public class SoloTitanState : BaseStateLogic
{
    public string _UISoloTitanEventPath = "";

    private UISoloTitanEventSummary.SummaryTab mTab;

    /// <summary>Whether the player has been here since the game was started.</summary>
    public static bool Triggered { get; private set; }

    public static void Reset()
    {
        Triggered = false;
        SoloTitanPreBattleState.Reset();
    }

    /// <summary>Switches to the party for titans.</summary>
    public static void SelectTitanParty()
    {
        GameManager.pGameMode = GameMode.SOLO_TITAN;
        CharacterInventoryManager parties = CharacterInventoryManager.pInstance!;
        // Party members could be sold in the past, which left some players with only their leader.
        bool isLeaderAlone = parties.GetSoloTitanParty().Count == 1 && parties.pSoloTitanParty.Contains('-');
        if (parties.GetCurrentPartySize() == 0 || isLeaderAlone)
        {
            parties.FormDefaultSoloTitanParty();
        }
    }

    /// <summary>Switches back to the usual party.</summary>
    public static void SelectNormalParty()
    {
        GameManager.pGameMode = GameMode.NORMAL;
        CharacterInventoryManager parties = CharacterInventoryManager.pInstance!;
        parties.GetPartySelected(parties.GetActivePartyIndex());
        parties.SetupLeaderForEnergy();
    }

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        SelectTitanParty();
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
            SelectNormalParty();
        }
    }
}
