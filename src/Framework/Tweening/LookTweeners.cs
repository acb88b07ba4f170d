/*
 * Tweens that change how an object looks. Each class passes its range to a base class for colours
 * or numbers, and overrides Write to apply a value to its one target.
 */
using System.Globalization;

namespace Veltrix.Tweening;

/// <summary>Changes the colour of a renderer's first material, or of the renderer itself if it has none.</summary>
public sealed class Colour(SceneObject tweenObject, WorldRenderer renderer, Color from, Color to) : TweenerV4(tweenObject, from, to)
{
    protected override void Write(Color value) => renderer.SetColor(value);
}

public sealed class TextMeshColor(SceneObject tweenObject, WorldText textMesh, Color from, Color to) : TweenerV4(tweenObject, from, to)
{
    protected override void Write(Color value) => textMesh.Color = value;
}

public sealed class GraphicColor(SceneObject tweenObject, Graphic uiGraphic, Color from, Color to) : TweenerV4(tweenObject, from, to)
{
    protected override void Write(Color value) => uiGraphic.Color = value;
}

public sealed class Alpha(SceneObject tweenObject, WorldRenderer renderer, float from, float to) : TweenerF(tweenObject, from, to)
{
    /// <summary>
    /// Reaches all materials of a mesh, unlike Colour, which changes just the first.
    /// </summary>
    protected override void Write(float value) => renderer.SetAlpha(value);
}

/// <summary>Counts whole numbers up or down in a text.</summary>
public sealed class Count(SceneObject tweenObject, Action<string> show, float from, float to) : TweenerF(tweenObject, from, to)
{
    /// <summary>
    /// Null until the first write, so that a count starting at 0 is shown too.
    /// </summary>
    private int? mShown;

    protected override void Write(float value)
    {
        // The cast drops the fraction: 9.9 shows 9 when counting up to 10.
        int number = (int)value;
        if (mShown != number)
        {
            mShown = number;
            show(number.ToString(CultureInfo.InvariantCulture));
        }
    }
}
