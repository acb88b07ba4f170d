using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Shows a figure or a landscape by its asset name or bundle path. Figures are animated, and creatures wear their clothes.</summary>
public partial class UIFigure : UIWidget
{
    private static readonly Color FlashColor = new(1f, 0.42f, 0.36f);
    private const float FLASH_TIME = 0.3f;

    /// <summary>Animations for figures that have none of their own.</summary>
    public MotionGraph? _Motion;

    private string mPath = "";
    private RigGraphic? mGraphic;
    private float mFlashLeft;

    /// <summary>Raised when the figure's attack hits.</summary>
    public event Action? AttackHit;

    public SceneObject? pFigure { get; private set; }

    public GraphPlayer? pAnimator { get; private set; }

    /// <summary>Shows a character as large as the space allows, without cutting it off.</summary>
    public void ShowFigure(CharacterData character, Vector2 space)
    {
        if (character.pInfo is { } info)
        {
            pRectTransform.SizeDelta = info._Size * MathF.Min(space.X / info._Size.X, space.Y / info._Size.Y);
            pOutfit.pFitsHats = true;
            ShowFigure(character);
        }
    }

    /// <summary>Replaces the figure. The old one stays visible until the new one is loaded.</summary>
    public void ShowFigure(string? path)
    {
        if (!string.IsNullOrEmpty(path))
        {
            Undress();
            ReplaceFigure(path);
        }
    }

    /// <summary>Replaces the figure, but not its clothes.</summary>
    protected void ReplaceFigure(string? path)
    {
        if (string.IsNullOrEmpty(path) || path == mPath)
        {
            return;
        }
        mPath = path;
        if (!path.Contains('/', StringComparison.Ordinal))
        {
            InstantiateFigure(Runtime.Current.Assets.LoadBuiltIn<SceneObject>(path));
            return;
        }
        ResourceManager.LoadAssetFromBundle(
            path,
            (_, loadEvent, _, loaded, _) =>
            {
                if (loadEvent == ResourceLoadEvent.ERROR && mPath == path)
                {
                    // The next request for the same figure loads it again.
                    mPath = "";
                }
                if (loadEvent != ResourceLoadEvent.COMPLETE)
                {
                    return;
                }
                // Another figure has been requested meanwhile and must not be replaced by this one.
                if (this == null || mPath != path || loaded is not SceneObject template)
                {
                    ResourceManager.Unload(path);
                    return;
                }
                InstantiateFigure(template);
                BundleReference.Add(pFigure!, path);
            },
            typeof(SceneObject));
    }

    /// <summary>Sets a trigger of the figure's animations, if it exists.</summary>
    public void SetAnimationTrigger(string trigger)
    {
        if (pAnimator != null && pAnimator.HasParameter(trigger))
        {
            pAnimator.SetTrigger(trigger);
        }
    }

    public void ShowDead(bool dead)
    {
        if (pAnimator != null && pAnimator.HasParameter("bDie"))
        {
            pAnimator.SetBool("bDie", dead);
        }
    }

    /// <summary>Colours the figure red for a moment.</summary>
    public void Flash() => mFlashLeft = FLASH_TIME;

    /// <summary>Parent of the figure.</summary>
    protected virtual Transform pHolder => Transform;

    protected override void OnVisibleInHierarchyChanged(bool newVisible)
    {
        base.OnVisibleInHierarchyChanged(newVisible);
        if (pFigure != null)
        {
            pFigure.IsActive = newVisible;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (mFlashLeft > 0f && mGraphic != null)
        {
            mFlashLeft = MathF.Max(0f, mFlashLeft - Runtime.Current.Time.Delta);
            mGraphic.Color = Color.Lerp(Color.White, FlashColor, mFlashLeft / FLASH_TIME);
        }
    }

    private void InstantiateFigure(SceneObject? template)
    {
        if (template == null)
        {
            return;
        }
        if (pFigure != null)
        {
            Destroy(pFigure);
        }
        pFigure = Instantiate(template, pHolder);
        pFigure.IsActive = pVisibleInHierarchy;
        pAnimator = pFigure.Get<GraphPlayer>();
        mGraphic = pFigure.Get<RigGraphic>();
        if (mGraphic == null)
        {
            return;
        }
        pFigure.Element!.Stretch();
        pOutfit.SetFigure(pFigure);
        mHiddenSecondsLeft = MAX_SECONDS_HIDDEN;
        pFigure.Add<AttackHitReceiver>().AttackHit += () => AttackHit?.Invoke();
        if (pAnimator == null && _Motion != null)
        {
            pAnimator = pFigure.Add<GraphPlayer>();
            pAnimator.Graph = _Motion;
        }
    }
}

/// <summary>Receives the call from a figure's attack animation at the moment of the hit.</summary>
public class AttackHitReceiver : Component
{
    public event Action? AttackHit;

    public void FireAttack() => AttackHit?.Invoke();
}
