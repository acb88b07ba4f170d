using System.Linq;

namespace Veltrix.Avatars;

public partial class AvatarData
{
    /// <summary>The figure with which everybody of a gender begins; who has told none begins as a girl.</summary>
    public static AvatarData CreateDefault(Gender inGender)
    {
        var data = new AvatarData { GenderType = inGender == Gender.Unknown ? AvatarDefault.DEFAULT_GENDER : inGender };
        MakeDefault(data);
        return data;
    }

    /// <summary>Adds the parts whose types a record lacks, as the same objects.</summary>
    public static void Merge(AvatarData ioPrimary, AvatarData inAddFrom) => ioPrimary.Part = ioPrimary.Part is { } parts
        ? [.. parts, .. (inAddFrom.Part ?? []).Where(added => !Array.Exists(parts, part => part.IsType(added.PartType)))]
        : inAddFrom.Part;

    /// <summary>The parts of some types, in the order in which these are named, after the version; or the parts of all other types.</summary>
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

    /// <summary>Adds what has to be downloaded for a figure to a list that lacks it.</summary>
    public static void AddBundles(AvatarData adata, List<string> assetsToDownload) => Array.ForEach(adata.Part ?? [], part => part.AddBundles(assetsToDownload));
}
