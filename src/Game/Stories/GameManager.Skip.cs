using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>Each story copies it for itself.</summary>
    public UIWidget? _StorySkipBtn;

    public static GameManager? pInstance { get; private set; }
}
