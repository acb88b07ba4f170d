namespace Brindlemoor.GameFlow;

/// <summary>Ranges of star, level and ability level for the characters in a drop, by rarity.</summary>
public class DropsConfigImportData
{
    public string _DropID = "";
    public MinMax _StarRangeCommon = new();
    public MinMax _LevelRangeCommon = new();
    public MinMax _StarRangeRare = new();
    public MinMax _LevelRangeRare = new();
    public MinMax _StarRangeEpic = new();
    public MinMax _LevelRangeEpic = new();
    public MinMax _StarRangeLegendary = new();
    public MinMax _LevelRangeLegendary = new();
    public MinMax _AbilityRangeCommon = new();
    public MinMax _AbilityRangeRare = new();
    public MinMax _AbilityRangeEpic = new();
    public MinMax _AbilityRangeLegendary = new();
}
