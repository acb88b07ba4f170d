/*
 * Converts a pet to and from one line of text. SaveToResStringEx appends one record per field
 * through its local functions, and leaves out values for which the reader has a default.
 * LoadFromResString looks at the first record to tell the formats apart: it reads the older one by
 * position, and passes the keyed one to ParseResStringEx, which splits it and hands each record to
 * ReadField. Writer and reader share only the keys, the stage letters, the colour scale and the
 * order of values within a list, so a change to one of these must be made on both sides.
 */
using System.Globalization;
using System.Linq;
using System.Text;

namespace Veltrix.Pet;

// A pet as one line of text: each record consists of a key and its values, each followed by a dollar sign, and ends with an
// asterisk. The text contains what is needed to show the pet, and user data of the sender.
public partial class RaisedPetData
{
    private const char RECORD_END = '*', VALUE_END = '$';
    /// <summary>
    /// Comparing only the start of the text works because SaveToResStringEx writes the user data as
    /// the first record.
    /// </summary>
    private const string MOUNTED = "U$1";
    /// <summary>
    /// A colour part from 0 to 1 is written as a whole number from 0 to 99. The fraction is cut
    /// off: 0.5 becomes 49, and is read back as about 0.495.
    /// </summary>
    private const float COLOR_STEPS = 99f;

    /// <summary>
    /// A stage that isn't listed here is written as "N". As no entry has that letter, the reader
    /// keeps its default: a HATCHING pet comes back as ADULT.
    /// </summary>
    private static readonly (RaisedPetStage Stage, string Letter)[] mStageLetters =
    [
        (RaisedPetStage.EGGINHAND, "E"),
        (RaisedPetStage.BABY, "B"),
        (RaisedPetStage.CHILD, "C"),
        (RaisedPetStage.TEEN, "T"),
        (RaisedPetStage.ADULT, "A"),
        (RaisedPetStage.TITAN, "Ti"),
    ];

    /// <summary>Whether the user data in the text says that the pet is being ridden.</summary>
    public static bool IsMounted(string text) => text.StartsWith(MOUNTED, StringComparison.Ordinal);

    /// <summary>Creates a pet from its text, also from the older format without keys.</summary>
    public static RaisedPetData LoadFromResString(string text, out string userdata)
    {
        var pet = new RaisedPetData();
        string[] pieces = text.Split(RECORD_END);
        // Every record of the keyed format has a dollar sign after its key, so a first piece
        // without one means the older format.
        if (pieces[0].Contains(VALUE_END, StringComparison.Ordinal))
        {
            userdata = pet.ParseResStringEx(text);
            return pet;
        }
        userdata = pieces[0];
        pet.pStage = RaisedPetStage.ADULT;
        pet.PetTypeID = StringUtil.Parse(pieces.ElementAtOrDefault(1), 1);
        pet.Geometry = pieces.ElementAtOrDefault(2);
        // Colours start at the fourth piece and take three numbers each, so fewer than six pieces
        // can't hold one. "u*11*m*99*0*49" has exactly six, and gives a single colour.
        pet.Colors = pieces.Length < 6 ? null : ReadColors(pieces.AsSpan(3));
        return pet;
    }

