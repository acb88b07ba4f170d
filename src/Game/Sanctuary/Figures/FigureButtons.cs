using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The buttons for what the player's figure can do besides walking. Each is shown only while it has an effect.</summary>
public class FigureButtons : UIButtons
{
    private const string FLAP = "WingFlap";
    private const string FLUTE = "Flute";
    private const string GATE = "Gate";

    /// <summary>Distance in metres below which the figure is at the gate.</summary>
    private const float MAX_GATE_DISTANCE = 3f;

    /// <summary>Buttons that belong to an input; each is shown while that input accepts buttons.</summary>
    private static readonly string[] InputButtonNames = ["Soar", "Remove", FLAP];

    public UIButton _Jump;
    public UIButton _Cast;
    public UIButton _Flute;
    public UIButton _Gate;
    public UIButton _Morph;
    public UIButton _Splash;

    /// <summary>What the figure turns into.</summary>
    public SceneObject _MorphInto;

    /// <summary>Prefab of the effect that splashes the figure.</summary>
    public SceneObject _SplashEffect;

    private readonly List<(UIWidget Button, GameInput Input)> mInputButtons = [];
    private AvatarController? mFigure;
    private Transform? mGate;
    private bool mIsMorphed;

    /// <summary>Called by a message when a guided walk has ended.</summary>
    public void OnPathEndReached(SceneObject figure)
    {
        if (IsAtGate())
        {
            AvAvatar.PlayCannedAnim("Wave");
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SceneObject? gate = Finder.ByName(GATE);
        mGate = gate == null ? null : gate.Transform;
        foreach (string name in InputButtonNames)
        {
            UIWidget? button = FindWidget(name);
            if (button != null && VlxInput.pInstance.GetInputForString(name) is { } input)
            {
                mInputButtons.Add((button, input));
            }
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mFigure == null && (AvAvatar.pObject == null || !AvAvatar.pObject.TryGet(out mFigure)))
        {
            return;
        }
        if (mIsMorphed
            && (mFigure.pPlayerMounted || mFigure.pSubState != AvatarSubState.NORMAL || mFigure.pState == AvatarState.ZIPLINE)
            && mFigure.TryGet(out AvatarSpellCast? spellCast))
        {
            // The animal can only run, so the figure turns back before it rides, flies, swims or slides.
            Morph(spellCast);
        }
        bool isInAir = mFigure.IsFlyingOrGliding();
        // Wings that only glide can't flap.
        bool canFlap = mFigure.pSubState == AvatarSubState.FLYING && !mFigure.pFlyingGlidingMode;
        if (VlxInput.pInstance.GetInputTypeState(FLAP, InputType.BUTTONS) != canFlap)
        {
            VlxInput.pInstance.EnableInputType(FLAP, InputType.BUTTONS, canFlap);
        }
        foreach ((UIWidget button, GameInput input) in mInputButtons)
        {
            button.pVisible = input.GetInputTypeState(InputType.BUTTONS);
        }
        // False while something else moves the figure, or while the player looks after the pet.
        bool isInputEnabled = AvAvatar.pInputEnabled;
        _Jump.pVisible = isInputEnabled && !isInAir && !mIsMorphed;
        bool isOnFoot = isInputEnabled
            && mFigure.pSubState == AvatarSubState.NORMAL
            && !mFigure.pPlayerMounted
            && mFigure.pState is AvatarState.IDLE or AvatarState.MOVING;
        _Cast.pVisible = _Flute.pVisible = isOnFoot && !mIsMorphed;
        _Morph.pVisible = isOnFoot || (isInputEnabled && mIsMorphed);
        _Splash.pVisible = isInputEnabled && !mIsMorphed && !mFigure.pPlayerMounted;
        _Gate.pVisible = isOnFoot && !IsAtGate();
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if (mFigure == null || AvAvatar.pObject == null)
        {
            return;
        }
        if (widget == _Cast && mFigure.TryGet(out AvatarSpellCast? spells))
        {
            spells.PlaySpellCastAnim();
        }
        else if (widget == _Flute)
        {
            AvAvatar.UseProp(FLUTE);
        }
        else if (widget == _Gate)
        {
            WalkToGate(mFigure);
        }
        else if (widget == _Morph && mFigure.TryGet(out AvatarSpellCast? spellCast))
        {
            Morph(spellCast);
        }
        else if (widget == _Splash)
        {
            Splash();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mIsMorphed && mFigure != null && mFigure.TryGet(out AvatarSpellCast? spellCast))
        {
            spellCast.UnMorph();
        }
        if (AvatarSplashEffect.pInstance != null)
        {
            Splash();
        }
    }

    private bool IsAtGate() => mGate == null || Vector3.Distance(AvAvatar.position, mGate.Position) < MAX_GATE_DISTANCE;

    private void WalkToGate(AvatarController figure)
    {
        if (mGate != null && figure.TryGet(out IAvatarNavigator? navigator))
        {
            navigator.pMessageObject = Owner;
            navigator.pTargetPos = mGate.Position;
            ((Component)navigator).Enabled = true;
        }
    }

    private void Morph(AvatarSpellCast spells)
    {
        mIsMorphed = !mIsMorphed;
        if (mIsMorphed)
        {
            spells.Morph(_MorphInto);
        }
        else
        {
            spells.UnMorph();
        }
    }

    /// <summary>Splashes the figure, or washes it if it was splashed before.</summary>
    private void Splash()
    {
        AvatarSplashEffect? splash = AvatarSplashEffect.pInstance;
        if (splash == null)
        {
            Instantiate(_SplashEffect);
            return;
        }
        if (AvAvatar.pObject != null)
        {
            splash.UpdateAvatarWithEffect(false, AvAvatar.pObject.Transform);
        }
        // The effect is kept across scenes, and would stay after the player has left this one.
        Destroy(splash.Owner);
    }
}
