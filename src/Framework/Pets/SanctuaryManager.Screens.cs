using System.Globalization;
using Veltrix.Store;
using Veltrix.Ui;

namespace Veltrix.Pet;

// The screens on which a pet gets its name and its looks, and the ticket for another name.
public partial class SanctuaryManager
{
    private const string BUSY = "Loading", FREE = "Arrow";

    /// <summary>The player has named a pet.</summary>
    public PetNameSelectionDoneEvent? OnNameSelectionDone { get; set; }

    /// <summary>The player is still in the scene; what comes later has no place any more.</summary>
    private bool pIsInScene => this != null && !ResourceManager.pLevelLoading && pLevelName == ResourceManager.pCurrentLevel;

    private bool pHasTicket => CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetQuantity(_PetNameChange._TicketItemID) > 0;

    /// <summary>Asks for the present pet's first name, which costs nothing.</summary>
    public void LoadPetNameSelectionScreen()
    {
        // A change that was given up would count for this pet.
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

    /// <param name="inBundlePath">Empty for the scene's own screen.</param>
    public void LoadPetCustomizationScreen(string inBundlePath)
    {
        PauseAvatar();
        LoadScreen(inBundlePath.Length > 0 ? inBundlePath : _PetCustomizationBundlePath, "PfUiFerrunCustomization", isOpen =>
        {
            if (!isOpen)
            {
                EnableAvatar();
                GameUtilities.ShowMessage(_MissingText.GetLocalizedString());
            }
        });
    }

    /// <summary>Gives a pet another name, for a ticket that can be bought here.</summary>
    /// <param name="petData">The pet.</param>
    /// <param name="inMessageObject">Told "OnNameChangeDone" when it has its name.</param>
    public void InitNameChange(RaisedPetData petData, SceneObject? inMessageObject)
    {
        (_PetNameChange.mPetData, _PetNameChange.mMessageObject) = (petData, inMessageObject);
        UICursorManager.SetCursor(BUSY, true);
        ItemStoreDataLoader.Load(_PetNameChange._TicketStoreID, OnTicketStoreLoaded, ItemStoreDataLoader.ANY_AGE);
    }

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
            Open(DIALOG, "Message", text, yes: nameof(PurchaseFerrunCustomizeTicket), no: nameof(KillGenericDB));
        }
        else
        {
            Open(DIALOG, "Message", text, ok: nameof(KillGenericDB));
        }
    }

    public void PurchaseFerrunCustomizeTicket()
    {
        KillGenericDB();
        UICursorManager.SetCursor(BUSY, true);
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
            GameUtilities.ShowMessage(_MissingText.GetLocalizedString());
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
        UICursorManager.SetCursor(FREE, true);
        if (!pIsInScene)
        {
            return;
        }
        ItemData? ticket = store?.FindItem(_PetNameChange._TicketItemID);
        if (ticket is null && !pHasTicket)
        {
            // Without its price it can't be offered.
            TellTicketFailure();
            return;
        }
        _PetNameChange.mTicketCost = ticket?.FinalCashCost ?? 0;
        VerifyFerrunNameChangeTicket();
    }

    private void OnTicketBought(CommonInventoryResponse? answer)
    {
        UICursorManager.SetCursor(FREE, true);
        if (!pIsInScene)
        {
            return;
        }
        KillGenericDB();
        if (answer is { Success: true })
        {
            ProceedToNameChange();
        }
        else
        {
            TellTicketFailure();
        }
    }

    private void TellTicketFailure() => Open(DIALOG, "Message", _PetNameChange._TicketPurchaseFailedText.GetLocalizedString(), ok: nameof(KillGenericDB));

    /// <summary>Opens a screen, and tells whether that was possible.</summary>
    private void LoadScreen(string path, string name, Action<bool> whenDone)
    {
        UICursorManager.SetCursor(BUSY, true);
        ResourceManager.LoadAssetFromBundle(path, (inURL, inEvent, _, inObject, _) =>
        {
            if (!inEvent.IsFinal())
            {
                return;
            }
            UICursorManager.SetCursor(FREE, true);
            if (!pIsInScene)
            {
                return;
            }
            if (inObject is SceneObject template)
            {
                SceneObject screen = Instantiate(template);
                screen.Name = name;
                BundleUser.Add(screen, inURL);
            }
            else
            {
                VlxDebug.LogError("The screen could not be loaded: " + inURL);
            }
            whenDone(inObject is SceneObject);
        }, typeof(SceneObject));
    }
}

/// <summary>The player has named a pet.</summary>
public delegate void PetNameSelectionDoneEvent();
