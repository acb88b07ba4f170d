namespace Engine;

public partial class Transform
{
    /// <summary>Copies the position, rotation and scale of another transform, relative to the parents.</summary>
    internal void CopyLocalPlacement(Transform other)
    {
        localRotation = other.localRotation;
        localScale = other.localScale;
        if (this is ElementRect rect && other is ElementRect original)
        {
            rect.AnchorMin = original.AnchorMin;
            rect.AnchorMax = original.AnchorMax;
            rect.Pivot = original.Pivot;
            rect.AnchoredPosition = original.AnchoredPosition;
            rect.SizeDelta = original.SizeDelta;
            float z = original.LocalPosition.Z;
            if (z != 0f)
            {
                rect.LocalPosition = rect.LocalPosition with { Z = z };
            }
        }
        else
        {
            localPosition = other.localPosition;
        }
    }

    /// <summary>Copies the position, rotation and scale of another transform in the world.</summary>
    internal void CopyWorldPlacement(Transform other) => PlaceInWorld(other.Position, other.Rotation, other.WorldScale);
}
