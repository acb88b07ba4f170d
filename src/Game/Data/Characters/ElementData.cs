namespace Brindlemoor.Characters;

/// <summary>Images and colour of an element.</summary>
public class ElementData
{
    public ElementType _Element;
    public Sprite? _CharacterBackgroundSprite;
    public Sprite? _CharacterBorderSprite;
    public Sprite? _ElementIconSprite;
    public Sprite? _HealthBarSprite;
    public Color _Color = Color.White;
    public string _CharacterCardDetailsBackgroundPath = "";
    public List<ElementAttributeInfo> _AttributeInfo = [];
}

/// <summary>Strength of an element against another one, as shown in the character details.</summary>
public class ElementAttributeInfo
{
    public ElementType _Element;
    public float _DamagePercentage;
}
