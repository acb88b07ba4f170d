using Veltrix.Inputs;
using Veltrix.Ui;

namespace Brindlemoor.Sanctuary;

/// <summary>The buttons for all that the player's figure can do besides walking. Each is seen only while it does something.</summary>
public class FigureButtons : UIButtons
{
    private const string FLAP = "WingFlap";
    private const string FLUTE = "Flute";
    private const string GATE = "Gate";

    /// <summary>Nearer than this the figure is at the gate.</summary>
    private const float AT_GATE = 3f;

    /// <summary>Buttons that belong to an input: they are there while it listens to them.</summary>
    private static readonly string[] OfInputs = ["Soar", "Remove", FLAP];

    public UIButton _Jump;
    public UIButton _Cast;
    public UIButton _Flute;
    public UIButton _Gate;
    public UIButton _Morph;
    public UIButton _Splash;

    /// <summary>What the figure turns into.</summary>
    public SceneObject _MorphInto;

    /// <summary>Makes the splash on the figure.</summary>
    public SceneObject _SplashEffect;

    private readonly List<(UIWidget Button, GameInput Input)> mOfInputs = [];
    private AvatarController? mFigure;
    private Transform? mGate;
    private bool mIsMorphed;

    /// <summary>The message that a guided walk is over.</summary>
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
        foreach (string name in OfInputs)
        {
            UIWidget? button = FindWidget(name);
            if (button != null && VlxInput.pInstance.GetInputForString(name) is { } input)
            {
                mOfInputs.Add((button, input));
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
        if (mIsMorphed && (mFigure.pPlayerMounted || mFigure.pSubState != AvatarSubState.NORMAL || mFigure.pState == AvatarState.ZIPLINE) && mFigure.TryGet(out AvatarSpellCast? morphs))
        {
            // What it was turned into can only run about.
            Morph(morphs);
        }
        bool isInAir = mFigure.IsFlyingOrGliding();
        // Young wings only glide.
        bool canFlap = mFigure.pSubState == AvatarSubState.FLYING && !mFigure.pFlyingGlidingMode;
        if (VlxInput.pInstance.GetInputTypeState(FLAP, InputType.BUTTONS) != canFlap)
        {
            VlxInput.pInstance.EnableInputType(FLAP, InputType.BUTTONS, canFlap);
        }
        foreach ((UIWidget button, GameInput input) in mOfInputs)
        {
            button.pVisible = input.GetInputTypeState(InputType.BUTTONS);
        }
        // Not while something else leads it, nor while it waits for the player to care for the pet.
        bool isFree = AvAvatar.pInputEnabled;
        _Jump.pVisible = isFree && !isInAir && !mIsMorphed;
        bool isOnFoot = isFree && mFigure.pSubState == AvatarSubState.NORMAL && !mFigure.pPlayerMounted && mFigure.pState is AvatarState.IDLE or AvatarState.MOVING;
        _Cast.pVisible = _Flute.pVisible = isOnFoot && !mIsMorphed;
        _Morph.pVisible = isOnFoot || (isFree && mIsMorphed);
        _Splash.pVisible = isFree && !mIsMorphed && !mFigure.pPlayerMounted;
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
        else if (widget == _Morph && mFigure.TryGet(out AvatarSpellCast? morphs))
        {
            Morph(morphs);
        }
        else if (widget == _Splash)
        {
            Splash();
        }
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        if (mIsMorphed && mFigure != null && mFigure.TryGet(out AvatarSpellCast? morphs))
        {
            morphs.UnMorph();
        }
        if (AvatarSplashEffect.pInstance != null)
        {
            Splash();
        }
    }

    private bool IsAtGate() => mGate == null || Vector3.Distance(AvAvatar.position, mGate.Position) < AT_GATE;

    private void WalkToGate(AvatarController figure)
    {
        if (mGate != null && figure.TryGet(out IAvatarGuide? guide))
        {
            guide.pMessageObject = Owner;
            guide.pTargetPos = mGate.Position;
            ((Component)guide).Enabled = true;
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

    /// <summary>Splashes the figure, or washes it.</summary>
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
        // It would also outlast a figure that has gone with its player.
        Destroy(splash.Owner);
    }
}
