using System.Xml.Serialization;

namespace Veltrix.LoadScreens;

/// <summary>A picture of the catalogue, with the players it is for and the places on it that lead to web pages.</summary>
public class LoadScreen
{
    /// <summary>The path of the picture.</summary>
    public string Name = "";

    [XmlElement]
    public string[]? Tag;

    [XmlElement]
    public LoadScreenArea[]? Area;

    public string? Partner;
    public LSGender? Gender;
    public LSAge? Age;
    public int Index;

    public bool IsTagMatching(string inTag) => inTag == LoadScreenData.Tag_Any || Array.IndexOf(Tag ?? [], inTag) >= 0;

    /// <summary>Whether the picture suits an age; one for all ages does so unless only a real match counts.</summary>
    public bool IsAgeMatching(int inUserAge, bool inMatchType) => Age is null ? !inMatchType : Age.min <= inUserAge && inUserAge <= Age.max;

    /// <summary>Whether the picture suits a gender; one for everybody does so unless only a real match counts.</summary>
    public bool IsGenderMatching(Gender inUserGender, bool inMatchType) => Gender is null ? !inMatchType : Gender.ID == (int)inUserGender;
}

/// <summary>A rectangle in screen units from the top left corner, and the page that it opens.</summary>
public class LoadScreenArea
{
    [XmlAttribute]
    public int X;

    [XmlAttribute]
    public int Y;

    [XmlAttribute]
    public int Width;

    [XmlAttribute]
    public int Height;

    [XmlText]
    public string URL = "";
}

public class LSGender
{
    [XmlAttribute]
    public int ID;
}

public class LSAge
{
    [XmlAttribute]
    public int min = -1;

    [XmlAttribute]
    public int max = -1;
}
