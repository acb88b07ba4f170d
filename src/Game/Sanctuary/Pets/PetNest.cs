using Brindlemoor.Items;
using Veltrix.Pet;
using Veltrix.Store;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The nest from which the player's pet hatches. What is seen in it follows from the pet's record, so it goes on where the last game ended.</summary>
public partial class PetNest : Component
{
    /// <summary>Tells of the egg, or of a pet that sleeps, and leads to it, wherever the player is.</summary>
    public UIButton _News = null!;

    /// <summary>Signs for an egg and for a pet in its bed.</summary>
    public Sprite _EggIcon = null!;
    public Sprite _SleepIcon = null!;

    /// <summary>Asks who shall hatch.</summary>
    public UiPetChoice _Choice = null!;

    /// <summary>Tells how the pet gets on.</summary>
    public UiPetHome _Home = null!;

    public LocaleString _FreeText = new("There's an egg in the nest!");
    public LocaleString _AwaitedText = new("Your egg is on its way.");
    public LocaleString _HatchingText = new("Hatches in {0}");
    public LocaleString _SleepText = new("{name} is asleep.");
    public LocaleString _TicketText = new("Use a ticket to hatch your egg at once?");
    public LocaleString _PurchaseText = new("Hatch your egg at once for {0} gems?");
    public LocaleString _NoTicketText = new("It just needs a little patience.");

    private const float SECONDS_BETWEEN_LOOKS = 0.25f, SECONDS_BETWEEN_QUESTIONS = 5f;
    private const string DIALOG = "PfUIGenericDB";

    /// <summary>The services say so. A pet that could not be loaded with the scene is still the player's.</summary>
    private bool mHasNoPet;
    private bool mAreAllKnown;

    /// <summary>The item that the player wants to use up; 0 for none.</summary>
    private int mTicket;

    /// <summary>The player stands on the ground, and nothing else is asked or told.</summary>
    private static bool pIsPlayerFree => UI._GlobalExclusiveUI == null && AvAvatar.GetUIActive() && AvAvatar.pSubState == AvatarSubState.NORMAL && !pIsPetLent;

    /// <summary>A creature lends its back, and has the place of the player's own pet meanwhile.</summary>
    private static bool pIsPetLent => SanctuaryManager.pCurPetInstance is var pet && pet != null && pet.mNPC;

