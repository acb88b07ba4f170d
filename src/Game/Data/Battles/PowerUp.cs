namespace Brindlemoor.Battles;

/// <summary>A one-shot help in battle, bound to the item that pays for it.</summary>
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
    /// <summary>Costs no item, but ends the turn.</summary>
    public bool _Free;
}
