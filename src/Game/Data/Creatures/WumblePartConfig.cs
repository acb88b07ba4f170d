namespace Brindlemoor.Creatures;

/// <summary>The layers of a creature that are hidden while it wears an item.</summary>
public class WumblePartConfig : DesignAsset
{
    public List<WumblePartTypeLabel> _RestrictedParts = [];
}

/// <summary>Refers to a layer by name.</summary>
public class WumblePartTypeLabel
{
    public WumblePartTypeLabel()
    {
    }

    public WumblePartTypeLabel(string name) => _Name = name;

    /// <summary>One of <see cref="WumblePartType"/>.</summary>
    public string _Name = "";
}
