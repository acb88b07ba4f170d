namespace Engine;

public partial class Transform
{
    /// <summary>Takes the same place relative to the parent as another has to its own.</summary>
    internal void PlaceLike(Transform other)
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

    /// <summary>Takes the same place in the world as another.</summary>
    internal void TakeWorldPlacement(Transform other) => PlaceInWorld(other.Position, other.Rotation, other.WorldScale);
}
