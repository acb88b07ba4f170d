using Brindlemoor.Creatures;
using Brindlemoor.Items;

namespace Brindlemoor.GameFlow;

/// <summary>
/// The player's egg hatches. The parameters: whether it is the first, the place from which the player comes, and for the store
/// its name and its category.
/// </summary>
public class WumbleCreationState : BaseStateLogic
{
    /// <summary>Asks guests to register after their first creature.</summary>
    public SceneObject? _LoginPopup;

    private HubState mPrevState;
    private bool mIsFirst;
    private object?[] mStorePlace = [];

    private static CustomizationManager? pManager => CustomizationManager.pInstance;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        if (stateParams is not [bool isFirst, HubState previous, .. var storePlace] || pManager == null)
        {
            return;
        }
        (mIsFirst, mPrevState, mStorePlace) = (isFirst, previous, previous == HubState.STORE ? [.. storePlace] : []);
        if (CommonInventoryData.pInstance.GetItems(ItemCategory.CREATION_TOKEN) is not [var egg, ..])
        {
            GoBack();
            return;
        }
        pStateManager.ShowTopHud(false);
        pManager.OnCreationCompleted += OnCreationCompleted;
        pManager.InitCreation(isFirst, egg);
    }

    public override void DeInitialize()
    {
        base.DeInitialize();
        if (pManager != null)
        {
            pManager.OnCreationCompleted -= OnCreationCompleted;
            pManager.Leave();
        }
        DropActionBar();
    }

    private void OnCreationCompleted(UserItemData wumble)
    {
        if (mIsFirst)
        {
            UserState.AddTutorial(GameData.pInstance!._FirstWumbleCreationKey);
        }
        if (CharacterInventoryManager.pInstance != null && CharacterData.GetDataForInventoryItem(wumble) is { } character)
        {
            CharacterInventoryManager.pInstance.UpdateCharacterCodex(character);
        }
        GamePairData.Save();
        bool isInvited = mIsFirst && LoginManager.pLoginAsGuest && _LoginPopup != null && LoginManager.pInstance != null;
        GoBack();
        if (isInvited)
        {
            LoginManager.pInstance!._EnableSilentLogin = false;
            Instantiate(_LoginPopup!);
        }
    }

    private void GoBack() => pStateManager.SetState(mPrevState, mStorePlace);
}
