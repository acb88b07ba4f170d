using System.Linq;

namespace Veltrix.Avatars;

public partial class AvatarData
{
    /// <summary>No figure has more parts.</summary>
    public const int MOST_PARTS = 100;

    /// <summary>Takes out of a record what no figure can wear: of parts of one type the last one stays, and a colour that is no number is white.</summary>
    public void Tidy()
    {
        if (Part is null)
        {
            return;
        }
        Part = [.. Part.Where(static part => part is not null).Take(MOST_PARTS).Reverse().DistinctBy(static part => part.PartType, StringComparer.OrdinalIgnoreCase).Reverse()];
        foreach (AvatarDataPartOffset offset in Part.SelectMany(static part => part.Offsets ?? []).Where(static offset => !float.IsFinite(offset.X + offset.Y + offset.Z)))
        {
            offset.X = offset.Y = offset.Z = 1f;
        }
    }
}
