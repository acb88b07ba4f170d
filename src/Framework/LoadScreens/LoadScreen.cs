using System.Xml.Serialization;

namespace Veltrix.LoadScreens;

/// <summary>An image in the load screen catalogue, with the players for whom it is meant and the areas that open web pages.</summary>
public class LoadScreen
{
    /// <summary>Path of the image.</summary>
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

    /// <summary>Whether the image is meant for this age. An image for all ages matches too, unless <paramref name="inMatchType"/> is set.</summary>
    public bool IsAgeMatching(int inUserAge, bool inMatchType) => Age is null ? !inMatchType : Age.min <= inUserAge && inUserAge <= Age.max;

    /// <summary>Whether the image is meant for this gender. An image for everybody matches too, unless <paramref name="inMatchType"/> is set.</summary>
    public bool IsGenderMatching(Gender inUserGender, bool inMatchType) => Gender is null ? !inMatchType : Gender.ID == (int)inUserGender;
}

/// <summary>A rectangle, in screen units from the top left corner, and the web page that it opens.</summary>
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
