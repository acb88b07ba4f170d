/*
 * Tests LayerAnalyzer, which reads an ordered list of folders from Layers.txt and reports code
 * that refers to a folder higher than its own. Two tests use Check with the shared list and
 * markers in the sources. The third compares the diagnostics itself, because one of them lies in
 * the list, where Check finds no markers. QH0003 stands for a reference upwards, QH0004 for an
 * unlisted folder and QH0005 for an exception whose count does not fit.
 */
using System.Collections.Immutable;
using System.Threading.Tasks;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Analyzers.Tests;

public sealed class FolderLayerTests
{
    /// <summary>
    /// The words after a name are only a description. The asterisk exempts Hub in both directions:
    /// Low may refer to it, and it may refer to High.
    /// </summary>
    private const string Layers = """
        # Lowest first.
        Low    what all need
        Middle
        High   what needs all
        Hub *  may be used from everywhere
        """;

    /// <summary>
    /// The place of the declaration counts: Thing is partial, so calling Draw from Low reaches into
    /// Middle, and Middle/Inner counts as Middle. In Hub.Screen.Height, Hub is free but Height
    /// belongs to High.
    /// </summary>
    [Fact]
    public Task Only_references_to_higher_folders_are_reported() => Check(
        ("Low/Thing.cs", """
            /// <summary>Comments may name a <see cref="Screen"/>.</summary>
            public partial class Thing
            {
                public int Size;
                public Thing? Next => Hub.Current;
                public Screen? Shown; // QH0003
                public int Height => Hub.Screen.Height; // QH0003
                public void Show() => Draw(); // QH0003
                public void Measure() => this.Double(); // QH0003
                public System.Collections.Generic.List<Screen>? All; // QH0003
            }
            """),
        ("Middle/Inner/Thing.Drawing.cs", """
            public partial class Thing
            {
                public void Draw() => Size++;
            }

            public static class Things
            {
                public static int Double(this Thing thing) => thing.Size * 2;
            }
            """),
        ("High/Screen.cs", """
            public class Screen
            {
                public int Height => new Thing().Double();
            }
            """),
        ("Hub/Hub.cs", """
            public static class Hub
            {
                public static Thing? Current;
                public static Screen Screen = new();
            }
            """));

    /// <summary>
    /// Root.cs lies directly in /src and Shared.cs outside it, so neither has a folder to look up,
    /// and only Attic is reported.
    /// </summary>
    [Fact]
    public Task A_folder_that_the_list_lacks_is_reported() => Check(
        ("Attic/Box.cs", "public class Box; // QH0004"),
        ("Root.cs", "public class Root : Box;"),
        ("../Other/Shared.cs", "public class Shared;"));

    /// <summary>Screen is used as often as the list allows, Menu more often, Old less often; Window is not listed.</summary>
    [Fact]
    public async Task Exceptions_cover_as_many_references_as_listed()
    {
        // Screen.Height counts as two references, the class and its member, which uses up the 2.
        const string list = """
            Low
            High
            Low -> Screen 2
            Low -> Menu 1
            Low -> Old 1
            """;
        CSharpCompilation compilation = AnalyzerRunner.Compile(
            "Layered",
            [
                ("/src/Low/Thing.cs", """
                    public class Thing
                    {
                        public int Height => Screen.Height;
                        public Menu? Menu;
                        public Menu? Another;
                        public Window? Window;
                    }
                    """),
                ("/src/High/Screen.cs", "public static class Screen { public static int Height; } public class Menu; public class Window; public class Old;"),
            ]);
        ImmutableArray<Diagnostic> diagnostics = await compilation
            .WithAnalyzers([new LayerAnalyzer()], new AnalyzerOptions([new AnalyzerRunner.TextFile("/src/Layers.txt", list)]))
            .GetAnalyzerDiagnosticsAsync(TestContext.Current.CancellationToken);
        Assert.Equal(
            ["/src/Layers.txt:5 QH0005", "/src/Low/Thing.cs:4 QH0005", "/src/Low/Thing.cs:5 QH0005", "/src/Low/Thing.cs:6 QH0003"],
            diagnostics.Select(Describe).Order(StringComparer.Ordinal));

        static string Describe(Diagnostic diagnostic)
        {
            FileLinePositionSpan place = diagnostic.Location.GetLineSpan();
            return $"{place.Path}:{place.StartLinePosition.Line + 1} {diagnostic.Id}";
        }
    }

    /// <summary>
    /// The paths are relative to the folder of Layers.txt, so "Low/Thing.cs" becomes
    /// "/src/Low/Thing.cs".
    /// </summary>
    private static Task Check(params (string Path, string Text)[] files) => AnalyzerRunner.Check(
        AnalyzerRunner.Compile("Layered", files.Select(static file => ("/src/" + file.Path, file.Text))),
        new LayerAnalyzer(),
        new AnalyzerRunner.TextFile("/src/Layers.txt", Layers));
}
