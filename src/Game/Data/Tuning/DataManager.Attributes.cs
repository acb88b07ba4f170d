namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    /// <summary>The value of a key, even an empty one; the default without the key.</summary>
    public static string GetPairDataAttribute(PairData? pairData, string key, string defaultValue) => GetPairByKey(pairData, key)?.PairValue ?? defaultValue;

    public static int GetPairDataIntAttribute(PairData? pairData, string key, int defaultValue) =>
        StringUtil.Parse(GetPairDataAttribute(pairData, key, ""), defaultValue);

    public static float GetPairDataFloatAttribute(PairData? pairData, string key, float defaultValue) =>
        StringUtil.Parse(GetPairDataAttribute(pairData, key, ""), defaultValue);

    public static Pair? GetPairByKey(PairData? pairData, string key) => pairData?.FindByKey(key);

    public static int GetLevel(UserItemData character) => GetPairDataIntAttribute(character.UserItemAttributes, LEVEL, 1);

    public static StarLevel GetStarLevel(UserItemData character) => (StarLevel)GetPairDataIntAttribute(character.UserItemAttributes, STAR_LEVEL, 1);
}
