/*
 * Builds a new mission, progress included, from the event table's row.
 */
namespace Brindlemoor.GameFlow;

public partial class DataManager
{
    public DailyMissionTask GetDailyMissionTask(string taskCode) => new(Find(_CrossOverEventImportData, row => row._TaskCode == taskCode));
}
