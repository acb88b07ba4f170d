/*
 * Builds the shader through ShaderProgram, then looks up and sets its two uniforms. SetView and
 * SetBlend write to whichever shader is in use, so Use must be called before them.
 */
using Raylib_cs;

namespace Desktop;

/// <summary>The shader that draws coloured and textured triangles. Textures and results have premultiplied alpha.</summary>
internal sealed unsafe class TriangleShader : ShaderProgram
{
    private const string VertexShader = """
        #version 330
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec2 texCoord;
        layout(location = 2) in vec4 color;
        uniform mat4 view;
        out vec2 uv;
        out vec4 tint;
        void main()
        {
            uv = texCoord;
            tint = color;
            gl_Position = view * vec4(position, 1.0);
        }
        """;

    // The bias of -0.5 prefers the sharper one of the two nearest mipmap levels.
    private const string FragmentShader = """
        #version 330
        in vec2 uv;
        in vec4 tint;
        uniform sampler2D mainTexture;
        uniform int blend;
        out vec4 result;
        void main()
        {
            vec4 texel = texture(mainTexture, uv, -0.5);
            if (blend == 2)
            {
                result = vec4(texel.rgb / max(texel.a, 0.004) * tint.rgb, 1.0);
                return;
            }
            result = texel * vec4(tint.rgb * tint.a, tint.a);
            if (result.a <= 0.0)
            {
                discard;
            }
            result.a *= blend == 1 ? 0.0 : 1.0;
        }
        """;

    private readonly int view;
    /// <summary>
    /// At 2 the colour is divided by its alpha, kept above zero by 0.004, and written opaque. At 1
    /// the alpha becomes 0 after the discard test, so premultiplied blending adds the colour to the
    /// background.
    /// </summary>
    private readonly int blend;

    public TriangleShader()
        : base(VertexShader, FragmentShader)
    {
        view = FindUniform("view");
        blend = FindUniform("blend");
        // The shader uses both uniforms, so -1 means that it wasn't built.
        if (view < 0 || blend < 0)
        {
            throw new InvalidOperationException("The graphics driver did not accept the game's drawing program; OpenGL 3.3 is needed. Update the driver.");
        }
    }

    /// <summary>
    /// System.Numerics keeps the translation in the fourth row, while the shader's view * position
    /// needs it in the fourth column.
    /// </summary>
    public void SetView(Matrix4x4 viewProjection) => Rlgl.SetUniformMatrix(view, Matrix4x4.Transpose(viewProjection));

    public void SetBlend(BlendMode mode)
    {
        // The enum's numbers must agree with the values that the fragment shader tests.
        int value = (int)mode;
        Rlgl.SetUniform(blend, &value, (int)ShaderUniformDataType.Int, 1);
    }
}
