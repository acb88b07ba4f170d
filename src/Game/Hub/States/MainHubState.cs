using Brindlemoor.Battles;
using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>The main state of the hub. When its three screens are loaded, it starts the tutorials that are due.</summary>
public partial class MainHubState : BaseStateLogic
{
    public string _MainHubPrefabPath = "";
    public string _BottomHudPrefabPath = "";

    private UiMainBottomHUD? mUiMainBottomHUD;
    private UITopHud? mUiMainTopHUD;
    private UiMainHub? mUiMainHub;
    private int mCurrentLandIndex;
    private int mLevelIndex;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        EndTutorials();
        if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            // The player has lost a fight against a titan or given it up.
            SoloTitanState.SelectNormalParty();
        }
        if (CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.GetCurrentPartySize() == 0)
        {
            CharacterInventoryManager.pInstance.FormDefaultParty();
        }
        GameManager.pGameMode = GameMode.NORMAL;
        // The screens are loaded again; with the old references the tutorials would start twice.
        mUiMainBottomHUD = null;
        mUiMainHub = null;
        (mCurrentLandIndex, mLevelIndex) = PlayerProgress.GetProgressIndices();
        if (mLevelIndex == 1 && IsDue(GameData.pInstance!._TrainingTutorialKey, _TrainingTutorialPrefabPath) && HasSpareCard())
        {
            // The new bar makes the tutorial point at its team button, so the tutorial must exist first.
            LoadTutorial<TrainingTutorialManager>(_TrainingTutorialPrefabPath, Begin, onDone: RequestBottomBar);
        }
        else
        {
            RequestBottomBar();
        }
        pStateManager.ShowTopHud(true, (ui, _) =>
        {
            mUiMainTopHUD = ui as UITopHud;
            CheckTutorialReady();
        });
        pStateManager.SetContent(_MainHubPrefabPath, showLoadingGear: true, (ui, _) =>
        {
            mUiMainHub = ui as UiMainHub;
            CheckTutorialReady();
            mAdditionalUI.Add(ui);
        });
    }

    private void RequestBottomBar()
    {
        // Otherwise it would be loaded again after each place that has a bar of its own.
        ResourceManager.KeepInScene(_BottomHudPrefabPath);
        pStateManager.SetBottomActionBar(_BottomHudPrefabPath, (ui, _) =>
        {
            mUiMainBottomHUD = (UiMainBottomHUD)ui!;
            mUiMainBottomHUD.SetToggleButton(HubState.MAIN);
            CheckTutorialReady();
        });
    }
}
