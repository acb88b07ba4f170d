/*
 * Loads the summon screen into the hub and, once it is there, starts the next tutorial or shows a
 * draw that was passed as a state parameter.
 */
using Veltrix.Ui;

namespace Brindlemoor.GameFlow;

/// <summary>The hub state in which the player summons characters.</summary>
public class SummonsState : TabbedState
{
    public string _UICharacterSummonPath = "";

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        pStateManager.SetContent(_UICharacterSummonPath, showLoadingGear: true, OnSummonsLoaded);
        ShowTab(HubState.SUMMONS);
    }

    private void OnSummonsLoaded(UI? ui, object? userData)
    {
        mAdditionalUI.Add(ui);
        // The tutorial takes precedence: while its manager exists, a passed SummonData is not
        // triggered.
        if (SummonsTutorialManager.pInstance != null)
        {
            SummonsTutorialManager.pInstance.StartNextTutorial();
        }
        else if (ui is UiCharacterSummon summons && StateManager.FindParam<SummonData>() is { } summon)
        {
            summons.TriggerSummon(summon);
        }
    }
}
