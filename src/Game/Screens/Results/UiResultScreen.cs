using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Screens;

/// <summary>What a battle brought, or a level that was skipped.</summary>
public class UiResultScreen : UI
{
    public UIWidget _TxtTitle;
    public UIWidget _TxtLoot;

    private SelectedLevelInfo? mSelected;

    /// <summary>The result is that of a skipped level.</summary>
    public static bool IsSkipTicketUsed { get; set; }

    public List<LootRarity> pLootRarityList { get; set; } = [];

    /// <summary>The boxes that the player opens when leaving; none where there are none.</summary>
    public LootOpening? pLoot { get; set; }

    public void Show(bool won, SelectedLevelInfo selected, bool isFirstAttempt)
    {
        mSelected = selected;
        _TxtTitle.pText = won ? "Victory!" : "Defeat";
        _TxtLoot.pText = pLootRarityList.Count == 1 ? "1 loot box" : $"{pLootRarityList.Count} loot boxes";
        SetExclusive();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _BackButton)
        {
            IsSkipTicketUsed = false;
            RemoveExclusive();
            Destroy(Owner);
            HubState next = mSelected is null ? HubState.MAIN : HubState.LEVEL_SELECTION;
            if (pLoot is null)
            {
                StateManager.pInstance!.SetState(next);
            }
            else
            {
                pLoot.Open(() => StateManager.pInstance!.SetState(next));
            }
        }
    }
}
