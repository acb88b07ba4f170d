using Raylib_cs;

namespace Desktop;

/// <summary>Draws meshes that are stored on the graphics card, deformed by their bones.</summary>
internal sealed class MeshPainter(TextureStore textures, MeshStore meshes)
{
    private static readonly string[] TintNames = ["tints[0]", "tints[1]", "tints[2]"];

    /// <summary>The shaders by <see cref="SurfaceKind"/>; each is created when it is first used.</summary>
    private readonly MeshProgram?[] programs = new MeshProgram?[3];
    private readonly uint clearTexture = CreateClearTexture();
    private MeshProgram? activeProgram;
    private Matrix4x4 view;
    private Vector4 eye;
    private bool isUpsideDown;

    /// <summary>Prepares for the meshes of a pass. Render targets are drawn upside down.</summary>
    public void Begin(DrawPass pass, in Matrix4x4 toSurface)
    {
        view = toSurface;
        eye = pass.Eye;
        isUpsideDown = pass.Target != null;
        RestoreSettings();
    }

    /// <summary>Restores the settings that other drawing code expects.</summary>
    public void RestoreSettings()
    {
        if (activeProgram is not null)
        {
            activeProgram = null;
            Rlgl.DisableBackfaceCulling();
            Rlgl.ActiveTextureSlot(0);
        }
    }

    public void Draw(DrawPass pass, in MeshCall call)
    {
        ReadOnlySpan<MeshCopy.Piece> pieces = meshes.GetPieces(call.Mesh);
        SurfaceLook look = call.Look;
        MeshProgram program = UseProgram(look.Kind);
        int boneCount = call.Mesh.Skin?.Bones.Length ?? 0;
        ReadOnlySpan<Matrix4x4> matrices = pass.Matrices.Slice(call.FirstMatrix, Math.Max(boneCount, 1));
        program.Set("matrices", matrices);
        program.Set("isSkinned", boneCount);
        Engine.Color color = look.Color * call.Color;
        program.Set("tint", new Vector4(color.R, color.G, color.B, color.A));
        program.Set("textureTransform", look.TextureTransform);
        program.Set("rim", new Vector4(look.Rim.R, look.Rim.G, look.Rim.B, look.Rim.A));
        program.Set("rimPower", look.RimPower);
        program.Set("lightAmount", look.IsLit ? 1f : 0f);
        program.Set("blend", (int)look.Blend);
        if (look.Kind != SurfaceKind.Plain)
        {
            SetLayers(program, look);
        }
        Rlgl.ActiveTextureSlot(0);
        Rlgl.EnableTexture(textures.GetTextureId(look.Texture));
        // 1 culls the back of the triangles, 0 the front. A mirrored mesh shows the other side of its triangles, and so does a
        // render target, which is drawn upside down.
        Rlgl.SetCullFace(isUpsideDown == matrices[0].GetDeterminant() < 0f ? 1 : 0);
        foreach (MeshCopy.Piece piece in pieces)
        {
            if (piece.Part == call.Part)
            {
                Rlgl.EnableVertexArray(piece.VertexArray);
                unsafe
                {
                    Rlgl.DrawVertexArrayElements(0, piece.IndexCount, null);
                }
            }
        }
    }

    private MeshProgram UseProgram(SurfaceKind kind)
    {
        MeshProgram program = programs[(int)kind] ??= new MeshProgram(kind);
        if (activeProgram != program)
        {
            if (activeProgram is null)
            {
                Rlgl.EnableBackfaceCulling();
            }
            activeProgram = program;
            program.Use();
            program.Set("view", [view]);
            program.Set("camera", eye);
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
            Rlgl.EnableTexture(look.Layers[i] == null ? clearTexture : textures.GetTextureId(look.Layers[i]));
        }
    }

    private static unsafe uint CreateClearTexture()
    {
        uint pixel = 0;
        return Rlgl.LoadTexture(&pixel, 1, 1, PixelFormat.UncompressedR8G8B8A8, 1);
    }
}