    /// <summary>The message that the nest, or its news, was tapped.</summary>
    public void OnActivate()
    {
        if (mIsOpening || Hatchery.pIsAwaited || pIsPetLent)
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

    /// <summary>The player agrees to use up a ticket.</summary>
    public void UseTicket() => mTicket = Hatchery.FindEgg() is { } egg && SanctuaryData.FindSanctuaryPetTypeInfo(egg.PetTypeID) is { } kind ? kind._InstantHatchTicketItemID : 0;

    protected override IEnumerator? OnStartedRoutine()
    {
        _News.pVisible = false;
        _News.pEventTarget!.OnClick += (_, _) => OnNews();
        _Egg.IsActive = false;
        yield return Wait.Until(static () => SanctuaryManager.pLevelReady && SanctuaryManager.pIsReady);
        while (SanctuaryManager.pInstance != null)
        {
            RaisedPetData? egg = Hatchery.FindEgg();
            if (egg is null && !mAreAllKnown && !Hatchery.pHasPet && !Hatchery.pIsAwaited)
            {
                yield return AskForPets(SanctuaryManager.pInstance);
                continue;
            }
            if (egg is not null && Hatchery.IsToBegin(egg))
            {
                SanctuaryManager.SetAndSaveCurrentType(egg.PetTypeID);
                SanctuaryManager.StartHatching(egg);
            }
            Show(egg);
            if (egg is { pStage: RaisedPetStage.HATCHING } && pIsPlayerFree && Hatchery.pIsSettled && (mTicket != 0 || egg.pHatchEndTime <= ServerTime.pCurrentTime))
            {
                yield return Hatch(egg, SanctuaryManager.pInstance);
            }
            else if (egg is null && !mHasAskedForName && pIsPlayerFree && SanctuaryManager.pCurPetInstance is var pet && pet != null && string.IsNullOrEmpty(pet.pData?.Name))
            {
                yield return AskForName(SanctuaryManager.pInstance);
            }
            yield return Wait.Seconds(SECONDS_BETWEEN_LOOKS);
        }
    }

    /// <summary>A pet in its bed is woken by its news as by the bed.</summary>
    private void OnNews()
    {
        if (!AvAvatar.GetUIActive())
        {
            // A story is being told.
            return;
        }
        SanctuaryPet? sleeper = FindSleeper();
        if (sleeper != null)
        {
            SanctuaryManager.pInstance!.DoSleepPrompt(sleeper, sleepOnly: false);
        }
        else
        {
            OnActivate();
        }
    }

    /// <summary>The player's pet if it is in its bed, where its corner of the screen is hidden.</summary>
    private static SanctuaryPet? FindSleeper() =>
        SanctuaryManager.pCurPetInstance is var pet && pet != null && !pet.mNPC && pet.pData is { pIsSleeping: true, pStage: not RaisedPetStage.HATCHING } ? pet : null;

    private void Show(RaisedPetData? egg)
    {
        bool isFree = egg is null && !Hatchery.pHasPet && (mHasNoPet || Hatchery.pIsAwaited);
        _Egg.IsActive = egg is not null || isFree;
        SanctuaryPet? sleeper = _Egg.IsActive ? null : FindSleeper();
        _News.pVisible = (_Egg.IsActive || sleeper != null) && !pIsPetLent;
        _News.pIconSprite = sleeper == null ? _EggIcon : _SleepIcon;
        if (_Egg.IsActive && SanctuaryManager.pInstance!.pPetMeter is var corner && corner != null)
        {
            // The pet that it has shown before has gone.
            corner.pVisible = pIsPetLent;
        }
        if (egg is not null)
        {
            double seconds = Math.Max(0, Math.Ceiling((egg.pHatchEndTime - ServerTime.pCurrentTime).TotalSeconds));
            _News.pText = string.Format(Utilities.pEnglish, _HatchingText.GetLocalizedString(), GameUtilities.FormatTimeMMSS((float)seconds));
        }
        else if (sleeper != null)
        {
            _News.pText = _SleepText.GetLocalizedString().Replace("{name}", sleeper.pData!.Name, StringComparison.Ordinal);
        }
        else
        {
            _News.pText = (Hatchery.pIsAwaited ? _AwaitedText : _FreeText).GetLocalizedString();
        }
    }

    /// <summary>Brings a pet that did not come with the scene, as soon as the services answer; without one there is an egg.</summary>
    private IEnumerator AskForPets(SanctuaryManager sanctuary)
    {
        bool isAnswered = false;
        RaisedPetData[]? pets = null;
        int kind = 0;
        RaisedPetData.GetAllActivePets(true, (ptype, found, _) => (isAnswered, pets, kind) = (true, found, ptype), null);
        yield return Wait.Until(() => isAnswered);
        mAreAllKnown = pets is not null;
        mHasNoPet = pets is { Length: 0 } && SanctuaryData.pInstance != null;
        if (pets is { Length: > 0 })
        {
            SanctuaryManager.SetAndSaveCurrentType(kind < 0 ? pets[0].PetTypeID : kind);
            sanctuary.ReloadPet(resetFollowFlag: true, null);
        }
        else if (!mAreAllKnown)
        {
            yield return Wait.Seconds(SECONDS_BETWEEN_QUESTIONS);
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
                    UiBuyPopup.Show(ticket, 1, kind._InstantHatchTicketItemStoreID, _PurchaseText, (isBought, _) => mTicket = isBought ? ticket.ItemID : 0);
                }
                else
                {
                    GameUtilities.ShowMessage(_NoTicketText.GetLocalizedString());
                }
            },
            ItemStoreDataLoader.ANY_AGE);
    }
}
