/*
 * Builds a readable listing of a pet's data and writes it to a log. GetDebugString collects single
 * values through its local function Add and arrays through AddList, and both dump methods pass the
 * finished text on as a warning. AddNewPet and DumpActivePets use DumpData.
 */
using System.Globalization;
using System.Linq;
using System.Text;

namespace Veltrix.Pet;

// Debug output of a pet's data.
public partial class RaisedPetData
{
    private static readonly string mSeparator = new('-', 20);

    /// <summary>
    /// Changes nothing in the pet, and copes with missing data: a null value leaves its place
    /// blank, and the growth lines are left out without a growth state.
    /// </summary>
    public string GetDebugString()
    {
        var text = new StringBuilder("Raised Pet Data \n");
        Add("TypeID", PetTypeID);
        Add("UserID", UserID);
        Add("Name", Name);
        Add("ImagePosition", ImagePosition?.ToString(CultureInfo.InvariantCulture) ?? "NULL");
        if (GrowthState is { } growth)
        {
            Add("GrowthState ID", growth.GrowthStateID);
            Add("GrowthState Name", growth.Name);
            Add("GrowthState PetTypeID", growth.PetTypeID);
            Add("GrowthState Order", growth.Order);
        }
        Add("Geometry", Geometry);
        Add("Texture", Texture);
        Add("Gender", Gender);
        AddList("Accessories", Accessories, static accessory => $"{accessory.Type}\t{accessory.Geometry}\t{accessory.Texture}");
        AddList("Attributes", Attributes, static attribute => $"{attribute.Key}\t{attribute.Value}\t{attribute.Type}");
        // Numbers are formatted with the invariant culture, so a value of one half reads 0.5 on
        // every device.
        AddList("Skills", Skills, static skill => string.Create(CultureInfo.InvariantCulture, $"{skill.Key}\t{skill.Value}\t{FormatDate(skill.UpdateDate)}"));
        AddList("States", States, static state => string.Create(CultureInfo.InvariantCulture, $"{state.Key}\t{state.Value}"));
        AddList("Colors", Colors, static color => string.Create(CultureInfo.InvariantCulture, $"{color.Order}\t{color.Red}\t{color.Green}\t{color.Blue}"));
        return text.Append("   Create Date :").Append(FormatDate(CreateDate)).Append('\n').ToString();

        void Add(string label, object? value) => text.Append(CultureInfo.InvariantCulture, $"\t{label} :\t{value}\n");

        // Writes a heading that ends in 20 dashes, then one indented line per entry; a null array
        // gives the heading alone.
        void AddList<T>(string label, T[]? entries, Func<T, string> describe) =>
            text.Append(' ').Append(label).Append(mSeparator).Append('\n').AppendJoin("", (entries ?? []).Select(entry => $"\t{describe(entry)}\n"));
    }

    public void DumpData() => VlxDebug.LogWarning(GetDebugString());

    public void DumpDataX() => EngineLog.Warning(GetDebugString());
}
