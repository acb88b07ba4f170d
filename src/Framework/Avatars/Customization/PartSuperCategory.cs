using Veltrix.Ui;

namespace Veltrix.Avatars;

/// <summary>A group of body parts that are shown together in the dressing screen.</summary>
public class PartSuperCategory
{
    public string _Name = "";
    public PartCategory[] _Categories = [];
}

/// <summary>A body part that can be dressed.</summary>
public class PartCategory
{
    /// <summary>Type of the part, and the name of its button.</summary>
    public string _PartName = "";

    public Sprite? _Icon;

    /// <summary>Its button, while the part is shown in the menu.</summary>
    [RunTime]
    public UIToggleButton? _Button;
}
