/*
 * Duplicates a widget onto another screen and keeps the duplicate in step with its original. The
 * constructor only creates the duplicate, so Follow has to run before the centre and size are
 * read. Follow walks both hierarchies in parallel, pairing children by index, and then places the
 * root by converting the original's screen position. The owner must call Remove at the end, as
 * SpotlightTutorial does when its highlight goes.
 */
using Veltrix.Ui;

namespace Brindlemoor.Tutorials;

/// <summary>A copy of a widget on another screen, exactly above the original. <see cref="Follow"/> updates it each frame. It ignores the pointer.</summary>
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

    /// <summary>Centre of the copy in the coordinates of its screen.</summary>
    public Vector2 pCenter => mCopy.pRectTransform.AnchoredPosition;

    /// <summary>
    /// Includes the scale set by Follow: a 200 x 100 original at half the screen's scale gives 100
    /// x 50.
    /// </summary>
    public Vector2 pSize => mCopy.pRectTransform.Size * new Vector2(mCopy.pLocalScale.X, mCopy.pLocalScale.Y);

    /// <summary>Copies the position and the look of the original.</summary>
    public void Follow()
    {
        // A failed walk may already have updated some children, which doesn't matter because the
        // whole copy is then replaced.
        if (!TryCopyChildren(pOriginal.Transform, mCopy.Transform))
        {
            // The original has gained or lost child objects.
            Remove();
            mCopy = Copy();
            TryCopyChildren(pOriginal.Transform, mCopy.Transform);
        }
        CopyAppearance(pOriginal.Owner, mCopy.Owner);
        ElementRect original = pOriginal.pRectTransform;
        ElementRect copyRect = mCopy.pRectTransform;
        // With both anchors at one point, SizeDelta is the size itself, and the central pivot
        // makes AnchoredPosition the centre.
        copyRect.AnchorMin = copyRect.AnchorMax = copyRect.Pivot = new Vector2(0.5f);
        copyRect.SizeDelta = original.Size;
        // Dividing cancels the scale that the copy inherits from its new screen: world scale 2 on
        // a screen of scale 0.5 needs a local scale of 4.
        copyRect.LocalScale = original.WorldScale / mScreen.pRectTransform.WorldScale;
        copyRect.LocalRotation = original.Rotation;
        copyRect.AnchoredPosition = ScreenCoordinates.ToLocal(mScreen.pRectTransform, ScreenCoordinates.GetCenter(original));
    }

    public void Remove() => mScreen.RemoveWidget(mCopy);

    private static bool TryCopyChildren(Transform original, Transform copy)
    {
        if (original.ChildCount != copy.ChildCount)
        {
            return false;
        }
        for (int i = 0; i < original.ChildCount; i++)
        {
            Transform source = original.ChildAt(i);
            Transform target = copy.ChildAt(i);
            CopyLayout(source, target);
            CopyAppearance(source.Owner, target.Owner);
            if (!TryCopyChildren(source, target))
            {
                return false;
            }
        }
        return true;
    }

    private static void CopyLayout(Transform original, Transform copy)
    {
        // Children keep their local values because their parents are mirrored too; only the root
        // needs converting.
        copy.Owner.IsActive = original.Owner.IsActive;
        copy.LocalScale = original.LocalScale;
        copy.LocalRotation = original.LocalRotation;
        if (original is ElementRect source && copy is ElementRect target)
        {
            target.AnchorMin = source.AnchorMin;
            target.AnchorMax = source.AnchorMax;
            target.Pivot = source.Pivot;
            target.SizeDelta = source.SizeDelta;
            target.AnchoredPosition = source.AnchoredPosition;
        }
    }

    private static void CopyAppearance(SceneObject original, SceneObject copy)
    {
        if (!original.TryGet(out Graphic? source) || !copy.TryGet(out Graphic? target))
        {
            return;
        }
        target.Enabled = source.Enabled;
        target.Color = source.Color;
        target.Tint = source.Tint;
        if (source is ImageElement image && target is ImageElement imageCopy)
        {
            imageCopy.Sprite = image.Sprite;
        }
        else if (source is RawImageElement picture && target is RawImageElement pictureCopy)
        {
            pictureCopy.Texture = picture.Texture;
        }
        else if (source is TextElement text && target is TextElement textCopy)
        {
            textCopy.Text = text.Text;
        }
    }

    private UIWidget Copy()
    {
        UIWidget copy = pOriginal.Duplicate();
        mScreen.AddWidget(copy);
        // Inactive objects are included because CopyLayout may activate them later.
        foreach (Component component in copy.Owner.GetAllBelow<Component>(includeInactive: true))
        {
            // Only what draws the copy stays enabled, so that it doesn't move or react by itself.
            component.Enabled = component is Graphic or Transform or ClipMask or ElementGroup;
        }
        ElementGroup group = copy.TryGet(out ElementGroup? existingGroup) ? existingGroup : copy.Owner.Add<ElementGroup>();
        // The copy covers the original, so if it caught the pointer, taps and the reach test in
        // PointerTutorial would hit it instead.
        group.CatchesPointer = false;
        return copy;
    }
}
