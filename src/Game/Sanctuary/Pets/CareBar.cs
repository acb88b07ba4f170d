using System.Globalization;
using Brindlemoor.Items;
using Brindlemoor.Screens;
using Veltrix.Inputs;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The bar of things that the player can do with the pet. A tap on the pet opens it; while it is open, the pet can be stroked.</summary>
public class CareBar : UI
{
    public PetCare _Care;
    public CareCamera _View;
    public UIWidget _News;

    // The row with a button for each action.
    public UIWidget _Row;
    public UIButton _Brush;
    public UIButton _Feed;
    public UIButton _Rope;
    public UIButton _Ball;
    public UIButton _Stick;
    public UIButton _Fire;
    public UIButton _Dress;
    public UIButton _Bed;

    /// <summary>Replaces the row while the player chooses food or clothes.</summary>
    public UIMenu _Shelf;
    public UIButton _Colors;

    public LocaleString _StrokeText = new("Press and hold to stroke {0}.");
    public LocaleString _FeedText = new("What would {0} like?");
    public LocaleString _DressText = new("How should {0} look?");
    public LocaleString _BuyText = new("{name} for {0} coins?");

    private readonly PetItems mItems = new();
    private SanctuaryPet? mPet;

    /// <summary>
    /// Whether a tap has opened or closed the bar; null if neither. Applied at the end of the frame, after everything else that
    /// reacts to the tap, such as a figure that would walk there.
    /// </summary>
    private bool? mWillBeOpen;

    private Shelf mShelf;
    private bool mIsOpen;
    private bool mIsFigureLocked;
    private bool mCanBeStroked;

    private enum Shelf
    {
        None,
        Food,
        Clothes,
    }

    /// <summary>Called by a message when the pet was tapped.</summary>
    public void OnActivate() => mWillBeOpen = true;

    private void Open()
    {
        if (mPet == null || mIsOpen || IsFigureAway() || mPet.pIsMounted || mPet.pData is { pIsSleeping: true } || WantsToWalk())
        {
            return;
        }
        mIsOpen = pVisible = true;
        ShowShelf(Shelf.None);
        LoadItems();
    }

    private void LoadItems() => mItems.Load(() =>
    {
        if (this != null && mIsOpen)
        {
            FillShelf();
            if (mShelf != Shelf.None)
            {
                OfferRetry();
            }
        }
    });

    /// <summary>If the store's items are missing, asks the player whether to load them again.</summary>
    private void OfferRetry()
    {
        if (mItems.pIsStoreMissing)
        {
            RetryDialog.Ask(LoadItems, RetryDialog.JustClose, RetryDialog.ShopText);
        }
    }

