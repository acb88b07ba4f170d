using System.Linq;

namespace Veltrix.Avatars;

/// <summary>
/// The colours, textures and models of a figure while the player chooses them. They are read from avatar data, changed, shown on a
/// figure and written back. Resources have their full paths here; avatar data leaves out the first folder.
/// </summary>
public partial class CustomAvatarState
{
    private const int COLOR_COUNT = 4;

    private readonly Dictionary<string, string> mTextures = [];
    private readonly Dictionary<string, string> mGeometries = [];
    private readonly Dictionary<string, string> mTexturesCache = [];
    private readonly Dictionary<string, string> mGeometriesCache = [];
    private bool mHasCache;

    /// <summary>The look that is being edited. It is marked as changed when a new part has loaded.</summary>
    public static CustomAvatarState? mCurrentInstance { get; set; }

    public static AvatarSettings.CustomAvatarSettings pCustomAvatarSettings => AvatarSettings.pInstance._CustomAvatarSettings;

    /// <summary>Colours of skin, hair, eyes and warpaint, at the indices given in the settings.</summary>
    public Color[] mColors { get; } = [Color.White, Color.White, Color.White, Color.White];

    /// <summary>Whether there are changes that the figure doesn't show yet. Cleared by the code that shows them.</summary>
    public bool mIsDirty { get; set; }

    /// <summary>Reads the look from avatar data. Data of an older version is replaced by the default look.</summary>
    public void FromAvatarData(AvatarData inData, bool bVersionCheck)
    {
        mIsDirty = true;
        mTextures.Clear();
        mGeometries.Clear();
        AvatarDataPart[] parts = inData.Part ?? [];
        if (bVersionCheck && Array.Exists(parts, static part => part.IsType(AvatarData.VERSION_PART_TYPE) && part.GetVersion().X < AvatarData.VERSION.X))
        {
            FromDefault(inData.GenderType);
            return;
        }
        CustomPart[] customParts = ListParts();
        foreach (AvatarDataPart part in parts)
        {
            if (Array.Find(customParts, customPart => part.IsType(customPart.Type)) is not { } found)
            {
                continue;
            }
            string[] textures = part.Textures ?? [];
            if (found.IsPair && textures.Length < 2)
            {
                // Some pairs can have a single texture for both sides.
                textures = found.CanShare && textures.Length == 1 ? [textures[0], textures[0]] : [];
            }
            for (int i = 0; i < Math.Min(textures.Length, found.Textures.Length); i++)
            {
                mTextures[found.Textures[i]] = AvatarData.DATA_LOCATION_PREFIX + textures[i];
            }
            if (found.HasColors && part.Offsets is { Length: >= COLOR_COUNT } colors)
            {
                for (int i = 0; i < COLOR_COUNT; i++)
                {
                    mColors[i] = colors[i].ToColor();
                }
            }
        }
        CacheState();
    }

    public void FromDefault(Gender gender) => FromAvatarData(AvatarData.CreateDefault(gender), bVersionCheck: false);

    /// <summary>Writes the look to the parts that a figure's avatar data has.</summary>
    public void ToAvatarData(AvatarData.InstanceInfo? info)
    {
        info?.SetVersion(AvatarData.VERSION);
        foreach (CustomPart customPart in ListParts())
        {
            if (info?.FindPart(customPart.Type) is not { } part)
            {
                continue;
            }
            // Textures that were not read stay as they are.
            if (Array.Exists(customPart.Textures, mTextures.ContainsKey))
            {
                string[] previousTextures = part.Textures ?? [];
                part.Textures = new string[customPart.Textures.Length];
                for (int i = 0; i < part.Textures.Length; i++)
                {
                    part.Textures[i] = mTextures.TryGetValue(customPart.Textures[i], out string? path)
                        ? ToAssetName(path) ?? ""
                        : i < previousTextures.Length ? previousTextures[i] : "";
                }
            }
            for (int i = 0; i < customPart.Geometries.Length; i++)
            {
                string path = GetGeometryData(customPart.Geometries[i]);
                if ((path == AvatarDataPart.REMOVED ? path : ToAssetName(path)) is { } name)
                {
                    part.Geometries = AvatarData.CopyWithName(part.Geometries, name, i);
                }
            }
            if (customPart.HasColors)
            {
                part.Offsets = Array.ConvertAll(mColors, static color => new AvatarDataPartOffset { X = color.R, Y = color.G, Z = color.B });
            }
        }
    }

