namespace Veltrix.Avatars;

/// <summary>Something that is put on a bone.</summary>
public class EquipObject
{
    public string _Name = "";

    /// <summary>The template of what is put on.</summary>
    public SceneObject? _Object;

    public string _Bone = "";
    public Vector3 _Offset;

    /// <summary>In degrees.</summary>
    public Vector3 _Rotation;
}

/// <summary>A thing that a figure can use, such as a flute.</summary>
public class PropStates
{
    public string _Name = "";
    public EquipObject[] _Objects = [];
    public AudioClip? _SoundClip;

    /// <summary>What the figure does with it; empty for nothing.</summary>
    public string _AnimState = "";

    public bool _QuitOnAnimEnd;
    public bool _QuitOnPlayerMove;
    public bool _FreezePlayer;
}

/// <summary>Which number an attribute of clothes changes.</summary>
public class ModifierAttributes
{
    public string _ItemAttribute = "";
    public string _FieldToModify = "";
}

public class ItemDataCount
{
    public int _ItemID;
    public int _Count;
}
