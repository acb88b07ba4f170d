using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>A program that runs on the graphics card.</summary>
internal abstract unsafe class CardProgram
{
    private readonly uint program;

    protected CardProgram(string corners, string pixels)
    {
        var cornerText = (sbyte*)Marshal.StringToCoTaskMemUTF8(corners);
        var pixelText = (sbyte*)Marshal.StringToCoTaskMemUTF8(pixels);
        program = Rlgl.LoadShaderCode(cornerText, pixelText);
        Marshal.FreeCoTaskMem((nint)cornerText);
        Marshal.FreeCoTaskMem((nint)pixelText);
    }

    /// <summary>Paints with it from now on.</summary>
    public void Take() => Rlgl.EnableShader(program);

    /// <summary>The number of a value in the program; -1, which is ignored, for one that it doesn't use.</summary>
    protected int Find(string name)
    {
        var text = (sbyte*)Marshal.StringToCoTaskMemUTF8(name);
        int place = Rlgl.GetLocationUniform(program, text);
        Marshal.FreeCoTaskMem((nint)text);
        return place;
    }
}
