using System.Linq;
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>Takes new players into their first battle, which is a tutorial. A player who returns without having won starts it again.</summary>
public class FTUEState : BaseStateLogic
{
    public string _AssetPath = "";

    /// <summary>Prefab of the tutorial.</summary>
    public LevelFUEManager ftue;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        if (stateParams.Count == 0)
        {
            return;
        }
        if (LevelFUEManager.pInstance != null)
        {
            LevelFUEManager.pInstance.DeleteInstance();
        }
        LevelFUEManager tutorial = Instantiate(ftue);
        tutorial.Owner.Name = ftue.Owner.Name;
        Runtime.Current.Scenes.KeepOnSceneChange(tutorial.Owner);
        var battle = new BattleConfig
        {
            _PartyMembers = [.. tutorial._PlayerParty
                .Select(static member => CharacterData.GetDataForCharacterIndex(member._Id, member._Level, member._StarLevel, member._AbilityLevel))
                .OfType<CharacterData>()],
        };
        pStateManager.SetState(HubState.BATTLE, new SelectedLevelInfo { _Level = tutorial._FTUELevelData }, battle);
    }
}
