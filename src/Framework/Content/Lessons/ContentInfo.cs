namespace Veltrix.Content;

/// <summary>The files of a lesson, and its length.</summary>
public class ContentInfo
{
    /// <summary>Path of the spreadsheet that lists the lesson's files, relative to "RS_CONTENT/".</summary>
    public string _File = "";

    public string _TableName = "";

    /// <summary>Path of the bundle with the lesson's images and voices, relative to "RS_CONTENT/"; empty if there is none.</summary>
    public string _AssetBundleName = "";

    public int _MinQuestionsPerRound = 10;

    /// <summary>Percentage of correct answers that is needed to master the lesson.</summary>
    public int _TargetMasteryPercentage = 10;
}
