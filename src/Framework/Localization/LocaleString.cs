namespace Veltrix.Localization;

/// <summary>A text that can be translated: its id in the files of the languages, such as LocaleData.de-de.xml, and the default text.</summary>
public class LocaleString
{
    [System.Xml.Serialization.XmlElement("Text")]
    public string _Text = "";

    [System.Xml.Serialization.XmlElement("ID")]
    public int _ID;

    public LocaleString()
    {
    }

    public LocaleString(string text) => _Text = text;

    public string GetLocalizedString() => StringTable.GetStringData(_ID, _Text);
}
