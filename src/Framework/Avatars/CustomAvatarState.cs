using System.Linq;

namespace Veltrix.Avatars;

/// <summary>
/// The colours, textures and models of a figure while they are chosen. It is read from a record, changed, shown on a figure and
/// written back. Resources are named by their full paths, where records leave out the place of the data.
/// </summary>
public partial class CustomAvatarState
{
    private const int COLORS = 4;

    private readonly Dictionary<string, string> mTextures = [];
    private readonly Dictionary<string, string> mGeometries = [];
    private readonly Dictionary<string, string> mTexturesCache = [];
    private readonly Dictionary<string, string> mGeometriesCache = [];
    private bool mHasCache;

    /// <summary>The one whose figure is shown in a store; it is told when a part has come.</summary>
    public static CustomAvatarState? mCurrentInstance { get; set; }

    public static AvatarSettings.CustomAvatarSettings pCustomAvatarSettings => AvatarSettings.pInstance._CustomAvatarSettings;

    /// <summary>Skin, hair, eyes and paint, by their numbers in the settings.</summary>
    public Color[] mColors { get; } = [Color.White, Color.White, Color.White, Color.White];

    /// <summary>Something has changed that the figure doesn't show yet. Whoever shows it clears this.</summary>
    public bool mIsDirty { get; set; }

    /// <summary>Takes over what a record has; one of an older kind counts as that of a beginner.</summary>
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
        CustomPart[] customs = ListParts();
        foreach (AvatarDataPart part in parts)
        {
            if (Array.Find(customs, custom => part.IsType(custom.Type)) is not { } found)
            {
                continue;
            }
            string[] textures = part.Textures ?? [];
            if (found.IsPair && textures.Length < 2)
            {
                // One texture serves both sides of what can have only one.
                textures = found.CanShare && textures.Length == 1 ? [textures[0], textures[0]] : [];
            }
            for (int i = 0; i < Math.Min(textures.Length, found.Textures.Length); i++)
            {
                mTextures[found.Textures[i]] = AvatarData.DATA_LOCATION_PREFIX + textures[i];
            }
            if (found.HasColors && part.Offsets is { Length: >= COLORS } colors)
            {
                for (int i = 0; i < COLORS; i++)
                {
                    mColors[i] = colors[i].ToColor();
                }
            }
        }
        CacheState();
    }

    public void FromDefault(Gender gender) => FromAvatarData(AvatarData.CreateDefault(gender), bVersionCheck: false);

    /// <summary>Writes everything into the parts that a figure's record has.</summary>
    public void ToAvatarData(AvatarData.InstanceInfo? info)
    {
        info?.SetVersion(AvatarData.VERSION);
        foreach (CustomPart custom in ListParts())
        {
            if (info?.FindPart(custom.Type) is not { } part)
            {
                continue;
            }
            // What was not read stays as it is.
            if (Array.Exists(custom.Textures, mTextures.ContainsKey))
            {
                string[] before = part.Textures ?? [];
                part.Textures = new string[custom.Textures.Length];
                for (int i = 0; i < part.Textures.Length; i++)
                {
                    part.Textures[i] = mTextures.TryGetValue(custom.Textures[i], out string? path) ? NameOf(path) ?? "" : i < before.Length ? before[i] : "";
                }
            }
            for (int i = 0; i < custom.Geometries.Length; i++)
            {
                string path = GetGeometryData(custom.Geometries[i]);
                if ((path == AvatarDataPart.REMOVED ? path : NameOf(path)) is { } name)
                {
                    part.Geometries = AvatarData.With(part.Geometries, name, i);
                }
            }
            if (custom.HasColors)
            {
                part.Offsets = Array.ConvertAll(mColors, static color => new AvatarDataPartOffset { X = color.R, Y = color.G, Z = color.B });
            }
        }
    }

    /// <summary>Notes all but the colours, so that it can come back.</summary>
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

    /// <summary>Sets all colours; the figure is not told.</summary>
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

    /// <summary>Puts an item on both sides of the body.</summary>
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

    /// <summary>Puts an item on a part.</summary>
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

    /// <summary>Takes over what there is for a part, by the types of textures. Eyes and what is painted on the skin lie on the head.</summary>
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

    /// <summary>Whether another look has only textures that this one has, too.</summary>
    public bool Includes(CustomAvatarState other) => other.mTextures.All(texture => mTextures.GetValueOrDefault(texture.Key) == texture.Value);

    /// <summary>A path as records have it; none for what names no resource.</summary>
    internal static string? NameOf(string path) => path.Split('/') is [_, var bundle, var asset, ..] ? $"{bundle}/{asset}" : null;

    private static void Copy(Dictionary<string, string> from, Dictionary<string, string> to)
    {
        to.Clear();
        foreach ((string key, string path) in from)
        {
            to[key] = path;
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
            Single(types.AVATAR_PART_HEAD, settings.DETAIL, settings.MASK, settings.DETAILEYES, settings.EYEMASK, settings.DECAL1, settings.DECAL2) with { HasColors = true },
            Single(types.AVATAR_PART_HAT, settings.DETAIL),
            Single(types.AVATAR_PART_FACEMASK, settings.DETAIL) with { Geometries = [] },
            Pair(types.AVATAR_PART_WRISTBAND, types.AVATAR_PART_WRISTBAND_LEFT, types.AVATAR_PART_WRISTBAND_RIGHT) with { CanShare = true },
            Pair(types.AVATAR_PART_SHOULDERPAD, types.AVATAR_PART_SHOULDERPAD_LEFT, types.AVATAR_PART_SHOULDERPAD_RIGHT) with { CanShare = true },
        ];

        static CustomPart Single(string type, params string[] properties) => new(type, Array.ConvertAll(properties, property => type + property), [type]);

        CustomPart Pair(string type, string left, string right) => new(type, [left + settings.DETAIL, right + settings.DETAIL], [left, right]);
    }

    /// <summary>A part that can be changed, with the names under which its textures and models are kept here.</summary>
    private sealed record CustomPart(string Type, string[] Textures, string[] Geometries)
    {
        public bool HasColors { get; init; }

        public bool CanShare { get; init; }

        public bool IsPair => Geometries.Length == 2;
    }
}
