namespace Veltrix.Graphics;

// Filling an outlined area.
public partial class Bitmap
{
    /// <summary>
    /// Fills the area around a point with a pattern and updates the texture. The area ends where <paramref name="outline"/> has less
    /// red than <paramref name="borderTolerance"/>, and at the rectangle if that has a width.
    /// </summary>
    public void FloodFill(Bitmap source, Bitmap outline, int x, int y, Rect boundingRect, float borderTolerance)
    {
        var isFilled = new bool[_Width * _Height];
        var openPixels = new Stack<(int X, int Y)>([(x, y)]);
        while (openPixels.TryPop(out (int X, int Y) point))
        {
            FillColumn(point.X, point.Y);
        }
        for (int i = 0; i < isFilled.Length && source._Colors.Length > 0; i++)
        {
            if (isFilled[i])
            {
                _Colors[i] = source.GetPixel(i % _Width % source._Width, i / _Width % source._Height);
            }
        }
        Apply();

        bool IsOpen(int px, int py) =>
            Contains(px, py) && !isFilled[px + (py * _Width)]
            && (boundingRect.Width <= 0f || boundingRect.Contains(new Vector2(px, py)))
            && outline.GetPixel(px, py).R >= borderTolerance;

        // Fills the column up and down as far as the area reaches. On both sides it adds the first pixel of each further part of the
        // area.
        void FillColumn(int px, int py)
        {
            while (IsOpen(px, py) && IsOpen(px, py - 1))
            {
                py--;
            }
            bool wasLeftOpen = false;
            bool wasRightOpen = false;
            for (; IsOpen(px, py); py++)
            {
                isFilled[px + (py * _Width)] = true;
                AddFirstOpenPixel(px - 1, py, ref wasLeftOpen);
                AddFirstOpenPixel(px + 1, py, ref wasRightOpen);
            }
        }

        void AddFirstOpenPixel(int px, int py, ref bool wasOpen)
        {
            bool isOpen = IsOpen(px, py);
            if (isOpen && !wasOpen)
            {
                openPixels.Push((px, py));
            }
            wasOpen = isOpen;
        }
    }
}
