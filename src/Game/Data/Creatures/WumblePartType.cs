/*
 * Fixes the order in which a creature's layers are stacked: pPartTypes lists the names from back
 * to front, and GetPartTypeIndex turns a name into its position there, 0 to 45. The match is exact
 * and case-sensitive, so "Shoes" gives 17 but "shoes" gives 0. A new layer needs both a constant
 * and an entry in pPartTypes, and inserting one shifts the index of each layer after it.
 */
namespace Brindlemoor.Creatures;

/// <summary>Names of the layers from which a creature is drawn, in the order of <see cref="pPartTypes"/>.</summary>
public static class WumblePartType
{
    /// <summary>
    /// Index 0, which GetPartTypeIndex also returns for unknown names, so the index alone can't
    /// tell the two apart.
    /// </summary>
    public const string BACKGROUND = "Background";
    public const string ITEM_BACKGROUND = "ItemBackground";
    /// <summary>
    /// Index 2, behind the body; ITEM_RIGHT_HAND_FRONT is at 40, so one held item can have parts on
    /// both sides of the creature.
    /// </summary>
    public const string ITEM_RIGHT_HAND_BACK = "ItemRightHandBack";
    public const string BIO_EFFECTS = "BioEffects";
    public const string BIO_HIND = "BioHind";
    public const string MARKINGS_HIND = "MarkingsHind";
    public const string COVER_HIND = "CoverHind";
    public const string TRANSIENT_BIO_HIND = "TransientBioHind";
    public const string BIO_DRIPPINGS_HIND = "BioDrippingsHind";
    public const string BACKPACK = "Backpack";
    public const string TRANSIENT_BIO_WINGS = "TransientBioWings";
    public const string WINGS = "Wings";
    /// <summary>
    /// Index 12, behind body and head, while HAT_FRONT at 38 lies over both.
    /// </summary>
    public const string HAT_BACK = "HatBack";
    public const string TRANSIENT_BIO_HAIR_BACK = "TransientBioHairBack";
    public const string BIO_BODY = "BioBody";
    public const string MARKINGS_BODY = "MarkingsBody";
    /// <summary>
    /// Comes directly before SHOES, so shoes cover it; the lower and upper body layers precede
    /// PANTS and SHIRT_DRESS in the same way.
    /// </summary>
    public const string TRANSIENT_BIO_FEET = "TransientBioFeet";
    public const string SHOES = "Shoes";
    public const string TRANSIENT_BIO_BODY_LOWER = "TransientBioBodyLower";
    public const string PANTS = "Pants";
    public const string TRANSIENT_BIO_BODY_UPPER = "TransientBioBodyUpper";
    public const string SHIRT_DRESS = "ShirtDress";
    public const string BELT = "Belt";
    public const string NECKLACE = "Necklace";
    public const string COVERHAND = "CoverHand";
    public const string JACKET = "Jacket";
    public const string COLLAR = "Collar";
    public const string BIO_DRIPPINGS_BODY = "BioDrippingsBody";
    public const string BIO_RUFF = "BioRuff";
    public const string BIO_HEAD = "BioHead";
    public const string MARKINGS_HEAD = "MarkingsHead";
    public const string BIO_EYES = "BioEyes";
    public const string BIO_MOUTH = "BioMouth";
    /// <summary>
    /// Despite its name it lies in front of BIO_HEAD (33 against 29); only the front hair and later
    /// layers cover it.
    /// </summary>
    public const string EARRING_BACK = "EarringBack";
    public const string TRANSIENT_BIO_HAIR_FRONT = "TransientBioHairFront";
    public const string GLASSES = "Glasses";
    public const string TRANSIENT_BIO_HEAD = "TransientBioHead";
    public const string BIO_DRIPPINGS_HEAD = "BioDrippingsHead";
    public const string HAT_FRONT = "HatFront";
    public const string EARRING_FRONT = "EarringFront";
    public const string ITEM_RIGHT_HAND_FRONT = "ItemRightHandFront";
    public const string ITEM_LEFT_HAND = "ItemLeftHand";
    public const string STATIC = "Static";
    public const string ITEM_FOREGROUND_HIGHER = "ItemForegroundHigher";
    public const string ITEM_FOREGROUND_LOWER = "ItemForegroundLower";
    /// <summary>
    /// Index 45, the last one, so it covers all other layers.
    /// </summary>
    public const string TOP_FOREGROUND = "TopForeground";

    /// <summary>All layers from back to front.</summary>
    public static List<string> pPartTypes { get; } =
    [
        BACKGROUND, ITEM_BACKGROUND, ITEM_RIGHT_HAND_BACK, BIO_EFFECTS, BIO_HIND, MARKINGS_HIND, COVER_HIND, TRANSIENT_BIO_HIND,
        BIO_DRIPPINGS_HIND, BACKPACK, TRANSIENT_BIO_WINGS, WINGS, HAT_BACK, TRANSIENT_BIO_HAIR_BACK, BIO_BODY, MARKINGS_BODY,
        TRANSIENT_BIO_FEET, SHOES, TRANSIENT_BIO_BODY_LOWER, PANTS, TRANSIENT_BIO_BODY_UPPER, SHIRT_DRESS, BELT, NECKLACE, COVERHAND,
        JACKET, COLLAR, BIO_DRIPPINGS_BODY, BIO_RUFF, BIO_HEAD, MARKINGS_HEAD, BIO_EYES, BIO_MOUTH, EARRING_BACK, TRANSIENT_BIO_HAIR_FRONT,
        GLASSES, TRANSIENT_BIO_HEAD, BIO_DRIPPINGS_HEAD, HAT_FRONT, EARRING_FRONT, ITEM_RIGHT_HAND_FRONT, ITEM_LEFT_HAND, STATIC,
        ITEM_FOREGROUND_HIGHER, ITEM_FOREGROUND_LOWER, TOP_FOREGROUND,
    ];

    /// <summary>Returns the index of a layer; 0 also for unknown ones.</summary>
    public static int GetPartTypeIndex(string partTypeName) => Math.Max(0, pPartTypes.IndexOf(partTypeName));
}
