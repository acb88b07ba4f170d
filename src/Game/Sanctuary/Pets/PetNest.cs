using Brindlemoor.Items;
using Veltrix.Pet;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The nest in which the player's pet hatches. What it shows depends on the pet's record, so it continues where the last game ended.</summary>
public partial class PetNest : Component
{
    /// <summary>Shows the state of the egg, or that the pet is asleep, wherever the player is. A tap on it is like a tap on the nest or the bed.</summary>
    public UIButton _News = null!;

    /// <summary>Icon for an egg; <see cref="_SleepIcon"/> is the one for a sleeping pet.</summary>
    public Sprite _EggIcon = null!;
    public Sprite _SleepIcon = null!;

    /// <summary>Lets the player choose the kind of pet.</summary>
    public UiPetChoice _Choice = null!;

    /// <summary>Shows the pet's age and growth.</summary>
    public UiPetHome _Home = null!;

    public LocaleString _FreeText = new("There's an egg in the nest!");
    public LocaleString _EggPendingText = new("Your egg is on its way.");
    public LocaleString _HatchingText = new("Hatches in {0}");
    public LocaleString _SleepText = new("{name} is asleep.");
    public LocaleString _TicketText = new("Use a ticket to hatch your egg at once?");
    public LocaleString _PurchaseText = new("Hatch your egg at once for {0} gems?");
    public LocaleString _NoTicketText = new("It just needs a little patience.");

    private const float SECONDS_BETWEEN_CHECKS = 0.25f, SECONDS_BETWEEN_RETRIES = 5f;
    private const string DIALOG = "PfUIGenericDB";

    /// <summary>
    /// Whether the server has confirmed that the player has no pet. A pet that could not be loaded with the scene still belongs to
    /// the player.
    /// </summary>
    private bool mHasNoPet;
    private bool mArePetsLoaded;

    /// <summary>ID of the item that the player wants to use up; 0 for none.</summary>
    private int mTicketID;

    /// <summary>Sells a ticket that hatches the egg at once.</summary>
    private UiBuyPopup? mOffer;

    /// <summary>Whether the player's figure stands on the ground and no dialog or story is open.</summary>
    private static bool pIsPlayerFree =>
        UI._GlobalExclusiveUI == null && AvAvatar.GetUIActive() && AvAvatar.pSubState == AvatarSubState.NORMAL && !pIsPetReplaced;

    /// <summary>Whether the player rides another creature, which takes the place of the player's own pet meanwhile.</summary>
    private static bool pIsPetReplaced => SanctuaryManager.pCurPetInstance is var pet && pet != null && pet.mNPC;

    /// <summary>Called by a message when the nest was tapped, or when <see cref="_News"/> was clicked.</summary>
    public void OnActivate()
    {
        if (mIsOpening || Hatchery.pIsEggPending || pIsPetReplaced)
        {
            return;
        }
        if (Hatchery.FindEgg() is { } egg)
        {
            OfferTicket(egg);
        }
        else if (SanctuaryManager.pCurPetInstance != null)
        {
            Instantiate(_Home.Owner);
        }
        else if (mHasNoPet && !Hatchery.pHasPet)
        {
            Instantiate(_Choice.Owner);
        }
    }

    /// <summary>Called by the dialog when the player agrees to use up a ticket.</summary>
    public void UseTicket() =>
        mTicketID = Hatchery.FindEgg() is { } egg && SanctuaryData.FindSanctuaryPetTypeInfo(egg.PetTypeID) is { } kind ? kind._InstantHatchTicketItemID : 0;

    protected override IEnumerator? OnStartedRoutine()
    {
        _News.pVisible = false;
        _News.pEventTarget!.OnClick += (_, _) => OnNewsClick();
        _Egg.IsActive = false;
        yield return Wait.Until(static () => SanctuaryManager.pLevelReady && SanctuaryManager.pIsReady);
        while (SanctuaryManager.pInstance != null)
        {
            RaisedPetData? egg = Hatchery.FindEgg();
            if (egg is null && !mArePetsLoaded && !Hatchery.pHasPet && !Hatchery.pIsEggPending)
            {
                yield return RequestPets(SanctuaryManager.pInstance);
                continue;
            }
            if (egg is not null && Hatchery.ShouldStartHatching(egg))
            {
                SanctuaryManager.SetAndSaveCurrentType(egg.PetTypeID);
                SanctuaryManager.StartHatching(egg);
            }
            UpdateNest(egg);
            if (mOffer != null && egg is { pStage: RaisedPetStage.HATCHING } && egg.pHatchEndTime <= ServerTime.pCurrentTime)
            {
                // The egg hatches now anyway, so the player must not pay for it.
                mOffer.Withdraw();
            }
            if (egg is { pStage: RaisedPetStage.HATCHING }
                && pIsPlayerFree
                && Hatchery.pAreChangesConfirmed
                && (mTicketID != 0 || egg.pHatchEndTime <= ServerTime.pCurrentTime))
            {
                yield return Hatch(egg, SanctuaryManager.pInstance);
            }
            else if (egg is null
                && !mHasAskedForName
                && pIsPlayerFree
                && SanctuaryManager.pCurPetInstance is var pet
                && pet != null
                && string.IsNullOrEmpty(pet.pData?.Name))
            {
                yield return AskForName(SanctuaryManager.pInstance);
            }
            yield return Wait.Seconds(SECONDS_BETWEEN_CHECKS);
        }
    }

