/*
 * Holds the navigation state that Advance updates after the frame hooks and before the animations.
 */
namespace Engine;

public sealed partial class Runtime
{
    internal NavSystem Navigation { get; } = new();
}
