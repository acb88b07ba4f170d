using System.Xml.Serialization;

namespace Veltrix.LoadScreens;

/// <summary>Pictures that go before all others when a certain scene is entered or left, every so many times.</summary>
public class PriorityLoadScreen
{
    /// <summary>How many matching changes of scene pass between two showings.</summary>
    [XmlAttribute]
    public int Frequency;

    [XmlAttribute]
    public string EnterScene = "";

    [XmlAttribute]
    public string ExitScene = "";

    [XmlElement("LoadScreen")]
    public List<LoadScreen> LoadScreens = [];

    private int mCurrentLoadScreenIndex;

    /// <summary>How many matching changes of scene are still to pass.</summary>
    public int pCurrentFrequency { get; set; }

    /// <summary>Where the search for the next picture begins.</summary>
    public int pCurrentLoadScreenIndex
    {
        get => mCurrentLoadScreenIndex;
        set => mCurrentLoadScreenIndex = value == LoadScreens.Count ? 0 : value;
    }

    /// <summary>Whether the entry is for leaving or entering a scene; without scenes it is for entering any.</summary>
    public bool IsSceneNameMatching(bool inIsExitScene, string inSceneName)
    {
        if (EnterScene.Length == 0 && ExitScene.Length == 0)
        {
            return !inIsExitScene;
        }
        // The first change of a run leaves a scene without a name; that is no match for an entry that names none.
        string wanted = inIsExitScene ? ExitScene : EnterScene;
        return wanted.Length > 0 && wanted == inSceneName;
    }

    /// <summary>The next picture when it is the entry's turn; none otherwise. The one shown last does not come again.</summary>
    internal LoadScreen? Take(int age, Gender gender, string shownLast)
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
        return null;
    }
}
