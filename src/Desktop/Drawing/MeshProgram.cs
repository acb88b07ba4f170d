/*
 * Builds the shader for one kind of surface and sets its inputs by name. The vertex shader and the
 * main part of the fragment shader are shared; the latter only declares surface(), and the
 * constructor appends the text that defines it for the kind. The constructor also sets what stays
 * the same for the program's lifetime, namely texture slots and light, while MeshPainter sets the
 * rest for passes and meshes. Values go to the program in use, so Use must come before Set.
 */
using Raylib_cs;

namespace Desktop;

/// <summary>The shader that draws meshes with one kind of surface.</summary>
internal sealed unsafe class MeshProgram : ShaderProgram
{
    /// <summary>
    /// A mesh without bones uses only matrices[0]; a skinned one blends four of at most 60. The
    /// fourth component of camera chooses between a position (1) and a fixed direction (0). Light
    /// runs from shadowColor on the side turned away to white on the side facing it, and is halfway
    /// where the normal is perpendicular to it. The rim grows towards the outline: if normal and
    /// view direction have a dot product of 0.5 and rimPower is 2, it is 0.25 times the alpha of
    /// rim.
    /// </summary>
    private const string VertexShader = """
        #version 330
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec2 texCoord;
        layout(location = 2) in vec4 color;
        layout(location = 3) in vec3 normal;
        layout(location = 4) in vec4 boneIndices;
        layout(location = 5) in vec4 weights;
        layout(location = 6) in vec4 maskColor;
        uniform mat4 view;
        uniform mat4 matrices[60];
        uniform int isSkinned;
        uniform vec4 camera;
        uniform vec4 tint;
        uniform vec4 textureTransform;
        uniform vec4 rim;
        uniform float rimPower;
        uniform float lightAmount;
        uniform vec3 lightDirection;
        uniform vec3 shadowColor;
        out vec2 uv;
        out vec4 vertexColor;
        out vec3 mask;
        out vec4 litTint;
        out float rimAmount;
        void main()
        {
            mat4 toWorld = matrices[0];
            if (isSkinned != 0)
            {
                toWorld = matrices[int(boneIndices.x)] * weights.x + matrices[int(boneIndices.y)] * weights.y
                    + matrices[int(boneIndices.z)] * weights.z + matrices[int(boneIndices.w)] * weights.w;
            }
            vec4 world = vec4(position, 1.0) * toWorld;
            // Cross products of the axes keep normals perpendicular to the surface when the scale is not uniform.
            mat3 axes = transpose(mat3(toWorld));
            vec3 worldNormal = cross(axes[1], axes[2]) * normal.x + cross(axes[2], axes[0]) * normal.y + cross(axes[0], axes[1]) * normal.z;
            worldNormal = normalize(worldNormal * sign(dot(axes[0], cross(axes[1], axes[2]))));
            vec3 toCamera = normalize(camera.xyz - world.xyz * camera.w);
            vec3 light = mix(vec3(1.0), mix(shadowColor, vec3(1.0), dot(worldNormal, lightDirection) * 0.5 + 0.5), lightAmount);
            uv = texCoord * textureTransform.xy + textureTransform.zw;
            vertexColor = color;
            mask = maskColor.rgb;
            litTint = vec4(tint.rgb * light, tint.a);
            rimAmount = rim.a * pow(1.0 - clamp(dot(worldNormal, toCamera), 0.0, 1.0), rimPower);
            gl_Position = world * view;
        }
        """;

    /// <summary>
    /// Expects a premultiplied colour from surface(). The rim colour is therefore multiplied by the
    /// texel's alpha, and the opaque mode divides by it, with 0.004 as the least divisor to avoid
    /// dividing by zero. For added light the alpha becomes 0, so that blending keeps all of the
    /// background.
    /// </summary>
    private const string FragmentShader = """
        #version 330
        in vec2 uv;
        in vec4 vertexColor;
        in vec3 mask;
        in vec4 litTint;
        in float rimAmount;
        uniform sampler2D mainTexture;
        uniform sampler2D layers[8];
        uniform vec3 tints[3];
        uniform vec4 rim;
        uniform int blend; // BlendMode: 1 adds light, 2 is opaque
        uniform int hasMask;
        out vec4 result;
        vec4 surface();
        void main()
        {
            vec4 texel = surface();
            if (blend == 2)
            {
                result = vec4(mix(texel.rgb / max(texel.a, 0.004) * litTint.rgb, rim.rgb, rimAmount), 1.0);
                return;
            }
            result = vec4(mix(texel.rgb * litTint.rgb, rim.rgb * texel.a, rimAmount), texel.a) * litTint.a;
            if (result.a <= 0.0)
            {
                discard;
            }
            result.a *= blend == 1 ? 0.0 : 1.0;
        }
        vec4 paint()
        {
            return texture(mainTexture, uv, -0.5) * vec4(vertexColor.rgb * vertexColor.a, vertexColor.a);
        }

        """;

