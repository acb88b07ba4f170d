/*
 * Passes position, scale and size through to the element's rectangle, and looks up child widgets
 * by name or index. Nothing is cached, so the values are those of the rectangle at the time of the
 * call.
 */
namespace Veltrix.Ui;

public abstract partial class UIBase
{
    public Vector3 pLocalPosition
    {
        get => pRectTransform.LocalPosition;
        set => pRectTransform.LocalPosition = value;
    }

    public Vector3 pAnchoredPosition
    {
        get => new(pRectTransform.AnchoredPosition, 0f);
        // Z is dropped here and reads back as 0: setting (3, 4, 5) gives (3, 4, 0).
        set => pRectTransform.AnchoredPosition = new Vector2(value.X, value.Y);
    }

    public Vector3 pPosition
    {
        get => pRectTransform.Position;
        set => pRectTransform.Position = value;
    }

    public Vector3 pLocalScale
    {
        get => pRectTransform.LocalScale;
        set => pRectTransform.LocalScale = value;
    }

    public Vector2 pSize
    {
        get => pRectTransform.SizeDelta;
        set => pRectTransform.SizeDelta = value;
    }

    /// <summary>
    /// Uses X and Y of pPosition as they are, without converting them through a camera.
    /// </summary>
    public Vector2 GetScreenPosition() => new(pPosition.X, pPosition.Y);

    /// <summary>Finds a child widget by name, depth first. Child screens are not searched.</summary>
    public UIWidget? FindWidget(string widgetName, bool recursive = true)
    {
        foreach (UIWidget child in pChildWidgets)
        {
            if (child.Name == widgetName)
            {
                return child;
            }
            // Searches all of a child's descendants before its next sibling, so with duplicate
            // names a deep match under the first child wins over a direct second child.
            UIWidget? descendant = recursive ? child.FindWidget(widgetName) : null;
            if (descendant != null)
            {
                return descendant;
            }
        }
        return null;
    }

    public int FindWidgetIndex(UIWidget widget) => pChildWidgets.IndexOf(widget);

    public UIWidget? GetWidgetAt(int index) => index < pChildWidgets.Count ? pChildWidgets[index] : null;
}
