using System.Xml.Serialization;

namespace Veltrix.LoadScreens;

/// <summary>Images that take precedence over all others when a certain scene is entered or left, once in a number of times.</summary>
public class PriorityLoadScreen
{
    /// <summary>Number of matching scene changes between two showings.</summary>
    [XmlAttribute]
    public int Frequency;

    [XmlAttribute]
    public string EnterScene = "";

    [XmlAttribute]
    public string ExitScene = "";

    [XmlElement("LoadScreen")]
    public List<LoadScreen> LoadScreens = [];

    private int mCurrentLoadScreenIndex;

    /// <summary>Number of matching scene changes until the next showing.</summary>
    public int pCurrentFrequency { get; set; }

    /// <summary>Index at which the search for the next image begins. Each shown image raises it by one, however many others were skipped.</summary>
    public int pCurrentLoadScreenIndex
    {
        get => mCurrentLoadScreenIndex;
        set => mCurrentLoadScreenIndex = value == LoadScreens.Count ? 0 : value;
    }

    /// <summary>Whether the entry is for leaving or entering this scene. An entry without scenes is for entering any scene.</summary>
    public bool IsSceneNameMatching(bool inIsExitScene, string inSceneName)
    {
        if (EnterScene.Length == 0 && ExitScene.Length == 0)
        {
            return !inIsExitScene;
        }
        // The first scene change after the start leaves a scene without a name, which must not match an entry that names none.
        string expectedScene = inIsExitScene ? ExitScene : EnterScene;
        return expectedScene.Length > 0 && expectedScene == inSceneName;
    }

    /// <summary>Returns the next image if the entry is due, otherwise null; never the one shown last.</summary>
    internal LoadScreen? TakeNext(int age, Gender gender, string shownLast)
    {
        if (pCurrentFrequency >= 1)
        {
            pCurrentFrequency--;
            return null;
        }
        pCurrentFrequency = Frequency;
        for (int i = pCurrentLoadScreenIndex; i < LoadScreens.Count; i++)
        {
            LoadScreen screen = LoadScreens[i];
            if (screen.IsAgeMatching(age, inMatchType: false) && screen.IsGenderMatching(gender, inMatchType: false) && screen.Name != shownLast)
            {
                pCurrentLoadScreenIndex++;
                return screen;
            }
        }
        // If none of the remaining images suits the player, the earlier ones would otherwise never be shown again.
        pCurrentLoadScreenIndex = 0;
        return null;
    }
}
