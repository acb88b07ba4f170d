using Veltrix.Ui;

namespace Game.Tests.Content;

/// <summary>What is there to be pressed, dragged or scrolled has something that catches the pointer, on it or below.</summary>
public sealed class PointerCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject made) =>
        from component in made is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : []
        where component is Selectable or ScrollView or UIButton or UIWidgetDraggable
        where !component.Owner.GetAllBelow<Graphic>(includeInactive: true).Any(static graphic => graphic.CatchesPointer)
        select $"nothing of {component} catches the pointer: give its image CatchesPointer=\"true\".";
}
