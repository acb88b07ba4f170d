namespace Veltrix.Content;

/// <summary>The skill that an answer counts for. Keys of the same skill are equal, even if the questions differ.</summary>
public sealed class ContentRK(uint inCI, string? inSA, uint inSL, uint inL)
{
    public uint pContentItemID = inCI;
    public string? pSkillAddress = inSA;
    public uint pSubLevelID = inSL;
    public uint pLevel = inL;

    public override bool Equals(object? obj) =>
        obj is ContentRK other && other.pSkillAddress == pSkillAddress && other.pSubLevelID == pSubLevelID && other.pLevel == pLevel;

    public override int GetHashCode() => HashCode.Combine(pSkillAddress, pSubLevelID, pLevel);
}
