using Brindlemoor.GameFlow;
using Veltrix.Util;

namespace Desktop;

/// <summary>Tells the player that saved data was lost or damaged, as soon as the game can be played.</summary>
internal static class LossNotice
{
    public static void Announce(string? loss, string title)
    {
        if (loss is not null)
        {
            EngineLog.Warning(loss);
            CommonLevelBrm.OnLevelReady += Show;
        }

        void Show(string scene)
        {
            CommonLevelBrm.OnLevelReady -= Show;
            GameUtilities.ShowMessage(loss, title);
        }
    }
}
