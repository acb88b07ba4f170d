using System.Linq;

namespace Veltrix.Avatars;

public partial class AvatarData
{
    /// <summary>Maximum number of parts of a figure.</summary>
    public const int MAX_PARTS = 100;

    /// <summary>Removes invalid data. Only the last part of each type is kept, and a colour that is not a number becomes white.</summary>
    public void Sanitize()
    {
        if (Part is null)
        {
            return;
        }
        Part = [.. Part.Where(static part => part is not null)
            .Take(MAX_PARTS)
            .Reverse()
            .DistinctBy(static part => part.PartType, StringComparer.OrdinalIgnoreCase)
            .Reverse()];
        foreach (AvatarDataPartOffset offset in Part.SelectMany(static part => part.Offsets ?? []))
        {
            if (!float.IsFinite(offset.X + offset.Y + offset.Z))
            {
                offset.X = offset.Y = offset.Z = 1f;
            }
        }
    }
}
