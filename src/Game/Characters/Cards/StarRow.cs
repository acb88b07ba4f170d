using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>Shows by a row of stars how many a character has, and how many it can get.</summary>
public static class StarRow
{
    /// <param name="missing">The picture of a star that the character doesn't have yet; without one, such stars are tinted.</param>
    public static void Show(UIWidget? row, UIWidget? template, int most, int filled, Sprite? missing = null, Color tint = default)
    {
        if (row == null || template == null)
        {
            return;
        }
        // Cards in a list are filled while it moves, so the stars that are there are used again.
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
