/*
 * Runs the creation of a creature from the player's first creation token and then returns to the
 * previous state. Initialize reads the parameters, subscribes to CustomizationManager and starts
 * the creation there; OnCreationCompleted records the result and goes back. DeInitialize undoes
 * the subscription and leaves the manager.
 */
using Brindlemoor.Creatures;
using Brindlemoor.Items;

namespace Brindlemoor.GameFlow;

/// <summary>
/// Hub state in which the player's egg hatches. Parameters: whether it is the first creature, the previous state, and for the store
/// its name and category.
/// </summary>
public class WumbleCreationState : BaseStateLogic
{
    /// <summary>Popup that asks guests to register after their first creature.</summary>
    public SceneObject? _LoginPopup;

    private HubState mPrevState;
    private bool mIsFirst;
    /// <summary>
    /// Passed back on return. For [false, STORE, name, category] it holds name and category; for
    /// another previous state it is empty.
    /// </summary>
    private object?[] mStoreParameters = [];

    private static CustomizationManager? pManager => CustomizationManager.pInstance;

    public override void Initialize(List<object?> stateParams)
    {
        base.Initialize(stateParams);
        if (stateParams is not [bool isFirst, HubState previous, .. var storeParameters] || pManager == null)
        {
            return;
        }
        (mIsFirst, mPrevState, mStoreParameters) = (isFirst, previous, previous == HubState.STORE ? [.. storeParameters] : []);
        // Without an egg the state goes back before it has hidden the HUD or subscribed.
        if (CommonInventoryData.pInstance.GetItems(ItemCategory.CREATION_TOKEN) is not [var egg, ..])
        {
            GoBack();
            return;
        }
        pStateManager.ShowTopHud(false);
        pManager.OnCreationCompleted += OnCreationCompleted;
        pManager.InitCreation(isFirst, egg);
    }

    /// <summary>
    /// Also copes with an Initialize that returned early, since removing a handler that was never
    /// added does nothing.
    /// </summary>
    public override void DeInitialize()
    {
        base.DeInitialize();
        if (pManager != null)
        {
            pManager.OnCreationCompleted -= OnCreationCompleted;
            pManager.Leave();
        }
        RemoveActionBar();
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
        // Decided before GoBack, so the state change can't affect the answer; the popup is created
        // only afterwards.
        bool isLoginOffered = mIsFirst && LoginManager.pLoginAsGuest && _LoginPopup != null && LoginManager.pInstance != null;
        GoBack();
        if (isLoginOffered)
        {
            LoginManager.pInstance!._EnableSilentLogin = false;
            Instantiate(_LoginPopup!);
        }
    }

    private void GoBack() => pStateManager.SetState(mPrevState, mStoreParameters);
}
