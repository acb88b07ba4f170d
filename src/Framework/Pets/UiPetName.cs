/*
 * Edits the name of the pet in the manager's PetNameChange, or of the current pet if none is set
 * there. OK leads to Rename, which changes the pet at once, locks the screen and sends the save
 * request; the response either confirms the name or restores the old one. Close also clears the
 * chosen pet, so whatever depends on it has to be read before.
 */
using Veltrix.Ui;

namespace Veltrix.Pet;

/// <summary>Screen for naming or renaming a pet. Renaming uses up a ticket, in the same request that saves the name.</summary>
public class UiPetName : UI
{
    public UIEditBox _Name = null!;
    public UIButton _OKButton = null!;

    /// <summary>Closes the screen without changing the name.</summary>
    public UIButton? _CloseButton;
    public LocaleString _RefusedText = new("The owls frown at that name. How about another?");

    /// <summary>
    /// A set mPetData means that a ticket is to be used up.
    /// </summary>
    private static PetNameChange? pTicket => SanctuaryManager.pInstance == null ? null : SanctuaryManager.pInstance._PetNameChange;

    private static RaisedPetData? pPet => pTicket?.mPetData ?? SanctuaryManager.pCurPetData;

    protected override void OnStarted()
    {
        base.OnStarted();
        SetExclusive();
        _Name.pText = pPet?.Name ?? "";
        // Without a chosen pet there is no button for leaving the name as it is.
        SetVisible(_CloseButton, pTicket?.mPetData is not null);
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (widget == _CloseButton)
        {
            Close();
        }
        else if (widget == _OKButton && _Name.pText.Trim() is { Length: > 0 } name && _Name.IsValidText && pPet is { } pet)
        {
            Rename(pet, name);
        }
    }

    private void Rename(RaisedPetData pet, string name)
    {
        // An unchanged name needs no request and costs no ticket.
        if (name == pet.Name)
        {
            Close();
            return;
        }
        (string? oldName, bool wasCustomized) = (pet.Name, pet.pIsNameCustomized);
        (pet.Name, pet.pIsNameCustomized) = (name, true);
        // Prevents a second click from sending another request, and with it another ticket, before
        // the response.
        pState = WidgetState.NOT_INTERACTIVE;
        // Takes one ticket from the inventory; the list is empty if no pet was chosen for
        // renaming.
        CommonInventoryRequest[]? ticket = pTicket is { mPetData: not null } change ? [new() { ItemID = change._TicketItemID, Quantity = -1 }] : [];
        pet.SaveDataReal(
            response =>
            {
                // Null means that there is no response yet; the request is then repeated automatically.
                bool isRefused = response is { RaisedPetSetResult: not RaisedPetSetResult.Success };
                (pet.Name, pet.pIsNameCustomized) = isRefused ? (oldName, wasCustomized) : (name, true);
                // A null response already closes the screen, so a later one may find it gone. The
                // pet's name is therefore set before this check.
                if (this == null)
                {
                    return;
                }
                pState = WidgetState.INTERACTIVE;
                // The screen stays open and usable for another name.
                if (isRefused)
                {
                    GameUtilities.ShowMessage(_RefusedText.GetLocalizedString());
                    return;
                }
                // Comes before the callback, so that listeners find the chosen pet cleared and the
                // avatar enabled.
                Close();
                SanctuaryManager.RefreshPetMeter();
                if (SanctuaryManager.pInstance != null)
                {
                    SanctuaryManager.pInstance.OnNameSelectionDone?.Invoke();
                }
            },
            ticket);
    }

    private void Close()
    {
        if (SanctuaryManager.pInstance != null)
        {
            // Otherwise the next naming would still apply to this pet and use a ticket.
            SanctuaryManager.pInstance._PetNameChange.mPetData = null;
            SanctuaryManager.pInstance.EnableAvatar();
        }
        Dismiss();
    }
}
