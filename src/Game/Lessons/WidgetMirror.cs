using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A copy of a widget on another screen that lies exactly over it and looks like it from frame to frame. The pointer goes through it.</summary>
public sealed class WidgetMirror
{
    private readonly UI mScreen;
    private UIWidget mCopy;

    public WidgetMirror(UIWidget original, UI screen)
    {
        mScreen = screen;
        pOriginal = original;
        mCopy = Copy();
    }

    public UIWidget pOriginal { get; }

    /// <summary>The middle of the copy on its screen.</summary>
    public Vector2 pMiddle => mCopy.pRectTransform.AnchoredPosition;

    public Vector2 pSize => mCopy.pRectTransform.Size * new Vector2(mCopy.pLocalScale.X, mCopy.pLocalScale.Y);

    /// <summary>Takes over where the original is and what it looks like.</summary>
    public void Follow()
    {
        if (!TakeOverBelow(pOriginal.Transform, mCopy.Transform))
        {
            // The original consists of other parts now.
            Remove();
            mCopy = Copy();
            TakeOverBelow(pOriginal.Transform, mCopy.Transform);
        }
        TakeOverLook(pOriginal.Owner, mCopy.Owner);
        ElementRect original = pOriginal.pRectTransform;
        ElementRect place = mCopy.pRectTransform;
        place.AnchorMin = place.AnchorMax = place.Pivot = new Vector2(0.5f);
        place.SizeDelta = original.Size;
        place.LocalScale = original.WorldScale / mScreen.pRectTransform.WorldScale;
        place.LocalRotation = original.Rotation;
        place.AnchoredPosition = ScreenPlaces.ToLocal(mScreen.pRectTransform, ScreenPlaces.MiddleOf(original));
    }

    public void Remove() => mScreen.RemoveWidget(mCopy);

    private static bool TakeOverBelow(Transform original, Transform copy)
    {
        if (original.ChildCount != copy.ChildCount)
        {
            return false;
        }
        for (int i = 0; i < original.ChildCount; i++)
        {
            Transform from = original.ChildAt(i);
            Transform to = copy.ChildAt(i);
            TakeOverPlace(from, to);
            TakeOverLook(from.Owner, to.Owner);
            if (!TakeOverBelow(from, to))
            {
                return false;
            }
        }
        return true;
    }

    private static void TakeOverPlace(Transform original, Transform copy)
    {
        copy.Owner.IsActive = original.Owner.IsActive;
        copy.LocalScale = original.LocalScale;
        copy.LocalRotation = original.LocalRotation;
        if (original is ElementRect from && copy is ElementRect to)
        {
            to.AnchorMin = from.AnchorMin;
            to.AnchorMax = from.AnchorMax;
            to.Pivot = from.Pivot;
            to.SizeDelta = from.SizeDelta;
            to.AnchoredPosition = from.AnchoredPosition;
        }
    }

    private static void TakeOverLook(SceneObject original, SceneObject copy)
    {
        if (!original.TryGet(out Graphic? from) || !copy.TryGet(out Graphic? to))
        {
            return;
        }
        to.Enabled = from.Enabled;
        to.Color = from.Color;
        to.Tint = from.Tint;
        if (from is ImageElement image && to is ImageElement imageCopy)
        {
            imageCopy.Sprite = image.Sprite;
        }
        else if (from is RawImageElement picture && to is RawImageElement pictureCopy)
        {
            pictureCopy.Texture = picture.Texture;
        }
        else if (from is TextElement text && to is TextElement textCopy)
        {
            textCopy.Text = text.Text;
        }
    }

    private UIWidget Copy()
    {
        UIWidget copy = pOriginal.Duplicate();
        mScreen.AddWidget(copy);
        foreach (Component part in copy.Owner.GetAllBelow<Component>(includeInactive: true))
        {
            // Nothing moves or answers by itself.
            part.Enabled = part is Graphic or Transform or ClipMask or GroupAlpha;
        }
        GroupAlpha group = copy.TryGet(out GroupAlpha? own) ? own : copy.Owner.Add<GroupAlpha>();
        group.CatchesPointer = false;
        return copy;
    }
}
