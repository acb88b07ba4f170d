using Brindlemoor.Battles;
using Brindlemoor.Screens;

namespace Brindlemoor.GameFlow;

/// <summary>The main place of the hub. When its three screens stand, it begins the tutorials that are due.</summary>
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
        EndLessons();
        if (GameManager.pGameMode == GameMode.SOLO_TITAN)
        {
            // A fight against a titan was lost, or given up.
            SoloTitanState.TakeUsualParty();
        }
        if (CharacterInventoryManager.pInstance != null && CharacterInventoryManager.pInstance.GetCurrentPartySize() == 0)
        {
            CharacterInventoryManager.pInstance.FormDefaultParty();
        }
        GameManager.pGameMode = GameMode.NORMAL;
        // The screens come anew; with those of the last visit the tutorials would begin twice.
        mUiMainBottomHUD = null;
        mUiMainHub = null;
        (mCurrentLandIndex, mLevelIndex) = PlayerProgress.FindPlace();
        if (mLevelIndex == 1 && IsDue(GameData.pInstance!._TrainingTutorialKey, _TrainingTutorialPrefabPath) && HasSpareCard())
        {
            // The bar comes when the tutorial has begun.
            LoadTutorial<TrainingTutorialManager>(_TrainingTutorialPrefabPath, Begin, then: RequestBottomBar);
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

    private void RequestBottomBar() => pStateManager.SetBottomActionBar(_BottomHudPrefabPath, (ui, _) =>
    {
        mUiMainBottomHUD = (UiMainBottomHUD)ui!;
        mUiMainBottomHUD.SetToggleButton(HubState.MAIN);
        CheckTutorialReady();
    });
}