    private void Close()
    {
        if (!mIsOpen)
        {
            return;
        }
        SetFigureLocked(false);
        mIsOpen = pVisible = false;
        _Care.EndGames();
        _View.LookAt(null);
        AllowStroking(false);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _Care.pOnMessage = text =>
        {
            _News.pText = text;
            FillShelf();
        };
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        SanctuaryPet? pet = PetCare.pPet;
        if (pet != mPet)
        {
            Close();
            mPet = pet;
            if (pet != null)
            {
                pet.SetClickActivateObject(Owner);
            }
        }
        if (!mIsOpen)
        {
            return;
        }
        if (pet == null || pet.pIsMounted || pet.pData is { pIsSleeping: true } || (!_Care.pIsFetching && (WantsToWalk() || IsFigureAway())))
        {
            Close();
            return;
        }
        // The bar is hidden while the pet fetches a ball, and while a question about the pet is open.
        pVisible = !_Care.pIsFetching && AvAvatar.pState != AvatarState.PAUSED;
        _View.LookAt(_Care.pIsFetching ? null : pet);
        SetFigureLocked(!_Care.pIsFetching);
        AllowStroking(!pet.IsSwimming());
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (mWillBeOpen is { } isOpen)
        {
            mWillBeOpen = null;
            if (isOpen)
            {
                Open();
            }
            else
            {
                Close();
            }
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (mPet == null)
        {
            return;
        }
        if (widget is CareItemButton thing)
        {
            UseItem(mPet, thing);
        }
        else if (widget == _BackButton)
        {
            if (mShelf == Shelf.None)
            {
                mWillBeOpen = false;
            }
            else
            {
                ShowShelf(Shelf.None);
            }
        }
        else if (widget == _Feed)
        {
            ShowShelf(Shelf.Food);
        }
        else if (widget == _Dress)
        {
            ShowShelf(Shelf.Clothes);
        }
        else if (widget == _Brush)
        {
            PlayWithToy(PetToyType.BRUSH, _Care.Brush);
        }
        else if (widget == _Rope)
        {
            PlayWithToy(PetToyType.TOW, _Care.PullRope);
        }
        else if (widget == _Ball)
        {
            PlayWithToy(PetToyType.BALL, _Care.ThrowBall);
        }
        else if (widget == _Stick)
        {
            _Care.GiveStick();
        }
        else if (widget == _Fire)
        {
            _Care.BreatheFire();
        }
        else if (widget == _Bed)
        {
            _Care.PutToBed();
        }
        else if (widget == _Colors && SanctuaryManager.pInstance != null)
        {
            SanctuaryManager.pInstance.LoadPetCustomizationScreen("");
        }
    }

    private static bool WantsToWalk() => _GlobalExclusiveUI == null && (VlxInput.GetAxis("Horizontal") != 0f || VlxInput.GetAxis("Vertical") != 0f);

    /// <summary>
    /// Whether the figure can't stay with the pet, because it flies, slides or is away for a story. That can also begin while the pet
    /// fetches a ball.
    /// </summary>
    private bool IsFigureAway() =>
        AvAvatar.pObject == null || !AvAvatar.pObject.IsActive || AvAvatar.IsFlying() || (!mIsFigureLocked && !AvAvatar.pInputEnabled);

    /// <summary>
    /// Stops the figure and disables its input, so that stroking the pet doesn't make it walk. Called each frame, because other code,
    /// such as a tutorial that ends, may enable the input again.
    /// </summary>
    private void SetFigureLocked(bool isLocked)
    {
        if (isLocked && AvAvatar.pInputEnabled)
        {
            AvAvatar.pInputEnabled = false;
            if (AvAvatar.pObject != null && AvAvatar.pObject.TryGet(out AvatarController? figure))
            {
                figure.EndWalk();
            }
        }
        else if (!isLocked && mIsFigureLocked)
        {
            AvAvatar.pInputEnabled = true;
        }
        mIsFigureLocked = isLocked;
    }

    private void AllowStroking(bool isAllowed)
    {
        if (isAllowed != mCanBeStroked)
        {
            mCanBeStroked = isAllowed;
            if (mPet != null)
            {
                mPet.SetCanBePetted(isAllowed);
            }
        }
    }

    private void ShowShelf(Shelf shelf)
    {
        mShelf = shelf;
        _Row.pVisible = shelf == Shelf.None;
        _Shelf.pVisible = shelf != Shelf.None;
        _Colors.pVisible = shelf == Shelf.Clothes;
        LocaleString text = shelf == Shelf.Food ? _FeedText : shelf == Shelf.Clothes ? _DressText : mPet!.IsSwimming() ? _Care._SwimmingText : _StrokeText;
        _News.pText = string.Format(CultureInfo.CurrentCulture, text.GetLocalizedString(), PetCare.GetPetName(mPet!));
        FillShelf();
        if (shelf != Shelf.None)
        {
            OfferRetry();
        }
    }

    private void FillShelf()
    {
        if (mShelf == Shelf.None || mPet == null)
        {
            return;
        }
        _Shelf.ClearChildren();
        foreach (ItemData item in mShelf == Shelf.Food ? mItems.Find(PetItems.FOOD) : PetClothes.Find(mPet, mItems))
        {
            if (_Shelf.AddWidget(item.ItemName) is CareItemButton thing)
            {
                thing.Show(item, mShelf == Shelf.Clothes && PetClothes.IsWorn(mPet, item));
            }
        }
    }

    private void UseItem(SanctuaryPet pet, CareItemButton thing)
    {
        if (!thing.pIsOwned)
        {
            OfferForSale(thing.pItem);
        }
        else if (mShelf == Shelf.Food)
        {
            _Care.Feed(thing.pItem);
        }
        else
        {
            PetClothes.Change(pet, thing.pItem);
            FillShelf();
        }
    }

    /// <summary>Plays with a toy, or offers it for sale if the player has none.</summary>
    private void PlayWithToy(PetToyType kind, Action<ItemData> play)
    {
        if (mItems.FindToy(kind) is not { } toy)
        {
            OfferRetry();
            return;
        }
        if (PetItems.Count(toy) > 0)
        {
            play(toy);
        }
        else
        {
            OfferForSale(toy);
        }
    }

    private void OfferForSale(ItemData item)
    {
        var question = new LocaleString(_BuyText.GetLocalizedString().Replace("{name}", item.ItemName, StringComparison.Ordinal));
        UiBuyPopup.Show(item, 1, PetItems.STORE, question, (isBought, _) =>
        {
            if (this == null)
            {
                return;
            }
            if (isBought && mShelf == Shelf.Clothes && mPet != null && !PetClothes.IsWorn(mPet, item))
            {
                PetClothes.Change(mPet, item);
            }
            FillShelf();
            if (!isBought)
            {
                StartRoutine(RefillAfterReload());
            }
        });
    }

    /// <summary>Refills the shelf after an inventory reload. An item that was bought without a response must not keep its price there.</summary>
    private IEnumerator RefillAfterReload()
    {
        yield return Wait.Until(static () => !CommonInventoryData.pInstance.pIsReloadPending);
        FillShelf();
    }
}
