using Veltrix.Ui;

namespace Game.Tests.Content;

/// <summary>Checks that everything that can be pressed, dragged or scrolled has a graphic that catches the pointer, on itself or below.</summary>
public sealed class PointerCheck : IContentCheck
{
    public IEnumerable<string> Check(EngineObject asset) =>
        from component in asset is SceneObject root ? root.GetAllBelow<Component>(includeInactive: true) : []
        where component is Selectable or ScrollView or UIButton or UIWidgetDraggable
        where !component.Owner.GetAllBelow<Graphic>(includeInactive: true).Any(static graphic => graphic.CatchesPointer)
        select $"nothing of {component} catches the pointer: give its image CatchesPointer=\"true\".";
}
