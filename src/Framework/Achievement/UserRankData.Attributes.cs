namespace Veltrix.Accounts;

public partial class UserRankData
{
    /// <summary>Returns an attribute of a player level.</summary>
    public static T GetAttribute<T>(int rank, string attribute, T defaultValue, bool orLower) =>
        GetAttribute(UserRankType.UserRank, rank, attribute, defaultValue, orLower);

    /// <summary>
    /// Returns an attribute of a rank as a number, bool, text or colour. With <paramref name="orLower"/>, the lower ranks are
    /// searched if the rank itself lacks it.
    /// </summary>
    public static T GetAttribute<T>(int rankType, int rank, string attribute, T defaultValue, bool orLower)
    {
        // The global numbers of one point type's ranks are consecutive.
        int rankOffset = GetUserRankByType(rankType, 1).GlobalRankID - 1;
        for (int currentRank = rank; mRankAttributeData is not null && currentRank > 0; currentRank--)
        {
            foreach (RankAttribute entry in mRankAttributeData.GetValueOrDefault(rankOffset + currentRank) ?? [])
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

    /// <summary>Parses "red,green,blue" with values from 0 to 1; the alpha value is taken from the default colour.</summary>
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
