namespace Brindlemoor.Characters;

// The least form of what others build; it goes when theirs comes.
public delegate void OnCharacterDetailsLoaded(UICharacterDetails uICharacterDetails);

public class WumbleData;

public class UICharacterDetails : Veltrix.Ui.UI;

public partial class CharacterTrainingManager
{
    public UserItemData? pCurrentCharacterItem { get; set; }

    public List<UserItemData> pSelectedItems { get; } = [];

    public ItemSorting.SortingType pCurrentSortType { get; set; }

    private static void ShowNotEnoughResources()
    {
    }
}
