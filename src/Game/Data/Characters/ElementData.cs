namespace Brindlemoor.Characters;

/// <summary>The looks of an element.</summary>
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

/// <summary>What the character details tell of an element's strength against another.</summary>
public class ElementAttributeInfo
{
    public ElementType _Element;
    public float _DamagePercentage;
}
