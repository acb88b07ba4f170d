/*
 * Compiles C# sources held in strings and compares what an analyzer reports on them with the
 * expectations written into those same sources. A test calls Compile, which fails at once if a
 * source has errors, and hands the result to Check. Check turns both the diagnostics and the
 * marker comments into strings of file, line, rule and code text, so that a mismatch shows the
 * line concerned.
 */
using System.Collections.Immutable;
using System.IO;
using System.Threading.Tasks;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Analyzers.Tests;

/// <summary>Compiles small sources and runs analyzers on them. A line that the analyzer must report ends with a comment that names the rule.</summary>
internal static class AnalyzerRunner
{
    /// <summary>
    /// The assemblies that the test process itself runs on, so that sources can use the base
    /// library without naming references.
    /// </summary>
    private static readonly MetadataReference[] Platform =
        [.. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Select(static path => MetadataReference.CreateFromFile(path))];

    public static CSharpCompilation Compile(string name, IEnumerable<(string Path, string Text)> files, params MetadataReference[] references)
    {
        var compilation = CSharpCompilation.Create(
            name,
            files.Select(static file => CSharpSyntaxTree.ParseText(file.Text, path: file.Path)),
            [.. Platform, .. references],
            new CSharpCompilationOptions(OutputKind.DynamicallyLinkedLibrary, nullableContextOptions: NullableContextOptions.Enable));
        // Only errors fail here, because an analyzer could miss code that does not bind; warnings
        // pass.
        Assert.Empty(compilation.GetDiagnostics().Where(static found => found.Severity == DiagnosticSeverity.Error));
        return compilation;
    }

    /// <summary>Checks that the analyzer reports exactly the rules and lines that the comments expect.</summary>
    public static async Task Check(CSharpCompilation compilation, DiagnosticAnalyzer analyzer, params AdditionalText[] additionalFiles)
    {
        ImmutableArray<Diagnostic> found = await compilation
            .WithAnalyzers([analyzer], new AnalyzerOptions([.. additionalFiles]))
            .GetAnalyzerDiagnosticsAsync(TestContext.Current.CancellationToken);
        IEnumerable<string> reported = found.Select(
            static diagnostic => Describe(diagnostic.Location.SourceTree!, diagnostic.Location.GetLineSpan().StartLinePosition.Line, diagnostic.Id));
        // The + 3 skips the slashes and the space. The whole rest of the line is taken as the
        // rule, so nothing may follow the ID.
        IEnumerable<string> expected = compilation.SyntaxTrees.SelectMany(static tree => tree.GetText().Lines
            .Where(static line => line.ToString().Contains("// QH"))
            .Select(line => Describe(tree, line.LineNumber, line.ToString()[(line.ToString().IndexOf("// QH", StringComparison.Ordinal) + 3)..])));
        // Distinct allows a rule to be reported twice in one line, since a line yields only one
        // expectation.
        Assert.Equal(expected.Order(), reported.Distinct().Order());
    }

    /// <summary>
    /// Roslyn counts lines from 0, hence the + 1.
    /// </summary>
    private static string Describe(SyntaxTree tree, int line, string rule) =>
        $"{tree.FilePath}:{line + 1} {rule}: {tree.GetText().Lines[line].ToString().Trim()}";

    /// <summary>An additional file that analyzers get besides the sources.</summary>
    internal sealed class TextFile(string path, string text) : AdditionalText
    {
        public override string Path => path;

        public override SourceText GetText(System.Threading.CancellationToken cancellationToken = default) => SourceText.From(text);
    }
}