    /// <summary>Remembers the textures and models, but not the colours, for <see cref="RestoreAll"/>.</summary>
    public void CacheState()
    {
        mHasCache = true;
        Copy(mTextures, mTexturesCache);
        Copy(mGeometries, mGeometriesCache);
    }

    public void RestoreAll()
    {
        if (mHasCache)
        {
            mIsDirty = true;
            Copy(mTexturesCache, mTextures);
            Copy(mGeometriesCache, mGeometries);
        }
    }

    public void SetColor(int index, Color c)
    {
        mColors[index] = c;
        mIsDirty = true;
    }

    /// <summary>Sets all colours without marking the look as changed.</summary>
    public void SetColors(Color skin, Color hair, Color eye, Color warpaint)
    {
        AvatarSettings.CustomAvatarSettings settings = pCustomAvatarSettings;
        mColors[settings.SKINCOLOR_INDEX] = skin;
        mColors[settings.HAIRCOLOR_INDEX] = hair;
        mColors[settings.EYECOLOR_INDEX] = eye;
        mColors[settings.WARPAINTCOLOR_INDEX] = warpaint;
    }

    public void SetTextureData(string part, string type, string rsPath)
    {
        mTextures[part + type] = rsPath;
        mIsDirty = true;
    }

    public void SetGeometryData(string part, string rsPath)
    {
        mGeometries[part] = rsPath;
        mIsDirty = true;
    }

    public string GetData(string part, string type) => mTextures.GetValueOrDefault(part + type, "");

    public string GetGeometryData(string part) => mGeometries.GetValueOrDefault(part, "");

    /// <summary>Applies an item to both parts of a pair.</summary>
    public void SetData(string inSubPartOne, string inSubPartTwo, ItemData inItemData)
    {
        foreach ((string side, string? model) in ((string, string?)[])[(inSubPartOne, inItemData.AssetName), (inSubPartTwo, inItemData.Geometry2)])
        {
            if (!string.IsNullOrEmpty(model))
            {
                SetGeometryData(side, model);
            }
            SetTextureData(side, pCustomAvatarSettings.DETAIL, inItemData.GetTextureName(AvatarData.pTextureSettings.TEXTURE_TYPE_STYLE));
        }
    }

