using System.Runtime.CompilerServices;

namespace Framework.Tests;

internal static class CleanStart
{
    /// <summary>Records the initial values of static fields, so that each test's game starts with them, whichever test runs first.</summary>
    [ModuleInitializer]
    internal static void Record() => StaticState.Of(typeof(UserInfo).Assembly);
}
