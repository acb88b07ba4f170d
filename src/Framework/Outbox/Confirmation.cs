using System.Xml.Serialization;

namespace Veltrix.Web;

/// <summary>The response of a web method that only returns whether it has succeeded.</summary>
[XmlRoot("boolean")]
public sealed class Confirmation
{
    [XmlText]
    public bool IsDone;
}
