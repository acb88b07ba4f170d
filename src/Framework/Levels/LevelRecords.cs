namespace Veltrix.Util;

/// <summary>The achievement for visiting a scene.</summary>
public class AchievementOnVisit
{
    public List<string> _IgnoreFromLevels = [];
    public int _AchievementId = -1;
    public int _AchievementInfoID;
    public string _RelatedID = "";
}

/// <summary>The start position of a character in a scene.</summary>
public class NPCStartData
{
    public string _Name = "";
    public SceneObject? _Marker;
}
