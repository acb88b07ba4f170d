using System.Xml.Serialization;
using Veltrix.Avatars;

namespace Backend.Accounts;

/// <summary>The avatars of the invented players, read from the table "Figures" in "content/server".</summary>
[XmlRoot("Figures")]
public sealed class SampleFigures
{
    [XmlElement("Player")]
    public List<SampleFigure> Players = [];
}

public sealed class SampleFigure
{
    [XmlAttribute]
    public Guid ID;

    public AvatarData? AvatarData;
}
