/*
 * Gives each Runtime its own NavWays, created with it and never replaced.
 */
namespace Engine;

public sealed partial class Runtime
{
    internal NavWays Ways { get; } = new();
}
