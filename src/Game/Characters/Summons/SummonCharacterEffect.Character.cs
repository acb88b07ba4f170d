/*
 * Fills the reveal screen with one character's figure, name, rarity, element and stars, and
 * switches the elemental bursts. Init calls Show before it sets the flag that lets the bubble pop,
 * so the display is ready when the character appears. The animation events call ShowBurst later.
 * Colours have two sources: the list of elemental data colours the glow and the outline of the
 * name, while GameData colours the rarity text and the lights.
 */
using Brindlemoor.Battles;

namespace Brindlemoor.Characters;

// The display of the summoned character.
public partial class SummonCharacterEffect
{
    private const string SOUND_POOL = "SFX_Pool";

    public UIFigure _CharacterImage;

    /// <summary>Size of the figure, relative to its size in battle.</summary>
    public float _FigureScale = 1f;
    public TextElement _CharacterName;
    public TextElement _RarityType;
    public ImageElement? _ElementalIcon;

    /// <summary>Contains an image for each star that a character can have.</summary>
    public SceneObject? _StarsParent;

    /// <summary>Sprite for the stars that the character already has.</summary>
    public Sprite? _StarPicture;
    public SceneObject? _EarthSummonBurst;
    public SceneObject? _FireSummonBurst;
    public SceneObject? _LightningSummonBurst;
    public SceneObject? _WaterSummonBurst;

    /// <summary>Gets the colour of the element.</summary>
    public ImageElement? _SummonGlow;
    /// <summary>
    /// If the list is empty, the outline and the glow keep their present colours; if it has entries
    /// but none for the character's element, both become white.
    /// </summary>
    public List<SummonCharacterElementalData> _SummonCharacterElementData = [];

    /// <summary>Get the colour of the rarity.</summary>
    public List<ImageElement> _RarityLights = [];

    private void Show(CharacterData character)
    {
        // Without this info the figure keeps the size it already has.
        if (character.pInfo is { } info)
        {
            _CharacterImage.pSize = info._Size * _FigureScale;
        }
        _CharacterImage.ShowFigure(character);
        _CharacterName.Text = character.pName;
        GameData? data = GameData.pInstance;
        if (_ElementalIcon != null && data != null)
        {
            _ElementalIcon.Sprite = data.GetCharacterElementIconSprite(character.pElementType);
        }
        if (_SummonCharacterElementData.Count > 0)
        {
            Color glow = _SummonCharacterElementData.Find(entry => entry._ElementType == character.pElementType)?._GlowColor ?? Color.White;
            _CharacterName.OutlineColor = glow;
            if (_SummonGlow != null)
            {
                _SummonGlow.Color = glow;
            }
        }
        Color rarity = data == null ? Color.White : data.GetRarityColor(character.pRarityType);
        _RarityType.Text = character.pRarityType.ToString();
        _RarityType.Color = rarity;
        foreach (ImageElement light in _RarityLights)
        {
            // Each light keeps its own alpha, so differences in strength between the lights
            // survive the new colour.
            light.Color = rarity.WithAlpha(light.Color.A);
        }
        if (_StarsParent != null && DataManager.pInstance.GetCharacterStatsByIndex(character.pIndex) is { } row)
        {
            for (int i = 0; i < _StarsParent.Transform.ChildCount; i++)
            {
                SceneObject star = _StarsParent.Transform.ChildAt(i).Owner;
                // The child index decides both questions. With a maximum of 5 and a star level of
                // 2, children 0 to 4 are active, and children 0 and 1 get _StarPicture; the others
                // keep their sprite.
                star.IsActive = i < row._MaxStarLevel;
                if (i < (int)character.pStarLevel && _StarPicture != null)
                {
                    star.Get<ImageElement>()!.Sprite = _StarPicture;
                }
            }
        }
    }

    /// <summary>Shows only the burst of the given element; <see cref="ElementType.ALL"/> hides all.</summary>
    private void ShowBurst(ElementType element)
    {
        Set(_EarthSummonBurst, ElementType.EARTH);
        Set(_FireSummonBurst, ElementType.FIRE);
        Set(_LightningSummonBurst, ElementType.LIGHTNING);
        Set(_WaterSummonBurst, ElementType.WATER);

        // ALL equals none of the four kinds passed here, so it switches every assigned burst off.
        void Set(SceneObject? burst, ElementType kind)
        {
            if (burst != null)
            {
                burst.IsActive = kind == element;
            }
        }
    }
}

/// <summary>Glow colour of an element.</summary>
public class SummonCharacterElementalData
{
    public ElementType _ElementType;
    public Color _GlowColor;
}
