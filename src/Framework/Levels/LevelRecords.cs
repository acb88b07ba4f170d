namespace Veltrix.Util;

/// <summary>The achievement for a visit to a scene.</summary>
public class AchievementOnVisit
{
    public List<string> _IgnoreFromLevels = [];
    public int _AchievementId = -1;
    public int _AchievementInfoID;
    public string _RelatedID = "";
}

/// <summary>Where a character of a scene starts.</summary>
public class NPCStartData
{
    public string _Name = "";
    public SceneObject? _Marker;
}
