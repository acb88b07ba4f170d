using Brindlemoor.Characters;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>Helpers for summons: dragging a seal and meeting the summoned character.</summary>
internal static class SummonRun
{
    /// <summary>Drags a seal from the shelf to a position on the screen.</summary>
    public static void DragSeal(this GameRun run, UIWidget sealWidget, Vector2 to) =>
        run.Hand.Drag(sealWidget.FindWidget("Seal")!.GetScreenPosition(), to, frames: 20);

    /// <summary>Plays until a character was summoned, looks at its details and closes them. Returns its name.</summary>
    public static string ViewSummonedHero(this GameRun run)
    {
        run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() != null);
        SummonCharacterEffect reveal = Finder.OfType<SummonCharacterEffect>()!;
        run.WaitUntil(() => reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation);
        run.Hand.Wait(0.5f);
        string name = reveal._CharacterName.Text;
        run.Hand.Tap(reveal);
        run.WaitUntil(() => Finder.OfType<UICharacterDetails>() != null);
        run.Hand.Wait(0.5f);
        run.Hand.Tap(Finder.OfType<UICharacterDetails>()!._BtnClose!);
        run.WaitUntil(() => Finder.OfType<SummonCharacterEffect>() == null);
        run.Hand.Wait(0.3f);
        return name;
    }
}
