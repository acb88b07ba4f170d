namespace Brindlemoor.GameFlow;

/// <summary>A table of design data, with its rows in the order in which the designers wrote them.</summary>
public abstract class ImportTable<TRow> : DesignAsset
{
    public string SheetName = "";
    public string WorksheetName = "";
    public TRow[] dataArray = [];
}

/// <summary>The collectible characters and the enemies.</summary>
public class CharacterStatsImport : ImportTable<CharacterStatsImportData>;

public class LevelUpStatsImport : ImportTable<LevelUpStatsImportData>;

/// <summary>Experience needed for each level; the first row is level 1.</summary>
public class LevelXPImport : ImportTable<LevelXPImportData>;

public class RuneStatsImport : ImportTable<RuneStatsImportData>;

/// <summary>The daily missions.</summary>
public class DailyRewardsStatsImport : ImportTable<DailyRewardsStatsImportData>;

/// <summary>The challenges of the week.</summary>
public class CrossOverEventsImport : ImportTable<DailyRewardsStatsImportData>;

public class AbilityImport : ImportTable<AbilityImportData>;

public class StatStatusEffectsImport : ImportTable<StatStatusEffectsImportData>;

public class DropsConfigImport : ImportTable<DropsConfigImportData>;