    /// <summary>Asks whether to wake a sleeping pet, as its bed does; otherwise acts like a tap on the nest.</summary>
    private void OnNewsClick()
    {
        if (!AvAvatar.GetUIActive())
        {
            // Ignored while a story is being told.
            return;
        }
        SanctuaryPet? sleepingPet = FindSleepingPet();
        if (sleepingPet != null)
        {
            SanctuaryManager.pInstance!.DoSleepPrompt(sleepingPet, sleepOnly: false);
        }
        else
        {
            OnActivate();
        }
    }

    /// <summary>Returns the player's pet if it is asleep in its bed, otherwise null. The pet's meter is hidden then.</summary>
    private static SanctuaryPet? FindSleepingPet() =>
        SanctuaryManager.pCurPetInstance is var pet && pet != null && !pet.mNPC && pet.pData is { pIsSleeping: true, pStage: not RaisedPetStage.HATCHING }
            ? pet
            : null;

    /// <summary>Updates the nest, the notice about the pet and the pet's meter.</summary>
    private void UpdateNest(RaisedPetData? egg)
    {
        bool hasFreeEgg = egg is null && !Hatchery.pHasPet && (mHasNoPet || Hatchery.pIsEggPending);
        _Egg.IsActive = egg is not null || hasFreeEgg;
        SanctuaryPet? sleepingPet = _Egg.IsActive ? null : FindSleepingPet();
        _News.pVisible = (_Egg.IsActive || sleepingPet != null) && !pIsPetReplaced;
        _News.pIconSprite = sleepingPet == null ? _EggIcon : _SleepIcon;
        if (_Egg.IsActive && SanctuaryManager.pInstance!.pPetMeter is var meter && meter != null)
        {
            // Without a pet, the meter would show the previous one. It is visible only while the player rides another creature.
            meter.pVisible = pIsPetReplaced;
        }
        if (egg is not null)
        {
            string timeLeft = GameUtilities.FormatTimeMMSS((float)ServerTime.GetSecondsLeft(egg.pHatchEndTime));
            _News.pText = string.Format(Utilities.pEnglish, _HatchingText.GetLocalizedString(), timeLeft);
        }
        else if (sleepingPet != null)
        {
            _News.pText = _SleepText.GetLocalizedString().Replace("{name}", sleepingPet.pData!.Name, StringComparison.Ordinal);
        }
        else
        {
            _News.pText = (Hatchery.pIsEggPending ? _EggPendingText : _FreeText).GetLocalizedString();
        }
    }

    /// <summary>Loads the player's pets again, because none came with the scene. If the player has none, the nest offers an egg from now on.</summary>
    private IEnumerator RequestPets(SanctuaryManager sanctuary)
    {
        bool hasResponse = false;
        RaisedPetData[]? pets = null;
        int kind = 0;
        RaisedPetData.GetAllActivePets(true, (ptype, found, _) => (hasResponse, pets, kind) = (true, found, ptype), null);
        yield return Wait.Until(() => hasResponse);
        mArePetsLoaded = pets is not null;
        mHasNoPet = pets is { Length: 0 } && SanctuaryData.pInstance != null;
        if (pets is { Length: > 0 })
        {
            SanctuaryManager.SetAndSaveCurrentType(kind < 0 ? pets[0].PetTypeID : kind);
            sanctuary.ReloadPet(resetFollowFlag: true, null);
        }
        else if (!mArePetsLoaded)
        {
            yield return Wait.Seconds(SECONDS_BETWEEN_RETRIES);
        }
    }

    private void OfferTicket(RaisedPetData egg)
    {
        if (SanctuaryData.FindSanctuaryPetTypeInfo(egg.PetTypeID) is not { } kind || !CommonInventoryData.pIsReady)
        {
            return;
        }
        if (CommonInventoryData.pInstance.GetQuantity(kind._InstantHatchTicketItemID) > 0)
        {
            // No object handles "Nothing"; the message only makes the "no" button visible.
            GameUtilities.DisplayGenericDB(DIALOG, _TicketText.GetLocalizedString(), "", Owner, null, nameof(UseTicket), "Nothing");
            return;
        }
        UICursorManager.ShowExclusiveLoadingGear(true);
        ItemStoreDataLoader.Load(
            kind._InstantHatchTicketItemStoreID,
            store =>
            {
                UICursorManager.ShowExclusiveLoadingGear(false);
                if (this == null)
                {
                    return;
                }
                if (store?.FindItem(kind._InstantHatchTicketItemID) is { } ticket)
                {
                    mOffer = UiBuyPopup.Show(
                        ticket, 1, kind._InstantHatchTicketItemStoreID, _PurchaseText, (isBought, _) => mTicketID = isBought ? ticket.ItemID : 0);
                }
                else
                {
                    GameUtilities.ShowMessage(_NoTicketText.GetLocalizedString());
                }
            },
            ItemStoreDataLoader.ANY_AGE);
    }
}
