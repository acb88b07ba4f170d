namespace Brindlemoor.Creatures;

/// <summary>Tells which layers of a creature are hidden as long as it wears an item.</summary>
public class WumblePartConfig : DesignAsset
{
    public List<WumblePartTypeLabel> _RestrictedParts = [];
}

/// <summary>Names a layer.</summary>
public class WumblePartTypeLabel
{
    public WumblePartTypeLabel()
    {
    }

    public WumblePartTypeLabel(string name) => _Name = name;

    /// <summary>One of <see cref="WumblePartType"/>.</summary>
    public string _Name = "";
}
