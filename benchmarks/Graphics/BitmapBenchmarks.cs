/*
 * Blends one generated picture onto another four times per call, each time with another pair of
 * color and alpha operations.
 */
using Veltrix.Graphics;

namespace Benchmarks.Graphics;

/// <summary>Measures composing a pet's coat: four blends over a whole picture of 512 x 512 pixels.</summary>
[MemoryDiagnoser(displayGenColumns: false)]
public class BitmapBenchmarks
{
    private const int Size = 512;

    private static readonly (BlendOp Color, BlendOp Alpha)[] Layers =
    [
        (BlendOp.REPLACE, BlendOp.REPLACE), (BlendOp.USEALPHA, BlendOp.NONE), (BlendOp.OVERLAY, BlendOp.NONE), (BlendOp.MULTIPLY, BlendOp.NONE),
    ];

    private readonly Bitmap coat = Make(0.3f);
    private readonly Bitmap layer = Make(0.9f);

    [Benchmark]
    public void Blend4()
    {
        foreach ((BlendOp color, BlendOp alpha) in Layers)
        {
            // The blend mode is set on the source picture, so it has to change before each blit.
            // The first pair replaces color and alpha, so a call doesn't build on the result of
            // the previous one.
            layer.SetBlendMode(color, alpha, RepeatMode.STAMP);
            layer.BlitTo(coat, 0, 0);
        }
    }

    private static Bitmap Make(float shade)
    {
        var picture = new Bitmap("Picture", Size, Size, c: false, default);
        for (int i = 0; i < Size * Size; i++)
        {
            // Column and row come from one index: 1000 is x 488, y 1.
            picture.SetPixel(i % Size, i / Size, new Color(shade, i % Size / (float)Size, i / Size / (float)Size, 0.5f));
        }
        return picture;
    }
}