    private const string Plain = "vec4 surface() { return paint(); }";

    /// <summary>
    /// Stacks the layers from bottom to top. Where the skin is transparent, the bare first tint
    /// shows. Layers 0 and 2 are tinted as far as the red of the masks in layers 1 and 3 allows;
    /// layer 5 is tinted entirely, and layer 6 is added as light. MeshPainter binds a transparent
    /// texture for a missing layer, which leaves the colour below as it is.
    /// </summary>
    private const string Avatar = """
        vec3 over(vec3 below, vec4 above)
        {
            return below * (1.0 - above.a) + above.rgb;
        }
        vec4 masked(vec4 layer, vec4 mask, vec3 tint)
        {
            return vec4(layer.rgb * mix(vec3(1.0), tint, mask.r), layer.a);
        }
        vec4 surface()
        {
            vec4 skin = paint();
            vec3 texel = (skin.rgb + 1.0 - skin.a) * tints[0];
            texel = over(texel, masked(texture(layers[0], uv), texture(layers[1], uv), tints[0]));
            texel = over(texel, masked(texture(layers[2], uv), texture(layers[3], uv), tints[1]));
            texel = over(texel, texture(layers[4], uv));
            vec4 decal = texture(layers[5], uv);
            texel = over(texel, vec4(decal.rgb * tints[2], decal.a));
            texel += texture(layers[6], uv).rgb;
            return vec4(over(texel, texture(layers[7], uv)), 1.0);
        }
        """;

    /// <summary>
    /// The mask's channels are the shares of the three tints, and the vertex colour gets the rest:
    /// shares of 0.5, 0.25 and 0 leave it 0.25. The mask comes from layer 0 or, without one, from
    /// the vertices.
    /// </summary>
    private const string Pet = """
        vec4 surface()
        {
            vec3 share = hasMask != 0 ? texture(layers[0], uv).rgb : mask;
            vec3 coat = tints[0] * share.r + tints[1] * share.g + tints[2] * share.b + vertexColor.rgb * max(0.0, 1.0 - share.r - share.g - share.b);
            vec4 texel = texture(mainTexture, uv, -0.5);
            return vec4(texel.rgb * coat, texel.a);
        }
        """;

    /// <summary>
    /// Locations by name, so that the driver is asked only once for each. Negative results are kept
    /// too.
    /// </summary>
    private readonly Dictionary<string, int> locations = [];

    public MeshProgram(SurfaceKind kind)
        : base(VertexShader, FragmentShader + (kind switch { SurfaceKind.Avatar => Avatar, SurfaceKind.Pet => Pet, _ => Plain }))
    {
        Use();
        if (GetUniformLocation("view") < 0)
        {
            EngineLog.Error($"The graphics driver can't use the shader for {kind} surfaces; they stay invisible. Update the driver.");
        }
        for (int i = 0; i < 8; i++)
        {
            // Slot 0 belongs to the main texture, so layer i reads slot i + 1, where
            // MeshPainter.SetLayers binds it.
            Set($"layers[{i}]", i + 1);
        }
        Set("lightDirection", SurfaceLight.ToLight);
        Set("shadowColor", SurfaceLight.Shade);
    }

    /// <summary>Sets matrices. They have the same rows in the shader, which therefore multiplies vectors from the left.</summary>
    public void Set(string name, ReadOnlySpan<Matrix4x4> values)
    {
        fixed (Matrix4x4* data = values)
        {
            Rlgl.SetUniformMatrices(GetUniformLocation(name), data, values.Length);
        }
    }

    public void Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4);

    public void Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3);

    public void Set(string name, float value) => Set(name, &value, ShaderUniformDataType.Float);

    public void Set(string name, int value) => Set(name, &value, ShaderUniformDataType.Int);

    /// <summary>
    /// The type must match the declaration in the shader, or OpenGL rejects the value. The pointer
    /// leads to a parameter of the calling overload, which lives until this returns, so nothing
    /// needs pinning.
    /// </summary>
    private void Set(string name, void* value, ShaderUniformDataType type) => Rlgl.SetUniform(GetUniformLocation(name), value, (int)type, 1);

    private int GetUniformLocation(string name)
    {
        if (!locations.TryGetValue(name, out int location))
        {
            location = FindUniform(name);
            locations.Add(name, location);
        }
        return location;
    }
}
