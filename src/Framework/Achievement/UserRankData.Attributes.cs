namespace Veltrix.Accounts;

public partial class UserRankData
{
    /// <summary>What a player level brings under a name.</summary>
    public static T GetAttribute<T>(int rank, string attribute, T defaultValue, bool orLower) => GetAttribute(UserRankType.UserRank, rank, attribute, defaultValue, orLower);

    /// <summary>What a rank brings under a name: a number, bool, text or colour; where it lacks it, that of the next lower rank can count.</summary>
    public static T GetAttribute<T>(int rankType, int rank, string attribute, T defaultValue, bool orLower)
    {
        // The global numbers of a type's ranks follow each other.
        int before = GetUserRankByType(rankType, 1).GlobalRankID - 1;
        for (int at = rank; mRankAttributeData is not null && at > 0; at--)
        {
            foreach (RankAttribute entry in mRankAttributeData.GetValueOrDefault(before + at) ?? [])
            {
                if (entry.Key == attribute && TryRead(entry.Value, defaultValue, out T value))
                {
                    return value;
                }
            }
            if (!orLower)
            {
                break;
            }
        }
        return defaultValue;
    }

    /// <summary>Reads "red,green,blue" with parts from 0 to 1; the opacity is that of the default.</summary>
    public static Color GetColorFromAttribute(string attributeData, Color defaultColor) => attributeData.Split(',') is [string red, string green, string blue]
        ? new Color(StringUtil.Parse(red, 1f), StringUtil.Parse(green, 1f), StringUtil.Parse(blue, 1f), defaultColor.A)
        : defaultColor;

    private static bool TryRead<T>(string text, T defaultValue, out T value)
    {
        if (defaultValue is Color color)
        {
            value = (T)(object)GetColorFromAttribute(text, color);
            return true;
        }
        bool isRead = StringUtil.TryParse(text, out T? read);
        value = isRead ? read! : defaultValue;
        return isRead;
    }
}
