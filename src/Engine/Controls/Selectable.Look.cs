namespace Engine;

public partial class Selectable
{
    private void ShowState(bool atOnce)
    {
    }
}
