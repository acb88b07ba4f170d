using Raylib_cs;

namespace Desktop;

/// <summary>The program on the graphics card that paints meshes of one kind.</summary>
internal sealed unsafe class MeshProgram : CardProgram
{
    private const string Corners = """
        #version 330
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec2 place;
        layout(location = 2) in vec4 color;
        layout(location = 3) in vec3 normal;
        layout(location = 4) in vec4 bones;
        layout(location = 5) in vec4 shares;
        layout(location = 6) in vec4 coat;
        uniform mat4 view;
        uniform mat4 places[60];
        uniform int bends;
        uniform vec4 eye;
        uniform vec4 tint;
        uniform vec4 spread;
        uniform vec4 rim;
        uniform float rimPower;
        uniform float lit;
        uniform vec3 toLight;
        uniform vec3 shadow;
        out vec2 uv;
        out vec4 ink;
        out vec3 mask;
        out vec4 shade;
        out float edge;
        void main()
        {
            mat4 at = places[0];
            if (bends != 0)
            {
                at = places[int(bones.x)] * shares.x + places[int(bones.y)] * shares.y + places[int(bones.z)] * shares.z + places[int(bones.w)] * shares.w;
            }
            vec4 world = vec4(position, 1.0) * at;
            // Stretched surfaces face another way than their stretched directions: these follow the sides.
            mat3 turn = transpose(mat3(at));
            vec3 facing = cross(turn[1], turn[2]) * normal.x + cross(turn[2], turn[0]) * normal.y + cross(turn[0], turn[1]) * normal.z;
            facing = normalize(facing * sign(dot(turn[0], cross(turn[1], turn[2]))));
            vec3 toEye = normalize(eye.xyz - world.xyz * eye.w);
            vec3 light = mix(vec3(1.0), mix(shadow, vec3(1.0), dot(facing, toLight) * 0.5 + 0.5), lit);
            uv = place * spread.xy + spread.zw;
            ink = color;
            mask = coat.rgb;
            shade = vec4(tint.rgb * light, tint.a);
            edge = rim.a * pow(1.0 - clamp(dot(facing, toEye), 0.0, 1.0), rimPower);
            gl_Position = world * view;
        }
        """;

    private const string Pixels = """
        #version 330
        in vec2 uv;
        in vec4 ink;
        in vec3 mask;
        in vec4 shade;
        in float edge;
        uniform sampler2D picture;
        uniform sampler2D layers[8];
        uniform vec3 tints[3];
        uniform vec4 rim;
        uniform int blend; // BlendMode: 1 adds light, 2 is opaque
        uniform int hasMask;
        out vec4 result;
        vec4 surface();
        void main()
        {
            vec4 seen = surface();
            if (blend == 2)
            {
                result = vec4(mix(seen.rgb / max(seen.a, 0.004) * shade.rgb, rim.rgb, edge), 1.0);
                return;
            }
            result = vec4(mix(seen.rgb * shade.rgb, rim.rgb * seen.a, edge), seen.a) * shade.a;
            if (result.a <= 0.0)
            {
                discard;
            }
            result.a *= blend == 1 ? 0.0 : 1.0;
        }
        vec4 paint()
        {
            return texture(picture, uv, -0.5) * vec4(ink.rgb * ink.a, ink.a);
        }

        """;

    private const string Plain = "vec4 surface() { return paint(); }";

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
            vec3 seen = (skin.rgb + 1.0 - skin.a) * tints[0];
            seen = over(seen, masked(texture(layers[0], uv), texture(layers[1], uv), tints[0]));
            seen = over(seen, masked(texture(layers[2], uv), texture(layers[3], uv), tints[1]));
            seen = over(seen, texture(layers[4], uv));
            vec4 decal = texture(layers[5], uv);
            seen = over(seen, vec4(decal.rgb * tints[2], decal.a));
            seen += texture(layers[6], uv).rgb;
            return vec4(over(seen, texture(layers[7], uv)), 1.0);
        }
        """;

    private const string Pet = """
        vec4 surface()
        {
            vec3 share = hasMask != 0 ? texture(layers[0], uv).rgb : mask;
            vec3 coat = tints[0] * share.r + tints[1] * share.g + tints[2] * share.b + ink.rgb * max(0.0, 1.0 - share.r - share.g - share.b);
            vec4 seen = texture(picture, uv, -0.5);
            return vec4(seen.rgb * coat, seen.a);
        }
        """;

    private readonly Dictionary<string, int> places = [];

    public MeshProgram(SurfaceKind kind)
        : base(Corners, Pixels + (kind switch { SurfaceKind.Avatar => Avatar, SurfaceKind.Pet => Pet, _ => Plain }))
    {
        Take();
        if (PlaceOf("view") < 0)
        {
            EngineLog.Error($"The graphics driver did not accept the program that paints {kind} surfaces; they stay invisible. Update the driver.");
        }
        for (int i = 0; i < 8; i++)
        {
            Set($"layers[{i}]", i + 1);
        }
        Set("toLight", SurfaceLight.ToLight);
        Set("shadow", SurfaceLight.Shade);
    }

    /// <summary>Matrices stand in rows here and there, as the program counts on.</summary>
    public void Set(string name, ReadOnlySpan<Matrix4x4> values)
    {
        fixed (Matrix4x4* data = values)
        {
            Rlgl.SetUniformMatrices(PlaceOf(name), data, values.Length);
        }
    }

    public void Set(string name, Vector4 value) => Set(name, &value, ShaderUniformDataType.Vec4);

    public void Set(string name, Vector3 value) => Set(name, &value, ShaderUniformDataType.Vec3);

    public void Set(string name, float value) => Set(name, &value, ShaderUniformDataType.Float);

    public void Set(string name, int value) => Set(name, &value, ShaderUniformDataType.Int);

    private void Set(string name, void* value, ShaderUniformDataType type) => Rlgl.SetUniform(PlaceOf(name), value, (int)type, 1);

    private int PlaceOf(string name)
    {
        if (!places.TryGetValue(name, out int place))
        {
            place = Find(name);
            places.Add(name, place);
        }
        return place;
    }
}
