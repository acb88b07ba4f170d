/*
 * Fills one list row from a GameData and picks its colour by whether it belongs to the current
 * user.
 */
using System.Globalization;
using Veltrix.Ui;

namespace Veltrix.HighScore;

/// <summary>Shows a row of a high score list.</summary>
public class HighScoreRow : UIWidget
{
    public TextElement _Rank;
    public TextElement _Score;

    public Color _OwnColor = Color.White;
    public Color _OtherPlayerColor = Color.White;

    public void Show(GameData row)
    {
        _Rank.Text = row.RankID?.ToString(CultureInfo.InvariantCulture) ?? "";
        _Score.Text = row.Value.ToString("N0", Utilities.pEnglish);
        pText = row.UserName ?? "";
        // Guid.ToString gives lower-case hex digits, so case is ignored; without user info, the
        // row gets the other players' colour.
        bool isOwn = string.Equals(row.UserID.ToString(), UserInfo.pInstance?.UserID, StringComparison.OrdinalIgnoreCase);
        pColor = isOwn ? _OwnColor : _OtherPlayerColor;
    }
}
