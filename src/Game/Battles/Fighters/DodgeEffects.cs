namespace Brindlemoor.Battles;

/// <summary>The ghost that a dodging fighter leaves where it stood; its motion lets it fade.</summary>
[Requires(typeof(GroupAlpha))]
public class DodgeEffects : Component
{
    /// <summary>Bears a copy of the fighter's figure.</summary>
    public Transform? _MirrorObject;

    /// <summary>In percent.</summary>
    public float _Opacity = 100f;

    public void Mirror(UiCharacterBattle figure)
    {
        if (_MirrorObject != null && figure._DollHolder != null)
        {
            Instantiate(figure._DollHolder.Owner, _MirrorObject);
        }
    }

    protected override void OnLateFrame() => Get<GroupAlpha>()!.Alpha = _Opacity / 100f;
}
