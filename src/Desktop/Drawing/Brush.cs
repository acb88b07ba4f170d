/*
 * Compiles the shaders that colour triangles and changes their inputs between draws. The
 * constructor looks up the view matrix and the blend mode once; SetView and SetBlend then write to
 * whichever program is in use, so Take must come first. The picture comes from texture slot 0,
 * where an unset sampler points.
 */
using Raylib_cs;

namespace Desktop;

/// <summary>The program on the graphics card that colours triangles. Textures are premultiplied, and so is its result.</summary>
internal sealed unsafe class Brush : CardProgram
{
    private const string Corners = """
        #version 330
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec2 place;
        layout(location = 2) in vec4 color;
        uniform mat4 view;
        out vec2 uv;
        out vec4 tint;
        void main()
        {
            uv = place;
            tint = color;
            gl_Position = view * vec4(position, 1.0);
        }
        """;

    // The lookup leans to the sharper one of a reduced picture's two nearest sizes.
    private const string Pixels = """
        #version 330
        in vec2 uv;
        in vec4 tint;
        uniform sampler2D picture;
        uniform int blend;
        out vec4 result;
        void main()
        {
            vec4 texel = texture(picture, uv, -0.5);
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
    private readonly int blend;

    public Brush()
        : base(Corners, Pixels)
    {
        view = Find("view");
        blend = Find("blend");
        // The shaders use both values, so a negative location means that the program was not
        // built.
        if (view < 0 || blend < 0)
        {
            throw new InvalidOperationException("The graphics driver did not accept the game's drawing program; OpenGL 3.3 is needed. Update the driver.");
        }
    }

    /// <summary>
    /// System.Numerics multiplies row vectors from the left, but this shader puts the matrix before
    /// the vector, hence the transposition.
    /// </summary>
    public void SetView(Matrix4x4 viewProjection) => Rlgl.SetUniformMatrix(view, Matrix4x4.Transpose(viewProjection));

    /// <summary>
    /// The shader compares these numbers: 1 zeroes the alpha, so that premultiplied blending only
    /// adds light, and 2 divides the colour by its alpha and draws it opaque.
    /// </summary>
    public void SetBlend(BlendMode mode)
    {
        int value = (int)mode;
        Rlgl.SetUniform(blend, &value, (int)ShaderUniformDataType.Int, 1);
    }
}
