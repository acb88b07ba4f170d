using System.Linq;
using Brindlemoor.Battles;

namespace Brindlemoor.GameFlow;

/// <summary>Takes new players into their first battle, which is a lesson. Whoever comes back without a victory begins it anew.</summary>
public class FTUEState : BaseStateLogic
{
    public string _AssetPath = "";

    /// <summary>The lesson's template.</summary>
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
        LevelFUEManager lesson = Instantiate(ftue);
        lesson.Owner.Name = ftue.Owner.Name;
        Runtime.Current.Scenes.Keep(lesson.Owner);
        var battle = new BattleConfig
        {
            _PartyMembers = [.. lesson._PlayerParty
                .Select(static member => CharacterData.GetDataForCharacterIndex(member._Id, member._Level, member._StarLevel, member._AbilityLevel))
                .OfType<CharacterData>()],
        };
        pStateManager.SetState(HubState.BATTLE, new SelectedLevelInfo { _Level = lesson._FTUELevelData }, battle);
    }
}
