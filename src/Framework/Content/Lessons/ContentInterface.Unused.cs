namespace Veltrix.Content;

// Methods that older games called. They have no effect, except for InitCM.
public partial class ContentInterface
{
    /// <summary>Restarts the current lesson without notifying anyone. All parameters are ignored.</summary>
    public void InitCM(string? actName, int pack, int packet, int lesson, bool bForceInit) => InitCM(null, null);

    public void GetProductValue()
    {
    }

    public void SetProductValue()
    {
    }

    public void GetEquation()
    {
    }

    public void GetPlayerName()
    {
    }

    public void GetGameParams()
    {
    }

    public void GetActivityParams()
    {
    }

    public void GetLessonNumber()
    {
    }
}
