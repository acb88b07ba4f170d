using Brindlemoor.Characters;
using Veltrix.Ui;

namespace Play.Tests;

/// <summary>What a player does with a summon: brings a seal, and meets who comes.</summary>
internal static class SummonStage
{
    /// <summary>Drags a seal from the shelf to a place.</summary>
    public static void DragSeal(this GameRun run, UIWidget kind, Vector2 to) => run.Hand.Drag(kind.FindWidget("Seal")!.GetScreenPosition(), to, frames: 20);

    /// <summary>Plays until somebody stands there, gets to know them and says goodbye.</summary>
    public static string MeetFriend(this GameRun run)
    {
        run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() != null, "the reveal");
        SummonCharacterEffect reveal = Finder.OfType<SummonCharacterEffect>()!;
        run.PlayUntil(() => reveal._SummonEffectAnimController.CurrentState == reveal._SummonCharacterAnimation, "the friend");
        run.Hand.Wait(0.5f);
        string name = reveal._CharacterName.Text;
        run.Hand.Tap(reveal);
        run.PlayUntil(() => Finder.OfType<UICharacterDetails>() != null, "the details");
        run.Hand.Wait(0.5f);
        run.Hand.Tap(Finder.OfType<UICharacterDetails>()!._BtnClose!);
        run.PlayUntil(() => Finder.OfType<SummonCharacterEffect>() == null, "the end of the reveal");
        run.Hand.Wait(0.3f);
        return name;
    }
}
