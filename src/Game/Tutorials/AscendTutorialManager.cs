namespace Brindlemoor.Tutorials;

public partial class AscendTutorialManager
{
    /// <summary>The screen on which the lesson begins.</summary>
    public Characters.UICharacterInventory? pUICharacterInventory { get; set; }
}
