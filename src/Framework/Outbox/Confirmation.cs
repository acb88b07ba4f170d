using System.Xml.Serialization;

namespace Veltrix.Web;

/// <summary>The answer of a method that only tells whether it has done what it was asked.</summary>
[XmlRoot("boolean")]
public sealed class Confirmation
{
    [XmlText]
    public bool IsDone;
}
