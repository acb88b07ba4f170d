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

    /// <summary>Chooses and applies the effect set for the widget's present state.</summary>
    protected virtual void SelectEffect() => ApplyEffect(
        pStateInHierarchy == WidgetState.DISABLED ? _DisabledEffects
        : mIsPressed ? _PressEffects
        : mIsHovering ? _HoverEffects
        : null);

    /// <summary>Moves the widget's graphics from the look of the present set to that of another, or back to their own.</summary>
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
            mCurrentEffectStartTime = Runtime.Current.Time.SinceStart;
        }
        foreach (GraphicState state in mGraphicsStates)
        {
            if (state.pGraphic != null)
            {
                ChangeLook(state, previous, effect);
            }
        }
    }

    /// <summary>Plays the sound and particles of a set, in place of those that play.</summary>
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

    private void EndTimedEffect()
    {
        if (mCurrentEffect is { _MaxDuration: > 0f } && Runtime.Current.Time.SinceStart - mCurrentEffectStartTime > mCurrentEffect._MaxDuration)
        {
            ApplyEffect(null);
        }
    }

    /// <summary>
    /// What the sets have changed of a graphic goes back where the next one leaves it alone, also if that cuts short a way back
    /// that has begun. What no set has changed stays where it is: lists move their rows.
    /// </summary>
    private static void ChangeLook(GraphicState state, UIEffects? from, UIEffects? to)
    {
        Graphic graphic = state.pGraphic;
        SceneObject target = graphic.Owner;
        PositionEffectData? position = UIEffects.Entry(to?._PositionEffect, graphic);
        ScaleEffectData? scale = UIEffects.Entry(to?._ScaleEffect, graphic);
        ColorEffectData? color = UIEffects.Entry(to?._ColorEffect, graphic);
        SpriteEffectData? sprite = UIEffects.Entry(to?._SpriteEffect, graphic);
        bool changesSprite = sprite is not null || from?._SpriteEffect._UseEffect == true;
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
            var way = new TweenParam(move._Time, move._PositionEffect, position is null ? _ => state.pMovedBy = null : null);
            Tween.MoveLocalTo(target, target.Transform.LocalPosition, position?._Offset ?? state.pOriginalPosition, way);
        }
        if (state.pScaledBy is { } growth)
        {
            var way = new TweenParam(growth._Time, growth._ScaleEffect, scale is null ? _ => state.pScaledBy = null : null);
            Tween.ScaleTo(target, target.Transform.LocalScale, scale?._Scale ?? state.pOriginalScale, way);
        }
        if (state.pColoredBy is { } tint)
        {
            var way = new TweenParam(tint._Time, tint._ColorEffect, color is null ? _ => state.pColoredBy = null : null);
            Tween.Color(target, graphic.Color, color?._Color ?? state.pOriginalColor, way, isTimeDependent: true);
        }
        if (changesSprite && graphic is ImageElement image)
        {
            image.Sprite = sprite is null ? state.pOriginalSprite : sprite._Sprite;
        }
    }
}