    /// <summary>Applies an item to a part.</summary>
    public virtual void ApplyItem(ItemData inItem, string partName)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        if (partName == types.AVATAR_PART_SKIN)
        {
            SetTextureData(partName, pCustomAvatarSettings.SKIN_COLOR, inItem.GetTextureName(AvatarData.pTextureSettings.TEXTURE_TYPE_SKIN));
        }
        else if (Array.Find(ListParts(), part => part.IsPair && part.Type == partName) is { } pair)
        {
            SetData(pair.Geometries[0], pair.Geometries[1], inItem);
        }
        else
        {
            if (inItem.AssetName.Length > 0 && partName != types.AVATAR_PART_SCAR && partName != types.AVATAR_PART_FACE_DECAL)
            {
                SetGeometryData(partName, inItem.AssetName);
            }
            SetTextures(partName, inItem.GetTextureName);
        }
    }

    /// <summary>Sets the textures of a part by their types. Those of eyes, scars and face decals belong to the head.</summary>
    public void SetTextures(string partName, Func<string, string> getTextureName)
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        AvatarSettings.TextureSettings textures = AvatarData.pTextureSettings;
        AvatarSettings.CustomAvatarSettings settings = pCustomAvatarSettings;
        string head = types.AVATAR_PART_HEAD;
        if (partName == types.AVATAR_PART_SCAR)
        {
            Set(head, settings.DECAL1, textures.TEXTURE_TYPE_STYLE);
        }
        else if (partName == types.AVATAR_PART_FACE_DECAL)
        {
            Set(head, settings.DECAL2, textures.TEXTURE_TYPE_STYLE);
        }
        else if (partName == types.AVATAR_PART_EYES)
        {
            Set(head, settings.DETAILEYES, textures.TEXTURE_TYPE_EYES_OPEN);
            Set(head, settings.EYEMASK, textures.TEXTURE_TYPE_MASK);
        }
        else if (partName != head)
        {
            Set(partName, settings.DETAIL, textures.TEXTURE_TYPE_STYLE);
        }
        if (partName == types.AVATAR_PART_HAIR)
        {
            Set(partName, settings.MASK, textures.TEXTURE_TYPE_MASK);
            Set(partName, settings.HIGHLIGHT, textures.TEXTURE_TYPE_HIGHLIGHT);
        }

        void Set(string part, string property, string texture) => SetTextureData(part, property, getTextureName(texture));
    }

    /// <summary>Whether this look has all the textures of another one.</summary>
    public bool Includes(CustomAvatarState other) => other.mTextures.All(texture => mTextures.GetValueOrDefault(texture.Key) == texture.Value);

    /// <summary>Returns a path in the form that avatar data uses ("bundle/asset"), or null if it names no resource.</summary>
    internal static string? ToAssetName(string path) => path.Split('/') is [_, var bundle, var asset, ..] ? $"{bundle}/{asset}" : null;

    private static void Copy(Dictionary<string, string> source, Dictionary<string, string> target)
    {
        target.Clear();
        foreach ((string key, string path) in source)
        {
            target[key] = path;
        }
    }

    private static CustomPart[] ListParts()
    {
        AvatarSettings.AvatarPartSettings types = AvatarData.pPartSettings;
        AvatarSettings.CustomAvatarSettings settings = pCustomAvatarSettings;
        return
        [
            Pair(types.AVATAR_PART_FEET, types.AVATAR_PART_FOOT_LEFT, types.AVATAR_PART_FOOT_RIGHT),
            Pair(types.AVATAR_PART_HAND, types.AVATAR_PART_HAND_LEFT, types.AVATAR_PART_HAND_RIGHT),
            Single(types.AVATAR_PART_LEGS, settings.DETAIL),
            Single(types.AVATAR_PART_TOP, settings.DETAIL),
            Single(types.AVATAR_PART_HAIR, settings.DETAIL, settings.MASK, settings.HIGHLIGHT),
            Single(types.AVATAR_PART_HEAD, settings.DETAIL, settings.MASK, settings.DETAILEYES, settings.EYEMASK, settings.DECAL1, settings.DECAL2) with
            {
                HasColors = true,
            },
            Single(types.AVATAR_PART_HAT, settings.DETAIL),
            Single(types.AVATAR_PART_FACEMASK, settings.DETAIL) with { Geometries = [] },
            Pair(types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_WRISTBAND_LEFT, types.AVATAR_PART_WRISTBAND_RIGHT) with { CanShare = true },
            Pair(types.AVATAR_PART_SHOULDERPAD, types.AVATAR_PART_SHOULDERPAD_LEFT, types.AVATAR_PART_SHOULDERPAD_RIGHT) with { CanShare = true },
        ];

        static CustomPart Single(string type, params string[] properties) => new(type, Array.ConvertAll(properties, property => type + property), [type]);

        CustomPart Pair(string type, string left, string right) => new(type, [left + settings.DETAIL, right + settings.DETAIL], [left, right]);
    }

    /// <summary>A part that can be changed, and the keys of its textures and models in this class.</summary>
    private sealed record CustomPart(string Type, string[] Textures, string[] Geometries)
    {
        public bool HasColors { get; init; }

        public bool CanShare { get; init; }

        public bool IsPair => Geometries.Length == 2;
    }
}
