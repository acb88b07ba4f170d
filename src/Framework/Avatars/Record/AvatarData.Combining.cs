using System.Linq;

namespace Veltrix.Avatars;

public partial class AvatarData
{
    /// <summary>Creates the default figure of a gender; a female one if the gender is unknown.</summary>
    public static AvatarData CreateDefault(Gender inGender)
    {
        var data = new AvatarData { GenderType = inGender == Gender.Unknown ? AvatarDefault.DEFAULT_GENDER : inGender };
        MakeDefault(data);
        return data;
    }

    /// <summary>Adds the parts whose types are missing. The part objects are shared, not copied.</summary>
    public static void Merge(AvatarData ioPrimary, AvatarData inAddFrom) => ioPrimary.Part = ioPrimary.Part is { } parts
        ? [.. parts, .. (inAddFrom.Part ?? []).Where(added => !Array.Exists(parts, part => part.IsType(added.PartType)))]
        : inAddFrom.Part;

    /// <summary>
    /// Returns the version and the parts of the given types, in the order of these types; or, if <paramref name="inIncludeFilter"/>
    /// is false, all other parts.
    /// </summary>
    public static AvatarData CreateFilteredData(AvatarData? inData, string[]? inFilter, bool inIncludeFilter)
    {
        AvatarDataPart[] parts = inFilter is null ? [] : inData?.Part ?? [];
        string[] types = inFilter ?? [];
        return new AvatarData
        {
            Part = inIncludeFilter
                ? [.. types.Prepend(VERSION_PART_TYPE).SelectMany(type => parts.Where(part => part.IsType(type)))]
                : Array.FindAll(parts, part => !Array.Exists(types, part.IsType)),
        };
    }

    /// <summary>Adds the assets that a figure needs to a download list, without duplicates.</summary>
    public static void AddBundles(AvatarData adata, List<string> assetsToDownload) =>
        Array.ForEach(adata.Part ?? [], part => part.AddBundles(assetsToDownload));
}
