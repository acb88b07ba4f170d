using Brindlemoor.Items;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

// Ways from the details screen to the store and to the explanation of abilities, and a key for developers.
public partial class CharacterTrainingManager
{
    public UiSpecialAbilityPopup? _SpecialAbilityPopup;

    /// <summary>Items that the developer key P grants, one of each.</summary>
    public List<int> _ItemIDs = [];
    public int _CharacterInventorySlotItemID = 15100;

    /// <summary>Opens the explanation of an ability. Has no effect if the character does not have it.</summary>
    public void ShowAbilityPopup(CharacterData? inCharacterData, int abilityNumber)
    {
        if (_SpecialAbilityPopup != null
            && inCharacterData is not null
            && abilityNumber < inCharacterData.pAbilityData.Count
            && inCharacterData.pAbilityData[abilityNumber].pID > 0)
        {
            Instantiate(_SpecialAbilityPopup).SetUpSpecialAbilityDetails(inCharacterData, abilityNumber);
        }
    }

    /// <summary>Opens the store where items for ascending are sold.</summary>
    public void GoToAscensionStore() => GoToStore("Ascension");

    public void GoToStore() => GoToStore("Miscellaneous");

    public void OnStoreLoaded(ResourceLoadEvent inEvent, UIStore? inStore)
    {
        if (!inEvent.IsFinal())
        {
            return;
        }
        StoreLoader.OnStoreLoaded -= OnStoreLoaded;
        if (inEvent == ResourceLoadEvent.COMPLETE && this != null)
        {
            OnHandleClose();
        }
    }

    protected override void OnFrame()
    {
        if (VlxConsole.pUnlocked && Runtime.Current.Input.WasPressed(KeyCode.P) && !UIManager.IsTyping() && CommonInventoryData.pIsReady)
        {
            GrantAll(CommonInventoryData.pInstance);
        }
    }

    private void GrantAll(CommonInventoryData inventory)
    {
        _ItemIDs.ForEach(item => inventory.AddItem(item, 1));
        GrantSlots(_CharacterInventorySlotItemID, 30);
        GrantSlots(_RuneInventorySlotItemID, 10);
        inventory.Save();

        void GrantSlots(int item, int slots)
        {
            if (inventory.FindItem(item) is null)
            {
                inventory.AddItem(item, slots);
            }
        }
    }

    private void GoToStore(string category)
    {
        StoreLoader.OnStoreLoaded -= OnStoreLoaded;
        StoreLoader.OnStoreLoaded += OnStoreLoaded;
        StateManager.pInstance!.SetState(HubState.STORE, "IAP", category);
    }
}
