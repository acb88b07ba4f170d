using Veltrix.Tweening;

namespace Veltrix.Ui;

public partial class UIWidget
{
    public UIEffects? _ClickEffects;
    public UIEffects? _DisabledEffects;
    public UIEffects? _HoverEffects;
    public UIEffects? _PressEffects;

    private UIEffects? mCurrentEffect;
    private UIEffects? mCurrentOneTimeEffect;
    private float mCurrentEffectStartTime;

    public UIAnim2D? pAnim2D { get; private set; }

    public void SetAnim2D(UIAnim2D anim2D) => pAnim2D = anim2D;

    public void Anim2DAnimEnded(int animationIndex) => pEventTarget?.TriggerOnAnimEnd(this, animationIndex);

    /// <summary>Applies the effects for the widget's current state.</summary>
    protected virtual void SelectEffect() => ApplyEffect(
        pStateInHierarchy == WidgetState.DISABLED ? _DisabledEffects
        : mIsPressed ? _PressEffects
        : mIsHovering ? _HoverEffects
        : null);

    /// <summary>Changes the look of the widget's graphics to that of other effects, or back to the original look with null.</summary>
    public void ApplyEffect(UIEffects? effect)
    {
        if (effect == mCurrentEffect)
        {
            return;
        }
        UIEffects? previous = mCurrentEffect;
        mCurrentEffect = effect;
        if (effect is not null)
        {
            mCurrentEffectStartTime = Runtime.Current.Time.RealSecondsSinceStart;
        }
        foreach (GraphicState state in mGraphicsStates)
        {
            if (state.pGraphic != null)
            {
                ChangeEffects(state, previous, effect);
            }
        }
    }

    /// <summary>Plays the sound and particles of the given effects, and stops those that are playing.</summary>
    public void PlayOneTimeEffect(UIEffects? effect)
    {
        mCurrentOneTimeEffect?.Play(false);
        mCurrentOneTimeEffect = effect;
        effect?.Play(true);
    }

    public void StopOneTimeEffectIfPlaying(UIEffects? effect)
    {
        if (effect is not null && effect == mCurrentOneTimeEffect)
        {
            PlayOneTimeEffect(null);
        }
    }

    public void ResetEffects() => ApplyEffect(null);

    private void EndExpiredEffect()
    {
        if (mCurrentEffect is { _MaxDuration: > 0f } && Runtime.Current.Time.RealSecondsSinceStart - mCurrentEffectStartTime > mCurrentEffect._MaxDuration)
        {
            ApplyEffect(null);
        }
    }

    /// <summary>
    /// Applies the next effects to a graphic. Values that earlier effects have changed return to the original, unless the next
    /// effects change them too; an interrupted return is continued. Values that no effect has changed are not touched, because lists
    /// move their rows.
    /// </summary>
    private static void ChangeEffects(GraphicState state, UIEffects? previousEffects, UIEffects? nextEffects)
    {
        Graphic graphic = state.pGraphic;
        SceneObject target = graphic.Owner;
        PositionEffectData? position = UIEffects.FindEntry(nextEffects?._PositionEffect, graphic);
        ScaleEffectData? scale = UIEffects.FindEntry(nextEffects?._ScaleEffect, graphic);
        ColorEffectData? color = UIEffects.FindEntry(nextEffects?._ColorEffect, graphic);
        SpriteEffectData? sprite = UIEffects.FindEntry(nextEffects?._SpriteEffect, graphic);
        bool changesSprite = sprite is not null || previousEffects?._SpriteEffect._UseEffect == true;
        state.pMovedBy = position ?? state.pMovedBy;
        state.pScaledBy = scale ?? state.pScaledBy;
        state.pColoredBy = color ?? state.pColoredBy;
        if (!changesSprite && state is { pMovedBy: null, pScaledBy: null, pColoredBy: null })
        {
            return;
        }
        Tween.Stop(target);
        if (state.pMovedBy is { } move)
        {
            var tween = new TweenParam(move._Time, move._PositionEffect, position is null ? _ => state.pMovedBy = null : null);
            Tween.MoveLocalTo(target, target.Transform.LocalPosition, position?._Offset ?? state.pOriginalPosition, tween);
        }
        if (state.pScaledBy is { } scaling)
        {
            var tween = new TweenParam(scaling._Time, scaling._ScaleEffect, scale is null ? _ => state.pScaledBy = null : null);
            Tween.ScaleTo(target, target.Transform.LocalScale, scale?._Scale ?? state.pOriginalScale, tween);
        }
        if (state.pColoredBy is { } tint)
        {
            var tween = new TweenParam(tint._Time, tint._ColorEffect, color is null ? _ => state.pColoredBy = null : null);
            Tween.Color(target, graphic.Color, color?._Color ?? state.pOriginalColor, tween, isTimeDependent: true);
        }
        if (changesSprite && graphic is ImageElement image)
        {
            image.Sprite = sprite is null ? state.pOriginalSprite : sprite._Sprite;
        }
    }
}