    /// <summary>Writes the pet and the caller's user data as text.</summary>
    public string SaveToResStringEx(string? userdata)
    {
        var text = new StringBuilder();
        AddText("U", userdata);
        // Type 1 can be left out because ParseResStringEx starts with it.
        if (PetTypeID != 1)
        {
            AddNumber("I", PetTypeID);
        }
        AddText("G", Geometry);
        AddText("T", Texture);
        // If no entry matches, Find returns a default tuple whose letter is null.
        Add("A", Array.Find(mStageLetters, entry => entry.Stage == pStage).Letter ?? "N");
        Add("P", pIsSleeping ? "T" : "F");
        if (Colors is { Length: > 0 } colors)
        {
            IEnumerable<float> parts = colors.SelectMany(static color => new[] { color.Red, color.Green, color.Blue });
            AddList("C", parts.Select(static part => FormatNumber((int)(part * COLOR_STEPS))));
        }
        // Unlike colours and skills, an empty list is written too. "S$*" is read as one empty
        // value, too few for an accessory, and so replaces the reader's accessories with an empty
        // list.
        if (Accessories is { } accessories)
        {
            AddList("S", accessories.SelectMany(static accessory => new[] { accessory.Type, accessory.Geometry, accessory.Texture }));
        }
        if (Skills is { Length: > 0 } skills)
        {
            AddList("SK", skills.SelectMany(static skill => new[] { skill.Key, skill.Value.ToString("G7", CultureInfo.InvariantCulture) }));
        }
        AddText("NM", Name);
        if (CreateDate != DateTime.MinValue)
        {
            AddNumber("CD", Utilities.DateToInt(CreateDate));
        }
        if (pRank > 0)
        {
            AddNumber("RK", pRank);
        }
        if (ImagePosition is { } position)
        {
            AddNumber("IP", position);
        }
        return text.ToString();

        void Add(string key, string? value) => text.Append(key).Append(VALUE_END).Append(value).Append(RECORD_END);

        void AddNumber(string key, int value) => Add(key, FormatNumber(value));

        void AddText(string key, string? value)
        {
            if (!string.IsNullOrEmpty(value))
            {
                Add(key, RemoveEndMarks(value));
            }
        }

        // Each value gets its own dollar sign, so a red colour becomes "C$99$0$0$*". Splitting
        // that yields an extra empty value at the end, which the list readers drop as an
        // incomplete group.
        void AddList(string key, IEnumerable<string?> values) => Add(key, string.Concat(values.Select(static value => RemoveEndMarks(value) + VALUE_END)));

        static string FormatNumber(int value) => value.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Reads the pet from a text, and returns the user data in it.</summary>
    public string ParseResStringEx(string text)
    {
        string userdata = "";
        // These defaults stand in for records that the writer left out. Fields not reset here,
        // such as the name, keep what they had if the text lacks them.
        PetTypeID = 1;
        pStage = RaisedPetStage.ADULT;
        Geometry = "";
        Texture = "";
        foreach (string record in text.Split(RECORD_END))
        {
            // ReadField takes values[0] for single values, so a key without values is skipped. The
            // three list keys may pass, as their readers turn no values into an empty list. The
            // empty piece after the last asterisk is dropped here too.
            if (record.Split(VALUE_END) is [var key, .. var values] && (values.Length > 0 || key is "C" or "S" or "SK"))
            {
                userdata = key == "U" ? values[0] : userdata;
                ReadField(key, values);
            }
        }
        return userdata;
    }

    /// <summary>
    /// Expects at least one value unless the key is that of a list. Unknown keys change nothing.
    /// </summary>
    private void ReadField(string key, string[] values)
    {
        switch (key)
        {
            case "I":
                PetTypeID = StringUtil.Parse(values[0], 1);
                break;
            case "G":
                Geometry = values[0];
                break;
            case "T":
                Texture = values[0];
                break;
            case "A":
                // An unknown letter leaves the stage as it is.
                pStage = Array.Find(mStageLetters, entry => entry.Letter == values[0]) is { Letter: not null } entry ? entry.Stage : pStage;
                break;
            case "P":
                pIsSleeping = values[0] == "T";
                break;
            case "C":
                Colors = ReadColors(values);
                break;
            case "S":
                // Groups of fewer than three values are dropped, including the empty value after
                // the last dollar sign.
                Accessories = [.. values.Chunk(3)
                    .Where(static worn => worn.Length == 3)
                    .Select(static worn => new RaisedPetAccessory { Type = worn[0], Geometry = worn[1], Texture = worn[2] })];
                break;
            case "SK":
                Skills = [.. values.Chunk(2)
                    .Where(static skill => skill.Length == 2)
                    .Select(static skill => new RaisedPetSkill { Key = skill[0], Value = StringUtil.Parse(skill[1], 0f) })];
                break;
            case "NM":
                Name = values[0];
                break;
            case "CD":
                CreateDate = ReadDate(values[0]) ?? CreateDate;
                break;
            case "RK":
                pRank = StringUtil.Parse(values[0], 1);
                break;
            case "IP":
                ImagePosition = StringUtil.Parse(values[0], 1);
                break;
        }
    }

    private static RaisedPetColor[] ReadColors(ReadOnlySpan<string> numbers)
    {
        // Whole-number division ignores numbers left over: four values, the last one empty, make
        // one colour.
        var colors = new RaisedPetColor[numbers.Length / 3];
        for (int i = 0; i < colors.Length; i++)
        {
            colors[i] = new RaisedPetColor
            {
                Order = i,
                Red = ReadColorPart(numbers[3 * i]),
                Green = ReadColorPart(numbers[(3 * i) + 1]),
                Blue = ReadColorPart(numbers[(3 * i) + 2]),
            };
        }
        return colors;

        static float ReadColorPart(string number) => StringUtil.Parse(number, 0) / COLOR_STEPS;
    }

    private static DateTime? ReadDate(string number)
    {
        // A number outside the range of dates gives null instead of ending the whole parse, and
        // ReadField then keeps the old date.
        try
        {
            return StringUtil.TryParse(number, out int date) ? Utilities.IntToDate(date) : null;
        }
        catch (ArgumentOutOfRangeException)
        {
            return null;
        }
    }

    /// <summary>Removes the characters that mark the end of a value or a record.</summary>
    private static string RemoveEndMarks(string? text) =>
        text?.Replace(RECORD_END.ToString(), "", StringComparison.Ordinal).Replace(VALUE_END.ToString(), "", StringComparison.Ordinal) ?? "";
}
