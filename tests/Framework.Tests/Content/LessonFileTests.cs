/*
 * Compares each lesson file with the bytes LessonSource.Write makes from the XML source of the
 * same name, and compares the file names listed in ForestLessons.xml with those in the captures
 * folder. The first test runs once per source, so a file without a source shows up only if the
 * list lacks it too.
 */
using System.IO;
using Veltrix.Content.Util;

namespace Framework.Tests.Content;

/// <summary>Checks that the shipped lesson files match what the game's writer makes of their readable sources.</summary>
public sealed class LessonFileTests
{
    private static readonly string Sources = Path.Combine(AllContent.Folder, "sources", "lessons");
    private static readonly string Files = Path.Combine(AllContent.Folder, "files", "contentdata");

    public static TheoryData<string> Lessons => [.. Directory.GetFiles(Sources, "*.xml").Select(path => Path.GetFileNameWithoutExtension(path)!).Order()];

    [Theory]
    [MemberData(nameof(Lessons))]
    public void A_lesson_file_matches_its_source(string lesson)
    {
        byte[] bytes = LessonSource.Write(File.ReadAllText(Path.Combine(Sources, lesson + ".xml")));
        string file = Path.Combine(Files, "captures", lesson + ".bin");
        // With the variable set to 1 the file is replaced first, so the comparison below passes
        // and the run updates files instead of checking them.
        if (System.Environment.GetEnvironmentVariable("QUILLHAVEN_WRITE") == "1")
        {
            File.WriteAllBytes(file, bytes);
        }
        Assert.True(File.ReadAllBytes(file).SequenceEqual(bytes), "The file is older than its source: content/sources/make lessons");
    }

    [Fact]
    public void The_list_of_lessons_matches_the_files()
    {
        var reader = new TableXMLReader();
        reader.LoadFile(Path.Combine(Files, "ForestLessons.xml"));
        // Names are sorted but not made distinct, so a lesson listed twice fails as well.
        IEnumerable<string> listed = reader.SelectMany(entry => entry.Table.Cast<Table.Record>().Select(record => (string)record["tfFileName"]!));
        Assert.Equal(Directory.GetFiles(Path.Combine(Files, "captures")).Select(Path.GetFileName).Order(), listed.Order());
    }
}
