using System.Globalization;
using Veltrix.Inputs;
using Veltrix.Store;

namespace Veltrix.Avatars;

// The suits in which a figure glides, and the buttons for them.
public partial class AvatarController
{
    internal const string SOAR = "Soar";
    internal const string REMOVE = "Remove";

    private const string FLIGHT_SUIT_STORE = "FlightSuitStoreID";

    /// <summary>A suit is known by the picture on its gloves.</summary>
    private const string FLIGHT_SUIT_TEXTURE = "WingSuit";

    private const string PREREQUISITE = "Prereq";

    private int mFlightSuitStoreID = -1;

    /// <summary>What the shop has, once it is known.</summary>
    private List<ItemData> mFlightSuits = [];

    private ItemData? mDefaultFlightSuit;

    /// <summary>For how long the suit can still be taken off.</summary>
    private float mGlideEndTime;

    /// <summary>The suit in which a rider glides.</summary>
    public ItemData? pLastEquippedFlightSuit { get; private set; }

    /// <summary>Whether a suit may be offered to be taken off.</summary>
    public bool pCanGlide { get; set; } = true;

    /// <summary>Has the shop's suits fetched, for whoever has none.</summary>
    public void GetFlightSuitItems()
    {
        if (mFlightSuitStoreID < 0)
        {
            mFlightSuitStoreID = StringUtil.Parse(GameConfig.GetKeyData(FLIGHT_SUIT_STORE), 0);
        }
        if (mFlightSuitStoreID > 0)
        {
            ItemStoreDataLoader.Load(mFlightSuitStoreID, OnStoreLoaded, ItemStoreDataLoader.ANY_AGE);
        }
    }

    public void OnStoreLoaded(StoreData? sd)
    {
        if (sd?._ID == mFlightSuitStoreID)
        {
            mFlightSuits = sd.FindCategoryData(_FlightSuitCategoryIDs)?._Items ?? [];
        }
    }

    public bool IsFlightSuitEquipped() =>
        Array.Exists(AvatarData.FindPart(AvatarData.pPartSettings.AVATAR_PART_HAND)?.Textures ?? [], static texture => texture?.Contains(FLIGHT_SUIT_TEXTURE, StringComparison.Ordinal) == true);

    /// <summary>Shows or hides the wings of the suit that the figure wears.</summary>
    public void SetWingsShown(bool wingsEnabled)
    {
        string wing = AvatarData.pPartSettings.AVATAR_PART_WING;
        if (!IsFlightSuitEquipped())
        {
            return;
        }
        if (!wingsEnabled)
        {
            AvatarData.RemoveCurrentPart(AvatarData.pInstanceInfo, wing);
        }
        else if (AvatarData.GetPartObject(transform, wing, 0) == null)
        {
            AvatarData.RestoreCurrentPart(AvatarData.pInstanceInfo, wing);
        }
    }

    /// <summary>Whoever wears a suit may glide, and a rider who has one.</summary>
    public bool IsAllowedToGlide()
    {
        if (IsFlightSuitEquipped())
        {
            return true;
        }
        if (pPlayerMounted && pLastEquippedFlightSuit is null)
        {
            SetLastEquippedFlightSuit(null);
        }
        return pPlayerMounted && pLastEquippedFlightSuit is not null;
    }

    /// <summary>Remembers the suit for the next glide; without one, looks up the last.</summary>
    public void SetLastEquippedFlightSuit(ItemData? inItem)
    {
        pLastEquippedFlightSuit = inItem ?? GetLastUsedFlightSuit() ?? pLastEquippedFlightSuit;
        if (inItem is not null)
        {
            SetLastUsedFlightSuitInAttribute();
        }
    }

    /// <summary>The player's suit that the record names, else the one that the shop has for everybody.</summary>
    public ItemData? GetLastUsedFlightSuit()
    {
        // A rider without a suit is asked about in every frame of a flight.
        foreach (AvatarPartAttribute attribute in AvatarData.pInstanceInfo.FindPart(AvatarData.pPartSettings.AVATAR_PART_WING)?.Attributes ?? [])
        {
            if (attribute.Key == _LastEquippedFlightSuitKey)
            {
                return FindOwnSuit(attribute.Value) ?? FindDefaultSuit();
            }
        }
        return FindDefaultSuit();
    }

