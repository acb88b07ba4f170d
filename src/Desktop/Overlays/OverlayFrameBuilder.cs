/*
 * Turns ImGui's indexed command lists into a single DrawPass that the engine's painter can draw.
 * The constructor creates the ImGui context, so an instance must exist before other ImGui calls
 * are made. Draw walks the commands in order, and Add copies the triangles of each into a scratch
 * buffer that all commands share. The returned frame is reused and cleared by the next Draw.
 */
using ImGuiNET;

namespace Desktop;

/// <summary>Converts the overlay library's draw data into a frame of the engine.</summary>
internal sealed unsafe class OverlayFrameBuilder
{
    private readonly DrawFrame frame = new();
    private readonly Texture fontTexture;
    private Vertex[] buffer = new Vertex[4096];
    private int[] ascendingIndices = [];

    public OverlayFrameBuilder()
    {
        ImGui.CreateContext();
        ImGuiIOPtr io = ImGui.GetIO();
        // Keeps the library from saving window positions in a file beside the program.
        io.NativePtr->IniFilename = null;
        // On Macs, too, the engine reports the Command key as Ctrl.
        io.ConfigMacOSXBehaviors = false;
        // Add honours VtxOffset, so a list may hold more than 65,536 vertices although its indices
        // have 16 bits.
        io.BackendFlags |= ImGuiBackendFlags.RendererHasVtxOffset;
        io.Fonts.GetTexDataAsRGBA32(out nint pixels, out int width, out int height);
        fontTexture = new Texture(width, height, new ReadOnlySpan<byte>((void*)pixels, width * height * 4).ToArray(), "overlay letters");
    }

    public DrawFrame Draw(ImDrawDataPtr data)
    {
        frame.Clear();
        DrawPass pass = frame.AddPass();
        pass.Viewport = new Rect(0f, 0f, data.DisplaySize.X, data.DisplaySize.Y);
        // Bottom and top are swapped because ImGui's y grows downwards: at 800 x 600, (0, 0)
        // becomes (-1, 1), the upper left corner.
        pass.ViewProjection = Matrix4x4.CreateOrthographicOffCenter(0f, data.DisplaySize.X, data.DisplaySize.Y, 0f, -1f, 1f);
        for (int l = 0; l < data.CmdListsCount; l++)
        {
            ImDrawListPtr list = data.CmdListsRange[l];
            for (int c = 0; c < list.CmdBuffer.Size; c++)
            {
                Add(pass, list, list.CmdBuffer[c]);
            }
        }
        return frame;
    }

    private void Add(DrawPass pass, ImDrawListPtr list, ImDrawCmdPtr command)
    {
        int count = (int)command.ElemCount;
        EnsureCapacity(count);
        // Both offsets count elements, not bytes, so the pointers are cast before they are added.
        var vertices = (ImDrawVert*)list.VtxBuffer.Data + command.VtxOffset;
        ushort* indices = (ushort*)list.IdxBuffer.Data + command.IdxOffset;
        for (int i = 0; i < count; i++)
        {
            ImDrawVert vertex = vertices[indices[i]];
            buffer[i] = new Vertex(new Vector3(vertex.pos, 0f), vertex.uv, vertex.col);
        }
        // ClipRect holds two corners, not a size: (10, 20, 110, 70) becomes a 100 x 50 rectangle
        // at (10, 20).
        Vector4 clip = command.ClipRect;
        pass.Append(
            buffer.AsSpan(0, count),
            ascendingIndices.AsSpan(0, count),
            fontTexture,
            BlendMode.Normal,
            new Rect(clip.X, clip.Y, clip.Z - clip.X, clip.W - clip.Y));
    }

    private void EnsureCapacity(int count)
    {
        if (buffer.Length < count)
        {
            // The old vertices can be dropped, since Add fills the buffer from the start for each
            // command.
            buffer = new Vertex[Math.Max(count, buffer.Length * 2)];
        }
        // Also true at the first call, when the buffer has 4096 entries and the index array none.
        if (ascendingIndices.Length < buffer.Length)
        {
            // The vertices are copied in drawing order, so their indices are 0, 1, 2 and so on.
            ascendingIndices = new int[buffer.Length];
            for (int i = 0; i < ascendingIndices.Length; i++)
            {
                ascendingIndices[i] = i;
            }
        }
    }
}
