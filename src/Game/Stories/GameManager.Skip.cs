using Veltrix.Ui;

namespace Brindlemoor.Battles;

public partial class GameManager
{
    /// <summary>The button that skips a story; each story makes its own copy.</summary>
    public UIWidget? _StorySkipBtn;

    public static GameManager? pInstance { get; private set; }
}