    /// <summary>Notes the suit in the record, unless everybody has it.</summary>
    public void SetLastUsedFlightSuitInAttribute()
    {
        if (pLastEquippedFlightSuit is { } suit && FindDefaultSuit()?.ItemID != suit.ItemID)
        {
            var note = new AvatarPartAttribute { Key = _LastEquippedFlightSuitKey, Value = NumberOf(suit) };
            AvatarData.SetAttribute(AvatarData.pInstanceInfo, AvatarData.pPartSettings.AVATAR_PART_WING, note);
        }
    }

    /// <summary>The first of the player's things of some categories.</summary>
    public static ItemData? GetInventoryItem(int[] categoryID) =>
        CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetItems(categoryID) is [var first, ..] ? first.Item : null;

    /// <summary>Whether the figure is high enough for a glide.</summary>
    public bool AboveGlideModeHeight() => !(transform.Position.Y - Utilities.GetGroundHeight(transform.Position, float.PositiveInfinity) <= _GlideModeAutoHeight);

    /// <summary>Offers a glide, in place of taking the suit off.</summary>
    public void ShowSoarButton(bool inShow)
    {
        if (!pIsPlayers)
        {
            return;
        }
        VlxInput.pInstance.EnableInputType(SOAR, InputType.BUTTONS, inShow);
        if (inShow && IsShown(REMOVE))
        {
            mGlideEndTime = 0f;
        }
    }

    public void EnableRemoveButton(bool inEnable) => VlxInput.pInstance.EnableInputType(REMOVE, InputType.BUTTONS, inEnable);

    /// <summary>For a while after a glide the suit can be taken off.</summary>
    public void ProcessRemoveButton()
    {
        if (mWasPlayerGliding)
        {
            mWasPlayerGliding = false;
            mGlideEndTime = _RemoveButtonTimer;
        }
        if (IsFlyingOrGliding() || VlxInput.GetButtonUp(REMOVE))
        {
            mGlideEndTime = 0f;
        }
        bool isOffered = mGlideEndTime > 0f && pCanGlide;
        if (isOffered)
        {
            mGlideEndTime -= Runtime.Current.Time.Delta;
        }
        if (isOffered != IsShown(REMOVE))
        {
            EnableRemoveButton(isOffered);
        }
    }

    internal static bool IsShown(string button) => VlxInput.pInstance.GetInputTypeState(button, InputType.BUTTONS);

    private static string NumberOf(ItemData item) => item.ItemID.ToString(CultureInfo.InvariantCulture);

    private ItemData? FindOwnSuit(string? number)
    {
        UserItemData[]? owned = CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.GetItems(_FlightSuitCategoryIDs) : null;
        return Array.Find(owned ?? [], suit => NumberOf(suit.Item) == number)?.Item;
    }

    /// <summary>The shop's first suit for figures like this one; there is none before the figure's record is there.</summary>
    private ItemData? FindDefaultSuit()
    {
        string gender = AvatarData.GetGender() == Gender.Male ? "M" : "F";
        for (int i = 0; i < mFlightSuits.Count && mDefaultFlightSuit is null && AvatarData.pInstanceInfo.mInstance is not null; i++)
        {
            ItemData suit = mFlightSuits[i];
            mDefaultFlightSuit = suit.Attribute is [{ Value: var wearer }, ..] && wearer == gender && IsWholeSuit(suit) ? suit : null;
        }
        return mDefaultFlightSuit;
    }

    /// <summary>Parts of a suit are sold beside it.</summary>
    private static bool IsWholeSuit(ItemData item) =>
        !item.IsSubPart() && Array.Exists(item.Relationship ?? [], static relation => relation.Type != PREREQUISITE);

    /// <summary>Shows the buttons for a glide where one can begin or has ended.</summary>
    private void OfferGlide()
    {
        if (!pIsPlayers)
        {
            return;
        }
        if (AvAvatar.pLevelState != AvatarLevelState.RACING)
        {
            bool isShown = IsShown(SOAR);
            bool isOffered = (mState == AvatarState.FALLING || mSubState == AvatarSubState.FLYING) && AboveGlideModeHeight() && (isShown || IsAllowedToGlide());
            if (isOffered != isShown)
            {
                ShowSoarButton(isOffered);
            }
        }
        ProcessRemoveButton();
    }
}
