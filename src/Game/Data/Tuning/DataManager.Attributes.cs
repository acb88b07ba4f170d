namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    /// <summary>Returns the value of a key, which may be empty, or the default if the key is missing.</summary>
    public static string GetPairDataAttribute(PairData? pairData, string key, string defaultValue) => GetPairByKey(pairData, key)?.PairValue ?? defaultValue;

    public static int GetPairDataIntAttribute(PairData? pairData, string key, int defaultValue) =>
        StringUtil.Parse(GetPairDataAttribute(pairData, key, ""), defaultValue);

    public static float GetPairDataFloatAttribute(PairData? pairData, string key, float defaultValue) =>
        StringUtil.Parse(GetPairDataAttribute(pairData, key, ""), defaultValue);

    /// <summary>Returns the pair with this key, also from data whose pair list hasn't been created yet.</summary>
    public static Pair? GetPairByKey(PairData? pairData, string key) =>
        pairData is { pPairList: null, Pairs: { } pairs } ? Array.Find(pairs, pair => pair.PairKey == key) : pairData?.FindByKey(key);

    public static int GetLevel(UserItemData character) => GetPairDataIntAttribute(character.UserItemAttributes, LEVEL, 1);

    public static StarLevel GetStarLevel(UserItemData character) => (StarLevel)GetPairDataIntAttribute(character.UserItemAttributes, STAR_LEVEL, 1);
}
