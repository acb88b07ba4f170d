namespace Veltrix.Content;

// Calls of games that once asked for more. Nothing comes of them.
public partial class ContentInterface
{
    /// <summary>Begins anew with the current lesson, whatever is named, and tells nobody.</summary>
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
