using System.Globalization;
using Veltrix.Inputs;
using Veltrix.Store;

namespace Veltrix.Avatars;

// Flight suits for gliding, and the buttons for them.
public partial class AvatarController
{
    internal const string SOAR_BUTTON = "Soar";
    internal const string REMOVE_SUIT_BUTTON = "Remove";

    private const string FLIGHT_SUIT_STORE = "FlightSuitStoreID";

    /// <summary>A suit is recognised by this part of the texture name of its gloves.</summary>
    private const string FLIGHT_SUIT_TEXTURE = "WingSuit";

    private const string PREREQUISITE = "Prereq";

    private int mFlightSuitStoreID = -1;

    /// <summary>The suits in the shop; empty until they are loaded.</summary>
    private List<ItemData> mFlightSuits = [];

    private ItemData? mDefaultFlightSuit;

    /// <summary>Seconds for which the suit can still be taken off.</summary>
    private float mGlideEndTime;

    /// <summary>The suit that a rider uses to glide.</summary>
    public ItemData? pLastEquippedFlightSuit { get; private set; }

    /// <summary>Whether the button to take off the suit may be shown.</summary>
    public bool pCanGlide { get; set; } = true;

    /// <summary>Loads the suits in the shop, for players who own none.</summary>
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
        Array.Exists(AvatarData.FindPart(AvatarData.pPartSettings.AVATAR_PART_HAND)?.Textures ?? [], static texture =>
            texture?.Contains(FLIGHT_SUIT_TEXTURE, StringComparison.Ordinal) == true);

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

    /// <summary>Whether the figure can glide: it wears a suit, or it is riding and has one.</summary>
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

    /// <summary>Remembers the suit for the next glide. With null, looks up the last one used.</summary>
    public void SetLastEquippedFlightSuit(ItemData? inItem)
    {
        pLastEquippedFlightSuit = inItem ?? GetLastUsedFlightSuit() ?? pLastEquippedFlightSuit;
        if (inItem is not null)
        {
            SetLastUsedFlightSuitInAttribute();
        }
    }

    /// <summary>Returns the suit that was used last if the player owns it, otherwise the default suit of the shop.</summary>
    public ItemData? GetLastUsedFlightSuit()
    {
        // A plain loop, because this runs in every frame of a flight without a suit.
        foreach (AvatarPartAttribute attribute in AvatarData.pInstanceInfo.FindPart(AvatarData.pPartSettings.AVATAR_PART_WING)?.Attributes ?? [])
        {
            if (attribute.Key == _LastEquippedFlightSuitKey)
            {
                return FindOwnSuit(attribute.Value) ?? FindDefaultSuit();
            }
        }
        return FindDefaultSuit();
    }

    /// <summary>Saves the suit in the avatar data, unless it is the default suit.</summary>
    public void SetLastUsedFlightSuitInAttribute()
    {
        if (pLastEquippedFlightSuit is { } suit && FindDefaultSuit()?.ItemID != suit.ItemID)
        {
            var attribute = new AvatarPartAttribute { Key = _LastEquippedFlightSuitKey, Value = FormatItemID(suit) };
            AvatarData.SetAttribute(AvatarData.pInstanceInfo, AvatarData.pPartSettings.AVATAR_PART_WING, attribute);
        }
    }

    /// <summary>Returns the player's first item of the categories, or null.</summary>
    public static ItemData? GetInventoryItem(int[] categoryID) =>
        CommonInventoryData.pIsReady && CommonInventoryData.pInstance.GetItems(categoryID) is [var first, ..] ? first.Item : null;

    /// <summary>Whether the figure is high enough to glide.</summary>
    public bool AboveGlideModeHeight() =>
        !(transform.Position.Y - Utilities.GetGroundHeight(transform.Position, float.PositiveInfinity) <= _GlideModeAutoHeight);

    /// <summary>Shows or hides the button for a glide. Showing it hides the button to take off the suit.</summary>
    public void ShowSoarButton(bool inShow)
    {
        if (!pIsCurrentPlayer)
        {
            return;
        }
        VlxInput.pInstance.EnableInputType(SOAR_BUTTON, InputType.BUTTONS, inShow);
        if (inShow && IsButtonShown(REMOVE_SUIT_BUTTON))
        {
            mGlideEndTime = 0f;
        }
    }

    public void EnableRemoveButton(bool inEnable) => VlxInput.pInstance.EnableInputType(REMOVE_SUIT_BUTTON, InputType.BUTTONS, inEnable);

    /// <summary>Shows the button to take off the suit for some time after a glide.</summary>
    public void ProcessRemoveButton()
    {
        if (mWasPlayerGliding)
        {
            mWasPlayerGliding = false;
            mGlideEndTime = _RemoveButtonTimer;
        }
        if (IsFlyingOrGliding() || VlxInput.GetButtonUp(REMOVE_SUIT_BUTTON))
        {
            mGlideEndTime = 0f;
        }
        bool isOffered = mGlideEndTime > 0f && pCanGlide;
        if (isOffered)
        {
            mGlideEndTime -= Runtime.Current.Time.Delta;
        }
        if (isOffered != IsButtonShown(REMOVE_SUIT_BUTTON))
        {
            EnableRemoveButton(isOffered);
        }
    }

    internal static bool IsButtonShown(string button) => VlxInput.pInstance.GetInputTypeState(button, InputType.BUTTONS);

    private static string FormatItemID(ItemData item) => item.ItemID.ToString(CultureInfo.InvariantCulture);

    private ItemData? FindOwnSuit(string? itemID)
    {
        UserItemData[]? owned = CommonInventoryData.pIsReady ? CommonInventoryData.pInstance.GetItems(_FlightSuitCategoryIDs) : null;
        return Array.Find(owned ?? [], suit => FormatItemID(suit.Item) == itemID)?.Item;
    }

    /// <summary>Returns the shop's first suit for the figure's gender, or null until the shop and the avatar data are loaded.</summary>
    private ItemData? FindDefaultSuit()
    {
        string gender = AvatarData.GetGender() == Gender.Male ? "M" : "F";
        for (int i = 0; i < mFlightSuits.Count && mDefaultFlightSuit is null && AvatarData.pInstanceInfo.mInstance is not null; i++)
        {
            ItemData suit = mFlightSuits[i];
            mDefaultFlightSuit = suit.Attribute is [{ Value: var suitGender }, ..] && suitGender == gender && IsWholeSuit(suit) ? suit : null;
        }
        return mDefaultFlightSuit;
    }

    /// <summary>Whether an item is a whole suit: the shop also sells parts of suits.</summary>
    private static bool IsWholeSuit(ItemData item) =>
        !item.IsSubPart() && Array.Exists(item.Relationship ?? [], static relation => relation.Type != PREREQUISITE);

    /// <summary>Shows the button for a glide where one can begin, and the one to take off the suit after a glide.</summary>
    private void UpdateGlideButtons()
    {
        if (!pIsCurrentPlayer)
        {
            return;
        }
        if (AvAvatar.pLevelState != AvatarLevelState.RACING)
        {
            bool isShown = IsButtonShown(SOAR_BUTTON);
            bool isOffered = (mState == AvatarState.FALLING || mSubState == AvatarSubState.FLYING) && AboveGlideModeHeight() && (isShown || IsAllowedToGlide());
            if (isOffered != isShown)
            {
                ShowSoarButton(isOffered);
            }
        }
        ProcessRemoveButton();
    }
}
