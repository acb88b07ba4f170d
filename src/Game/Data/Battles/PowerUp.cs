namespace Brindlemoor.Battles;

/// <summary>Help that the player can use in a battle. Each use costs one item with the same id, or the turn if the power-up is free.</summary>
public abstract partial class PowerUp : VlxBehaviour
{
    public enum TipLocation
    {
        LOWER,
        UPPER,
    }

    public int _Id;
    public string _Name = "";
    public Sprite? _Icon;
    public LocaleString _DescriptionText = new();
    public LocaleString _ValidTipTxt = new();
    public LocaleString _InvalidTipTxt = new();
    public TipLocation _TipLocation;
    /// <summary>Whether it costs no item but ends the turn.</summary>
    public bool _Free;
}
