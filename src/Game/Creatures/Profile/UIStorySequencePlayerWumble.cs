using Brindlemoor.Battles;
using Veltrix.Ui;

namespace Brindlemoor.Creatures;

/// <summary>Shows the leader of the player's party in a battle's story.</summary>
public class UIStorySequencePlayerWumble : UI
{
    protected override void OnInitialize()
    {
        base.OnInitialize();
        if (StateManager.FindParam<BattleConfig>()?._PartyMembers.Find(static member => member.pIsLeader)?.pCharacterItemData is { } leader)
        {
            UIWumbleDisplay.Load(null, this, leader, showNonParts: false);
        }
    }
}
