namespace Veltrix.Content;

/// <summary>The skill for which an answer counts. Keys for one skill are equal whatever was asked.</summary>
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
