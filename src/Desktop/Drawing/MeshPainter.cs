using Raylib_cs;

namespace Desktop;

/// <summary>Draws meshes that the graphics card keeps, bent by their bones.</summary>
internal sealed class MeshPainter(TextureStore textures, MeshStore meshes)
{
    private static readonly string[] TintNames = ["tints[0]", "tints[1]", "tints[2]"];

    private readonly MeshProgram?[] programs = new MeshProgram?[3];
    private readonly uint nothing = MakeClearPixel();
    private MeshProgram? taken;
    private Matrix4x4 view;
    private Vector4 eye;
    private bool isUpsideDown;

    /// <summary>Begins a pass; targets are drawn upside down.</summary>
    public void Begin(DrawPass pass, in Matrix4x4 toSurface)
    {
        view = toSurface;
        eye = pass.Eye;
        isUpsideDown = pass.Target != null;
        Pause();
    }

    /// <summary>Lets others draw in between.</summary>
    public void Pause()
    {
        if (taken is not null)
        {
            taken = null;
            Rlgl.DisableBackfaceCulling();
            Rlgl.ActiveTextureSlot(0);
        }
    }

    public void Draw(DrawPass pass, in MeshCall call)
    {
        ReadOnlySpan<MeshCopy.Piece> pieces = meshes.Ready(call.Mesh);
        SurfaceLook look = call.Look;
        MeshProgram program = Take(look.Kind);
        int bones = call.Mesh.Skin?.Bones.Length ?? 0;
        ReadOnlySpan<Matrix4x4> places = pass.Places.Slice(call.FirstPlace, Math.Max(bones, 1));
        program.Set("places", places);
        program.Set("bends", bones);
        Engine.Color color = look.Color * call.Color;
        program.Set("tint", new Vector4(color.R, color.G, color.B, color.A));
        program.Set("spread", look.Spread);
        program.Set("rim", new Vector4(look.Rim.R, look.Rim.G, look.Rim.B, look.Rim.A));
        program.Set("rimPower", look.RimPower);
        program.Set("lit", look.IsLit ? 1f : 0f);
        program.Set("blend", (int)look.Blend);
        if (look.Kind != SurfaceKind.Plain)
        {
            SetLayers(program, look);
        }
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(textures.Ready(look.Texture));
        // A mirrored mesh shows the other side of its triangles.
        Rlgl.SetCullFace(isUpsideDown == places[0].GetDeterminant() < 0f ? 1 : 0);
        foreach (MeshCopy.Piece piece in pieces)
        {
            if (piece.Part == call.Part)
            {
                Rlgl.EnableVertexArray(piece.Layout);
                unsafe
                {
                    Rlgl.DrawVertexArrayElements(0, piece.IndexCount, null);
                }
            }
        }
    }

    private MeshProgram Take(SurfaceKind kind)
    {
        MeshProgram program = programs[(int)kind] ??= new MeshProgram(kind);
        if (taken != program)
        {
            if (taken is null)
            {
                Rlgl.EnableBackfaceCulling();
            }
            taken = program;
            program.Take();
            program.Set("view", [view]);
            program.Set("eye", eye);
        }
        return program;
    }

    private void SetLayers(MeshProgram program, SurfaceLook look)
    {
        for (int i = 0; i < look.Tints.Length; i++)
        {
            program.Set(TintNames[i], new Vector3(look.Tints[i].R, look.Tints[i].G, look.Tints[i].B));
        }
        program.Set("hasMask", look.Layers[0] == null ? 0 : 1);
        for (int i = 0; i < look.Layers.Length; i++)
        {
            Rlgl.ActiveTextureSlot(i + 1);
            Rlgl.EnableTexture(look.Layers[i] == null ? nothing : textures.Ready(look.Layers[i]));
        }
    }

    private static unsafe uint MakeClearPixel()
    {
        uint pixel = 0;
        return Rlgl.LoadTexture(&pixel, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
    }
}
