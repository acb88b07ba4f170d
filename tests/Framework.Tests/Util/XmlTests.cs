/*
 * Checks the XML that Utilities writes and reads for records, and the text encryption of
 * TripleDES. The small record classes at the end each cover a form that XmlSerializer treats
 * differently: renamed elements, derived types, null entries and attributes. Writing is compared
 * as exact text where the form matters, otherwise by a copy that goes through XML and back.
 * Reading reports bad input as null or a default value instead of throwing.
 */
using System.Xml.Serialization;

namespace Framework.Tests.Util;

public sealed class XmlTests
{
    [Fact]
    public void A_record_is_written_in_the_services_form()
    {
        // The form is fixed down to line feeds without carriage returns, an indentation of two
        // spaces and the order of the namespace declarations.
        string text = Utilities.ProcessSendObject(new Entry { Id = 3, Names = ["a", "b"] });
        Assert.Equal(
            "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n"
            + "<E xmlns:xsi=\"http://www.w3.org/2001/XMLSchema-instance\" xmlns:xsd=\"http://www.w3.org/2001/XMLSchema\">\n"
            + "  <id>3</id>\n  <n>a</n>\n  <n>b</n>\n</E>",
            text);
        Assert.DoesNotContain("xmlns", Utilities.SerializeToXml(new Entry(), noNamespace: true), StringComparison.Ordinal);
    }

    [Fact]
    public void A_list_without_a_record_is_written_as_an_array_element() =>
        Assert.Contains("<ArrayOfInt ", Utilities.ProcessSendObject(new[] { 1, 2 }), StringComparison.Ordinal);

    [Fact]
    public void A_record_is_sent_as_the_type_named_at_the_call()
    {
        var record = new OwnEntry { Id = 3, Owner = "lea" };
        // The type argument decides here, so Owner is left out and the text equals that of a plain
        // Entry. SerializeToXml goes by the object's own type and writes it.
        Assert.Equal(Utilities.ProcessSendObject(new Entry { Id = 3 }), Utilities.ProcessSendObject<Entry>(record));
        Assert.Contains("<Owner>lea</Owner>", Utilities.SerializeToXml(record), StringComparison.Ordinal);
        Assert.Contains(
            "xsi:type=\"ItemStateCriteriaLength\"", Utilities.ProcessSendObject<ItemStateCriteria>(new ItemStateCriteriaLength()), StringComparison.Ordinal);
    }

    [Fact]
    public void Null_is_written_as_a_nil_document()
    {
        string text = Utilities.ProcessSendObject<Entry?>(null);
        Assert.EndsWith("xsi:nil=\"true\" />", text, StringComparison.Ordinal);
        Assert.Null(Utilities.ProcessResultValue<Entry>(text));
    }

    [Fact]
    public void Null_entries_of_lists_are_kept()
    {
        var parts = new Parts { Textures = [null, "scarf", null], Sizes = [null, 3], Notes = [null] };
        string text = Utilities.ProcessSendObject(parts);
        // A null member is left out, while null entries of lists must be written, or the others
        // would move to a different index.
        Assert.DoesNotContain("Weight", text, StringComparison.Ordinal);
        Parts copy = Utilities.Clone(parts)!;
        Assert.Equal(parts.Textures, copy.Textures);
        Assert.Equal(parts.Sizes, copy.Sizes);
        Assert.Null(Assert.Single(copy.Notes));
    }

    /// <summary>
    /// The rows are empty text, a different root, a value of the wrong type and a document type
    /// definition, which is refused although its record is readable.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("<Other/>")]
    [InlineData("<E><id>no number</id></E>")]
    [InlineData("<!DOCTYPE E [<!ENTITY x \"y\">]><E><id>1</id></E>")]
    public void Unreadable_text_is_deserialized_as_null(string text) => Assert.Null(Utilities.DeserializeFromXml<Entry>(text));

    [Fact]
    public void Unknown_elements_are_skipped_and_value_types_have_a_default()
    {
        Assert.Equal(5, Utilities.DeserializeFromXml<Entry>("<E><new/><id>5</id></E>")!.Id);
        Assert.Equal(0, Utilities.DeserializeFromXml("", typeof(int)));
    }

    [Fact]
    public void Line_breaks_survive_a_copy()
    {
        // Title is an attribute and Text an element. XML readers turn a raw line break in an
        // attribute into a space and a raw \r\n into \n, so both survive only if written as
        // character references.
        var note = new Note { Title = "two\nlines", Text = "a\r\nb\tc" };
        Note copy = Utilities.Clone(note)!;
        Assert.Equal((note.Title, note.Text), (copy.Title, copy.Text));
    }

    [Fact]
    public void A_secret_text_never_reaches_the_log()
    {
        using var game = new Runtime(new RuntimeOptions());
        List<string> log = [];
        EngineLog.EntryWritten += entry => log.Add(entry.Text);
        // The element is never closed, so reading fails after the text was seen.
        Utilities.DeserializeFromXml<Entry>("<E>token-1234", isSecret: true);
        // Without an entry in the log, the next check would pass without proving anything.
        Assert.NotEmpty(log);
        Assert.DoesNotContain(log, line => line.Contains("token-1234", StringComparison.Ordinal));
    }

    [Fact]
    public void Encrypted_text_can_be_decrypted_with_its_key()
    {
        string cipher = TripleDES.EncryptUnicode("quill", "key")!;
        // Five characters are 10 bytes in UTF-16, padded to 16 for blocks of 8, which makes 24
        // characters in base 64.
        Assert.Equal(24, cipher.Length);
        Assert.Equal("quill", TripleDES.DecryptUnicode(cipher, "key"));
        Assert.Null(TripleDES.DecryptUnicode("not base 64!", "key"));
        Assert.Null(TripleDES.EncryptUnicode("", "key"));
        // A blank key throws even if the text is empty, whereas empty text with a usable key gives
        // null.
        Assert.Throws<ArgumentException>(() => TripleDES.EncryptASCII("", "   "));
    }

    [XmlRoot("E")]
    public class Entry
    {
        [XmlElement("id")]
        public int Id;

        [XmlElement("n")]
        public string[]? Names;
    }

    public class OwnEntry : Entry
    {
        public string Owner = "";
    }

    /// <summary>
    /// The three lists are written differently: Textures in a wrapper with renamed items, Sizes as
    /// repeated elements without a wrapper, and Notes in the serializer's default form.
    /// </summary>
    public class Parts
    {
        public int? Weight;

        [XmlArrayItem("Texture")]
        public string?[] Textures = [];

        [XmlElement("size")]
        public List<int?> Sizes = [];

        public List<Note?> Notes = [];
    }

    public class Note
    {
        [XmlAttribute]
        public string Title = "";

        public string Text = "";
    }
}
