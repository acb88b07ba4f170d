/*
 * Builds the complete set of parts that a figure wears when it has no usable data of its own.
 * MakeDefault looks up the settings for the gender already stored in the data, then replaces the
 * part list with one entry per part type, using small helpers for paired parts, the mouth and the
 * head. CreateDefault calls it for new data, and the loading code calls it when a player has at
 * most one part or data of another major version. It only fills in names and colours; loading the
 * assets and dressing the figure come afterwards.
 */
namespace Veltrix.Avatars;

public partial class AvatarData
{
    /// <summary>Sets the parts to the default ones of the gender.</summary>
    public static void MakeDefault(AvatarData outData)
    {
        // The gender is read from outData, so it must be set before the call, as CreateDefault
        // does.
        AvatarSettings.DefaultSettings settings = AvatarDefault.GetDefaultParts(outData.GenderType).pSettings;
        AvatarSettings.AvatarPartSettings types = pPartSettings;
        AvatarSettings.GeneralSettings slots = pGeneralSettings;
        // The old list is dropped, not merged, so customised parts are lost. The version part
        // comes first because CheckVersion searches the list for it; without it the data would be
        // reset on the next load.
        outData.Part =
        [
            .. new AvatarData(VERSION).Part!,
            Part(types.AVATAR_PART_LEGS, [settings.DEFAULT_LEGS_GEOM_RES], settings.DEFAULT_LEGS_TEX_RES),
            Part(
                types.AVATAR_PART_FEET,
                Pair(settings.DEFAULT_FOOTL_GEOM_RES, settings.DEFAULT_FOOTR_GEOM_RES),
                settings.DEFAULT_FOOTL_TEX_RES,
                settings.DEFAULT_FOOTR_TEX_RES),
            Part(
                types.AVATAR_PART_WRISTBAND,
                Pair(settings.DEFAULT_WRISTBANDL_GEOM_RES, settings.DEFAULT_WRISTBANDR_GEOM_RES),
                settings.DEFAULT_WRISTBAND_TEX_RES),
            Part(
                types.AVATAR_PART_HAND,
                Pair(settings.DEFAULT_HANDL_GEOM_RES, settings.DEFAULT_HANDR_GEOM_RES),
                settings.DEFAULT_HANDL_TEX_RES,
                settings.DEFAULT_HANDR_TEX_RES),
            Part(types.AVATAR_PART_TOP, [settings.DEFAULT_TOP_GEOM_RES], settings.DEFAULT_TOP_TEX_RES),
            MakeHead(types.AVATAR_PART_HEAD, settings),
            Part(
                types.AVATAR_PART_HAIR,
                [settings.DEFAULT_HAIR_GEOM_RES],
                settings.DEFAULT_HAIR_TEX_RES,
                settings.DEFAULT_HAIR_TEX_MASK_RES,
                settings.DEFAULT_HAIR_TEX_HIGH_RES),
            Part(types.AVATAR_PART_HAT, [AvatarDataPart.REMOVED], INVALID_DATA),
            Part(types.AVATAR_PART_SHOULDERPAD, [AvatarDataPart.REMOVED, AvatarDataPart.REMOVED], INVALID_DATA),
            Part(types.AVATAR_PART_FACEMASK, [AvatarDataPart.REMOVED], INVALID_DATA),
            Part(types.AVATAR_PART_WING, [AvatarDataPart.REMOVED], INVALID_DATA),
            Part(types.AVATAR_PART_EYES, [INVALID_DATA], INVALID_DATA),
            Part(
                types.AVATAR_PART_MOUTH,
                [INVALID_DATA],
                Slots(slots.OPEN_INDEX, settings.DEFAULT_MOUTH_OPEN_TEX_RES, slots.CLOSED_INDEX, settings.DEFAULT_MOUTH_CLOSE_TEX_RES)),
            Part(types.AVATAR_PART_SKIN, [INVALID_DATA], settings.DEFAULT_SKIN_TEX_RES),
            Part(types.AVATAR_PART_HAND_PROP_RIGHT, [settings.DEFAULT_HAND_PROP_RIGHT_RES], INVALID_DATA),
            Part(types.AVATAR_PART_BACK, [settings.DEFAULT_BACK_RES], INVALID_DATA),
        ];

        string[] Pair(string left, string right) => Slots(slots.PART_LEFT_INDEX, left, slots.PART_RIGHT_INDEX, right);

        // A single string array passed as textures is used as the list itself, which is how the
        // mouth hands over its result from Slots.
        static AvatarDataPart Part(string type, string[] geometries, params string[] textures) =>
            new() { PartType = type, Geometries = geometries, Textures = textures };
    }

    /// <summary>
    /// Colours are stored as offsets, with red, green and blue in X, Y and Z. GetColor reads them
    /// by position, so the order must stay: index 0 is skin, 1 hair, 2 eyes and 3 warpaint.
    /// </summary>
    private static AvatarDataPart MakeHead(string type, AvatarSettings.DefaultSettings settings) => new()
    {
        PartType = type,
        Geometries = [settings.DEFAULT_HEAD_GEOM_RES],
        Textures =
        [
            settings.DEFAULT_HEAD_TEX_RES, settings.DEFAULT_HEAD_TEX_MASK_RES, settings.DEFAULT_EYE_TEX_RES, settings.DEFAULT_EYE_TEX_MASK_RES,
            settings.DEFAULT_HEAD_TEX_DECAL1, settings.DEFAULT_HEAD_TEX_DECAL2,
        ],
        Offsets = Array.ConvertAll(
            [settings.DEFAULT_SKIN_COLOR, settings.DEFAULT_HAIR_COLOR, settings.DEFAULT_EYE_COLOR, settings.DEFAULT_WARPAINT_COLOR],
            static color => new AvatarDataPartOffset { X = color.R, Y = color.G, Z = color.B }),
    };

    /// <summary>Returns an array with two names at the given indices, which are 0 and 1 in any order.</summary>
    private static string[] Slots(int firstIndex, string first, int secondIndex, string second)
    {
        // Indices 1 and 0 give [second, first]. Equal indices would leave one entry null, and an
        // index above 1 throws.
        var slots = new string[2];
        (slots[firstIndex], slots[secondIndex]) = (first, second);
        return slots;
    }
}
