/*
 * Picks a leader's icon names by paintbrush item id; both lookups go through Find and return null
 * when no map has that id.
 */
namespace Brindlemoor.Characters;

/// <summary>Look of a player's creature, with images for each paint colour.</summary>
public partial class LeaderInfo : CharacterInfo
{
    public PaintbrushSpriteMap[] _Sprites = [];

    public string? GetPaintBrushIcon(int paintbrushItemId) => Find(paintbrushItemId)?._PaintBrushIcon;

    public string? GetBattleCardIcon(int paintbrushItemId) => Find(paintbrushItemId)?._BattleCardIcon;

    /// <summary>
    /// If several maps share an id, the first in the array wins.
    /// </summary>
    private PaintbrushSpriteMap? Find(int paintbrushItemId) => Array.Find(_Sprites, map => map._PaintbrushItemId == paintbrushItemId);
}

public class PaintbrushSpriteMap
{
    public int _PaintbrushItemId;
    public string _PaintBrushIcon = "";
    public string _BattleCardIcon = "";
}
