using System.Runtime.InteropServices;
using Raylib_cs;

namespace Desktop;

/// <summary>A shader on the graphics card.</summary>
internal abstract unsafe class ShaderProgram
{
    private readonly uint program;

    protected ShaderProgram(string vertexShader, string fragmentShader)
    {
        var vertexText = (sbyte*)Marshal.StringToCoTaskMemUTF8(vertexShader);
        var fragmentText = (sbyte*)Marshal.StringToCoTaskMemUTF8(fragmentShader);
        program = Rlgl.LoadShaderCode(vertexText, fragmentText);
        Marshal.FreeCoTaskMem((nint)vertexText);
        Marshal.FreeCoTaskMem((nint)fragmentText);
    }

    /// <summary>Uses this shader for everything that is drawn next.</summary>
    public void Use() => Rlgl.EnableShader(program);

    /// <summary>Returns the location of a uniform; -1, which is ignored, if the shader doesn't use it.</summary>
    protected int FindUniform(string name)
    {
        var text = (sbyte*)Marshal.StringToCoTaskMemUTF8(name);
        int location = Rlgl.GetLocationUniform(program, text);
        Marshal.FreeCoTaskMem((nint)text);
        return location;
    }
}
