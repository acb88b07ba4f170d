using System.Runtime.CompilerServices;

namespace Framework.Tests;

internal static class CleanStart
{
    /// <summary>Each game of the tests begins with the static fields as they are now, whichever test comes first.</summary>
    [ModuleInitializer]
    internal static void Record() => StaticState.Of(typeof(UserInfo).Assembly);
}
