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

    private static void ChangeLook(GraphicState state, UIEffects? from, UIEffects? to)
    {
        Graphic graphic = state.pGraphic;
        SceneObject target = graphic.Owner;
        PositionEffectData? position = UIEffects.Entry(to?._PositionEffect, graphic);
        ScaleEffectData? scale = UIEffects.Entry(to?._ScaleEffect, graphic);
        ColorEffectData? color = UIEffects.Entry(to?._ColorEffect, graphic);
        SpriteEffectData? sprite = UIEffects.Entry(to?._SpriteEffect, graphic);
        PositionEffectData? oldPosition = position ?? UIEffects.Entry(from?._PositionEffect, graphic);
        ScaleEffectData? oldScale = scale ?? UIEffects.Entry(from?._ScaleEffect, graphic);
        ColorEffectData? oldColor = color ?? UIEffects.Entry(from?._ColorEffect, graphic);
        if (oldPosition is null && oldScale is null && oldColor is null && sprite is null && from?._SpriteEffect._UseEffect != true)
        {
            return;
        }
        Tween.Stop(target);
        if (oldPosition is not null)
        {
            Tween.MoveLocalTo(target, target.Transform.LocalPosition, position?._Offset ?? state.pOriginalPosition, new TweenParam(oldPosition._Time, oldPosition._PositionEffect));
        }
        if (oldScale is not null)
        {
            Tween.ScaleTo(target, target.Transform.LocalScale, scale?._Scale ?? state.pOriginalScale, new TweenParam(oldScale._Time, oldScale._ScaleEffect));
        }
        if (oldColor is not null)
        {
            Tween.Color(target, graphic.Color, color?._Color ?? state.pOriginalColor, new TweenParam(oldColor._Time, oldColor._ColorEffect), isTimeDependent: true);
        }
        if (graphic is ImageElement image && (sprite is not null || from?._SpriteEffect._UseEffect == true))
        {
            image.Sprite = sprite is null ? state.pOriginalSprite : sprite._Sprite;
        }
    }
}
