using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Shows in a row of stars how many a character has, and how many it can get.</summary>
public static class StarRow
{
    /// <param name="missing">Sprite for stars that the character does not have yet. If null, those stars are tinted instead.</param>
    public static void Show(UIWidget? row, UIWidget? template, int most, int filled, Sprite? missing = null, Color tint = default)
    {
        if (row == null || template == null)
        {
            return;
        }
        // Cards in a list are filled while the player scrolls, so existing stars are reused.
        List<UIWidget> stars = row.pChildWidgets;
        while (stars.Count > most)
        {
            row.RemoveWidget(stars[^1]);
        }
        while (stars.Count < most)
        {
            UIWidget star = template.Duplicate();
            row.AddWidget(star);
            star.Owner.IsActive = true;
            star.pLocalScale = Vector3.One;
        }
        for (int i = 0; i < most; i++)
        {
            if (missing != null)
            {
                stars[i].pSprite = i < filled ? template.pSprite : missing;
            }
            else
            {
                stars[i].pColor = i < filled ? template.pColor : tint;
            }
        }
    }
}
