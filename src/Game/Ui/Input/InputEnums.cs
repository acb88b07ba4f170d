/*
 * Tells touch from mouse input, with a value for neither.
 */
namespace Veltrix.Inputs;

public enum InputMode
{
    TOUCH,
    MOUSE,
    NONE,
}
