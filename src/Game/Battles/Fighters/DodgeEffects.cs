namespace Brindlemoor.Battles;

/// <summary>Copy of a dodging fighter that stays at its old position. Its animation fades it out.</summary>
[Requires(typeof(ElementGroup))]
public class DodgeEffects : Component
{
    /// <summary>Parent of the copied figure.</summary>
    public Transform? _MirrorObject;

    /// <summary>Opacity in percent, set by the animation.</summary>
    public float _Opacity = 100f;

    public void Mirror(UiCharacterBattle figure)
    {
        if (_MirrorObject != null && figure._DollHolder != null)
        {
            Instantiate(figure._DollHolder.Owner, _MirrorObject);
        }
    }

    protected override void OnLateFrame() => Get<ElementGroup>()!.Alpha = _Opacity / 100f;
}
