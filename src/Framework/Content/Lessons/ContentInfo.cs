namespace Veltrix.Content;

/// <summary>Where a lesson's files lie, and how long it is.</summary>
public class ContentInfo
{
    /// <summary>The spreadsheet that lists the lesson's files, under "RS_CONTENT/".</summary>
    public string _File = "";

    public string _TableName = "";

    /// <summary>The bundle with the lesson's images and voices, under "RS_CONTENT/"; empty when there is none.</summary>
    public string _AssetBundleName = "";

    public int _MinQuestionsPerRound = 10;

    /// <summary>The share of right answers, in percent, with which the lesson is mastered.</summary>
    public int _TargetMasteryPercentage = 10;
}
