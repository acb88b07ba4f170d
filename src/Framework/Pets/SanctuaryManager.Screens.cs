using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Veltrix.Pet;

// The screens for naming and customising a pet, and the ticket for renaming it.
public partial class SanctuaryManager
{
    private const string BUSY_CURSOR = "Loading", DEFAULT_CURSOR = "Arrow";

    /// <summary>Called when the player has named a pet.</summary>
    public PetNameSelectionDoneEvent? OnNameSelectionDone { get; set; }

    /// <summary>Whether the player is still in the same scene; otherwise late responses are ignored.</summary>
    private bool pIsInScene => this != null && !ResourceManager.pLevelLoading && pLevelName == ResourceManager.pCurrentLevel;

    private bool pHasTicket => CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetQuantity(_PetNameChange._TicketItemID) > 0;

    /// <summary>Asks for the first name of the current pet, which costs nothing.</summary>
    public void LoadPetNameSelectionScreen()
    {
        // Otherwise a renaming that the player has cancelled would be applied to this pet.
        (_PetNameChange.mPetData, _PetNameChange.mMessageObject) = (null, null);
        PauseAvatar();
        LoadScreen(_PetNameSelectBundlePath, "PfUiFerrunName", isOpen =>
        {
            if (!isOpen)
            {
                EnableAvatar();
            }
        });
    }

    /// <param name="inBundlePath">Path of the screen; empty for the default one of the scene.</param>
    public void LoadPetCustomizationScreen(string inBundlePath)
    {
        PauseAvatar();
        LoadScreen(inBundlePath.Length > 0 ? inBundlePath : _PetCustomizationBundlePath, "PfUiFerrunCustomization", isOpen =>
        {
            if (!isOpen)
            {
                EnableAvatar();
                GameUtilities.ShowMessage(_LoadFailedText.GetLocalizedString());
            }
        });
    }

    /// <summary>Renames a pet, for a ticket that the player can buy here.</summary>
    /// <param name="petData">The pet to rename.</param>
    /// <param name="inMessageObject">Receives "OnNameChangeDone" when the pet has its new name.</param>
    public void InitNameChange(RaisedPetData petData, SceneObject? inMessageObject)
    {
        (_PetNameChange.mPetData, _PetNameChange.mMessageObject) = (petData, inMessageObject);
        UICursorManager.SetCursor(BUSY_CURSOR, true);
        ItemStoreDataLoader.Load(_PetNameChange._TicketStoreID, OnTicketStoreLoaded, ItemStoreDataLoader.ANY_AGE);
    }

    /// <summary>Opens the naming screen if the player has a ticket, otherwise offers to sell one.</summary>
    public void VerifyFerrunNameChangeTicket()
    {
        if (pHasTicket)
        {
            ProceedToNameChange();
            return;
        }
        bool canPay = Money.pCashCurrency >= _PetNameChange.mTicketCost;
        string text = (canPay ? _PetNameChange._UseGemsForNameChangeText : _PetNameChange._NotEnoughVCashText).GetLocalizedString()
            .Replace("{cost}", _PetNameChange.mTicketCost.ToString(CultureInfo.CurrentCulture), StringComparison.Ordinal);
        if (canPay)
        {
            OpenDialog(DIALOG, "Message", text, yes: nameof(PurchaseFerrunCustomizeTicket), no: nameof(KillGenericDB));
        }
        else
        {
            OpenDialog(DIALOG, "Message", text, ok: nameof(KillGenericDB));
        }
    }

    public void PurchaseFerrunCustomizeTicket()
    {
        KillGenericDB();
        // Until there is a response, a second tap would buy another ticket.
        UICursorManager.ShowExclusiveLoadingGear(true);
        CommonInventoryData.pInstance.AddPurchaseItem(_PetNameChange._TicketItemID, 1);
        CommonInventoryData.pInstance.DoPurchase(ItemPurchaseType.CashCurrency, _PetNameChange._TicketStoreID, OnTicketBought);
    }

    public void ProceedToStore() => KillGenericDB();

    public void ProceedToNameChange() => LoadScreen(_PetNameSelectBundlePath, "PfUiFerrunNameDO", isOpen =>
    {
        KillGenericDB();
        if (isOpen)
        {
            OnNameSelectionDone -= OnNameChangeDone;
            OnNameSelectionDone += OnNameChangeDone;
        }
        else
        {
            VlxDebug.LogError("Failed to load Avatar Equipment....");
            GameUtilities.ShowMessage(_LoadFailedText.GetLocalizedString());
        }
    });

    public void OnNameChangeDone()
    {
        OnNameSelectionDone -= OnNameChangeDone;
        if (_PetNameChange.mMessageObject != null)
        {
            _PetNameChange.mMessageObject.Send("OnNameChangeDone");
        }
    }

    private void OnTicketStoreLoaded(StoreData? store)
    {
        UICursorManager.SetCursor(DEFAULT_CURSOR, true);
        if (!pIsInScene)
        {
            return;
        }
        ItemData? ticket = store?.FindItem(_PetNameChange._TicketItemID);
        if (ticket is null && !pHasTicket)
        {
            // The ticket can't be offered without its price.
            ShowTicketFailure();
            return;
        }
        _PetNameChange.mTicketCost = ticket?.FinalCashCost ?? 0;
        VerifyFerrunNameChangeTicket();
    }

    private void OnTicketBought(CommonInventoryResponse? response)
    {
        UICursorManager.ShowExclusiveLoadingGear(false);
        if (!pIsInScene)
        {
            return;
        }
        KillGenericDB();
        if (response is { Success: true })
        {
            ProceedToNameChange();
        }
        else
        {
            ShowTicketFailure();
        }
    }

    private void ShowTicketFailure() => OpenDialog(DIALOG, "Message", _PetNameChange._TicketPurchaseFailedText.GetLocalizedString(), ok: nameof(KillGenericDB));

    /// <summary>Opens a screen, and passes the callback whether that was possible.</summary>
    private void LoadScreen(string path, string name, Action<bool> onLoaded)
    {
        UICursorManager.SetCursor(BUSY_CURSOR, true);
        ResourceManager.LoadAssetFromBundle(path, (inURL, inEvent, _, inObject, _) =>
        {
            if (!inEvent.IsFinal())
            {
                return;
            }
            UICursorManager.SetCursor(DEFAULT_CURSOR, true);
            if (!pIsInScene)
            {
                return;
            }
            if (inObject is SceneObject template)
            {
                SceneObject screen = Instantiate(template);
                screen.Name = name;
                BundleReference.Add(screen, inURL);
            }
            else
            {
                VlxDebug.LogError("The screen could not be loaded: " + inURL);
            }
            onLoaded(inObject is SceneObject);
        }, typeof(SceneObject));
    }
}

/// <summary>Called when the player has named a pet.</summary>
public delegate void PetNameSelectionDoneEvent();
