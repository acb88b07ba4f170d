using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>Places of the body that are chosen from together.</summary>
public class PartSuperCategory
{
    public string _Name = "";
    public PartCategory[] _Categories = [];
}

/// <summary>A place of the body that can be dressed.</summary>
public class PartCategory
{
    /// <summary>The type of the part, which is also its button's name.</summary>
    public string _PartName = "";

    public Sprite? _Icon;

    /// <summary>Its button, as long as it is to be seen.</summary>
    [RunTime]
    public UIToggleButton? _Button;
}
