/*
 * Tests how EngineNullAnalyzer reports null checks that bypass the == operator of engine objects.
 * Each test passes statements or members to Check, which puts them into a class whose Run method
 * supplies the variables as parameters, and compiles them against a small Engine library. A marker
 * names the rule expected for its line: QH0001 where the checked value has an engine type, QH0002
 * where its type is object or an interface that an engine class implements. A line without a
 * marker must stay unreported.
 */
using System.Threading.Tasks;
using Microsoft.CodeAnalysis;

namespace Analyzers.Tests;

public sealed class EngineNullTests
{
    /// <summary>
    /// Compiled as a library of its own, so that the tested code sees the types through a
    /// reference. Node also implements IHandler, so a plain interface variable can hold an engine
    /// object.
    /// </summary>
    private static readonly MetadataReference Engine = AnalyzerRunner.Compile("Engine", [("Engine.cs", """
        namespace Engine;

        public class EngineObject
        {
            public static bool operator ==(EngineObject? a, EngineObject? b) => ReferenceEquals(a, b);
            public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);
            public override bool Equals(object? other) => false;
            public override int GetHashCode() => 0;
        }

        public interface IHandler;

        public class Node : EngineObject, IHandler
        {
            public Node? Parent;
            public int Size;
        }

        public sealed class Leaf : Node;
        """)]).ToMetadataReference();

    /// <summary>
    /// Testing leaf for EngineObject is reported because each Leaf is one, which leaves null as the
    /// only way to fail.
    /// </summary>
    [Fact]
    public Task Null_checks_that_miss_destroyed_objects_are_reported() => Check("""
        _ = node?.Size; // QH0001
        _ = node ?? other; // QH0001
        node ??= other; // QH0001
        _ = node is null; // QH0001
        _ = node is not null; // QH0001
        _ = node is { }; // QH0001
        _ = node is { Size: 1 }; // QH0001
        _ = node is Node; // QH0001
        _ = node is Node known; // QH0001
        _ = leaf is EngineObject; // QH0001
        _ = (object?)node is null; // QH0002
        _ = handler is null; // QH0002
        _ = handler == null; // QH0002
        _ = null != thing; // QH0002
        _ = thing?.ToString(); // QH0002
        """);

    /// <summary>
    /// A nested position counts by its own type: Parent is a Node, so a null or property pattern on
    /// it gives QH0001 even though thing is an object.
    /// </summary>
    [Fact]
    public Task Null_checks_within_patterns_and_switches_are_reported() => Check("""
        _ = thing is null or string; // QH0002
        _ = text is { Length: 1 } && node is not (null or Leaf); // QH0001
        _ = (node, 1) is (null, 1); // QH0001
        _ = list is [null, ..]; // QH0001
        _ = list is [.., { Size: 1 }]; // QH0001
        _ = thing is Leaf { Parent: null }; // QH0001
        _ = thing is Leaf { Parent.Size: 1 }; // QH0001
        _ = node switch
        {
            null => 0, // QH0001
            Leaf => 1,
            _ => 2,
        };
        switch (node)
        {
            case null: // QH0001
                break;
            case Leaf:
                break;
            case { Size: 2 }: // QH0001
                break;
        }
        switch (thing)
        {
            case null: // QH0002
                break;
        }
        """);

    /// <summary>
    /// Testing node for Leaf passes because it narrows the type. The disposable is an interface
    /// too, but no Engine class implements it.
    /// </summary>
    [Fact]
    public Task Correct_null_checks_are_not_reported() => Check("""
        _ = node == null || null != leaf;
        _ = node is Leaf;
        _ = node is Leaf { Size: 1 } found && found != null;
        _ = thing is Node or string;
        _ = thing is Leaf { Parent: var parent, Size: 1 };
        _ = node is var same;
        _ = text is null || text?.Length == 1 || (text ?? "") == "";
        _ = list is null or [] || list is [var first, ..];
        _ = disposable is null;
        _ = ReferenceEquals(node, null);
        """);

    /// <summary>
    /// The constraint class says nothing of engine objects, while Engine.Node makes the value one.
    /// </summary>
    [Fact]
    public Task Type_parameters_are_checked_by_their_constraints() => Check("", """
        static bool Any<T>(T? value) where T : class => value is null;
        static bool Made<T>(T? value) where T : Engine.Node => value is null; // QH0001
        """);

    /// <summary>
    /// Pattern variables share the scope of Run, so a name such as known can be declared only once
    /// per call.
    /// </summary>
    private static Task Check(string statements, string members = "") => AnalyzerRunner.Check(
        AnalyzerRunner.Compile("Game", [("Game.cs", $$"""
            using Engine;

            internal static class Game
            {
                static void Run(
                    Node? node, Node other, Leaf? leaf, IHandler? handler, object? thing, string? text, Node?[]? list, System.IDisposable? disposable)
                {
            {{statements}}
                }

            {{members}}
            }
            """)], Engine),
        new EngineNullAnalyzer());
}
