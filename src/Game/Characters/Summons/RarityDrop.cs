using System.Globalization;
using Veltrix.Ui;

namespace Brindlemoor.Characters;

/// <summary>The characters of a rarity, and the chance in percent to get one of them.</summary>
public record RarityDrop(RarityType pRarity, IReadOnlyList<CharacterData> pCharacterList, float pWeight);

/// <summary>A row in the list of drop rates.</summary>
public class RarityDropInfo : Component
{
    public TextElement _Text;
    public RarityDropCharacterMenu _Menu;

    public void Show(RarityDrop drop)
    {
        _Text.Text = string.Create(CultureInfo.InvariantCulture, $"{drop.pRarity}: {drop.pWeight:0.##}%");
        _Menu.PopulateMenu(drop);
    }
}

public class RarityDropCharacterMenu : UIMenu
{
    public void PopulateMenu(RarityDrop dropObj)
    {
        ClearChildren();
        foreach (CharacterData character in dropObj.pCharacterList)
        {
            if (AddWidget(character.pName) is UiCardThumbnail card)
            {
                card.Setup(character, null, showFullMask: false);
                card.pText = character.pName;
            }
        }
    }
}
