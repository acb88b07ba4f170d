using System.Globalization;
using Brindlemoor.Items;
using Veltrix.Inputs;
using Veltrix.Pet;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The bar with what the player can do with the pet. A tap on the pet opens it; while it is open the pet can be stroked.</summary>
public class CareBar : UI
{
    public PetCare _Care;
    public CareView _View;
    public UIWidget _News;

    // The row of things to do.
    public UIWidget _Row;
    public UIButton _Brush;
    public UIButton _Feed;
    public UIButton _Rope;
    public UIButton _Ball;
    public UIButton _Stick;
    public UIButton _Fire;
    public UIButton _Dress;
    public UIButton _Bed;

    /// <summary>Takes the row's place while something is chosen.</summary>
    public UIMenu _Shelf;
    public UIButton _Colors;

    public LocaleString _StrokeText = new("Stroke {0} with your finger.");
    public LocaleString _FeedText = new("What would {0} like?");
    public LocaleString _DressText = new("How should {0} look?");
    public LocaleString _BuyText = new("{name} for {0} coins?");

    private readonly PetBasket mBasket = new();
    private SanctuaryPet? mPet;

    /// <summary>A tap has opened or closed the bar. What else hears the tap, such as a figure that would walk there, comes first.</summary>
    private bool? mWillBeOpen;

    private Shelf mShelf;
    private bool mIsOpen;
    private bool mHoldsFigure;
    private bool mCanBeStroked;

    private enum Shelf
    {
        None,
        Food,
        Clothes,
    }

    /// <summary>The message that the pet was tapped.</summary>
    public void OnActivate() => mWillBeOpen = true;

    private void Open()
    {
        if (mPet == null || mIsOpen || IsFigureAway() || mPet.pIsMounted || mPet.pData is { pIsSleeping: true } || WantsToWalk())
        {
            return;
        }
        mIsOpen = pVisible = true;
        ShowShelf(Shelf.None);
        mBasket.Load(() =>
        {
            if (this != null && mIsOpen)
            {
                FillShelf();
            }
        });
    }

    private void Close()
    {
        if (!mIsOpen)
        {
            return;
        }
        HoldFigure(false);
        mIsOpen = pVisible = false;
        _Care.EndGames();
        _View.LookAt(null);
        LetStroke(false);
    }

    protected override void OnInitialize()
    {
        base.OnInitialize();
        _Care.pSay = text =>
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
        // Nothing hides the meadow while a ball flies, nor a question about the pet.
        pVisible = !_Care.pIsFetching && AvAvatar.pState != AvatarState.PAUSED;
        _View.LookAt(_Care.pIsFetching ? null : pet);
        HoldFigure(!_Care.pIsFetching);
        LetStroke(!pet.IsSwimming());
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
        if (widget is CareThing thing)
        {
            Take(mPet, thing);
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
            Play(PetToyType.BRUSH, _Care.Brush);
        }
        else if (widget == _Rope)
        {
            Play(PetToyType.TOW, _Care.PullRope);
        }
        else if (widget == _Ball)
        {
            Play(PetToyType.BALL, _Care.ThrowBall);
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

    /// <summary>Whether the figure can't wait: it flies, slides, or is away for a story. That may also begin while the pet is after a ball.</summary>
    private bool IsFigureAway() => AvAvatar.pObject == null || !AvAvatar.pObject.IsActive || AvAvatar.IsFlying() || (!mHoldsFigure && !AvAvatar.pInputEnabled);

    /// <summary>
    /// A finger that strokes the pet doesn't send the figure anywhere, and whoever was sent somewhere stays. What ends meanwhile,
    /// such as a lesson, gives the player the figure back: it is held again.
    /// </summary>
    private void HoldFigure(bool isHeld)
    {
        if (isHeld && AvAvatar.pInputEnabled)
        {
            AvAvatar.pInputEnabled = false;
            if (AvAvatar.pObject != null && AvAvatar.pObject.TryGet(out AvatarController? figure))
            {
                figure.EndWalk();
            }
        }
        else if (!isHeld && mHoldsFigure)
        {
            AvAvatar.pInputEnabled = true;
        }
        mHoldsFigure = isHeld;
    }

    private void LetStroke(bool isAllowed)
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
        _News.pText = string.Format(CultureInfo.CurrentCulture, text.GetLocalizedString(), PetCare.NameOf(mPet!));
        FillShelf();
    }

    private void FillShelf()
    {
        if (mShelf == Shelf.None || mPet == null)
        {
            return;
        }
        _Shelf.ClearChildren();
        foreach (ItemData item in mShelf == Shelf.Food ? mBasket.Find(PetBasket.FOOD) : PetClothes.Find(mPet, mBasket))
        {
            if (_Shelf.AddWidget(item.ItemName) is CareThing thing)
            {
                thing.Show(item, mShelf == Shelf.Clothes && PetClothes.IsWorn(mPet, item));
            }
        }
    }

    private void Take(SanctuaryPet pet, CareThing thing)
    {
        if (!thing.pIsOwned)
        {
            Sell(thing.pItem);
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

    /// <summary>Plays with a toy, or offers one to a player who has none.</summary>
    private void Play(PetToyType kind, Action<ItemData> play)
    {
        if (mBasket.FindToy(kind) is not { } toy)
        {
            return;
        }
        if (PetBasket.Count(toy) > 0)
        {
            play(toy);
        }
        else
        {
            Sell(toy);
        }
    }

    private void Sell(ItemData item)
    {
        var question = new LocaleString(_BuyText.GetLocalizedString().Replace("{name}", item.ItemName, StringComparison.Ordinal));
        UiBuyPopup.Show(item, 1, PetBasket.STORE, question, (isBought, _) =>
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
        });
    }
}
