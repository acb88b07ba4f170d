namespace Brindlemoor.Characters;

public enum CharacterTab
{
    GENERAL,
    RUNES,
    DETAILS,
    ASCEND,
}

/// <summary>Shows a character in full. Until there is a screen for it, none opens.</summary>
public partial class CharacterTrainingManager : Singleton<CharacterTrainingManager>
{
    public bool pDisableRuneButtons { get; set; }

    public bool pDisableEvolveButtons { get; set; }

    public bool pDisableTrainButtons { get; set; }

    public void LoadUI(CharacterTab inTab, UserItemData inSelectedCharacter, Action? callback)
    {
    }
}
