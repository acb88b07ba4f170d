namespace Veltrix.Avatars;

/// <summary>An object that is attached to a bone.</summary>
public class EquipObject
{
    public string _Name = "";

    /// <summary>Prefab of the object.</summary>
    public SceneObject? _Object;

    public string _Bone = "";
    public Vector3 _Offset;

    /// <summary>In degrees.</summary>
    public Vector3 _Rotation;
}

/// <summary>A prop that a figure can use, such as a flute.</summary>
public class PropStates
{
    public string _Name = "";
    public EquipObject[] _Objects = [];
    public AudioClip? _SoundClip;

    /// <summary>Animation for the prop; empty for none.</summary>
    public string _AnimState = "";

    public bool _QuitOnAnimEnd;
    public bool _QuitOnPlayerMove;
    public bool _FreezePlayer;
}

/// <summary>Maps an attribute of clothes to the field that it changes.</summary>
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
