using Backend.State;
using Brindlemoor.GameFlow;
using Veltrix.Util;

namespace Desktop;

/// <summary>Tells the player, as soon as the game can be played, that saved progress was damaged.</summary>
internal static class LossNotice
{
    public static void Announce(StateLoss? loss)
    {
        if (loss is not null)
        {
            EngineLog.Warning(loss.Text);
            CommonLevelBrm.OnLevelReady += Show;
        }

        void Show(string scene)
        {
            CommonLevelBrm.OnLevelReady -= Show;
            GameUtilities.ShowMessage(loss.Text, "Saved progress");
        }
    }
}
