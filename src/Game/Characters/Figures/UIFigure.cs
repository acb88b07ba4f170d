using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>Shows a drawn figure or landscape by its name or bundle path; a figure moves, and a creature is dressed.</summary>
public partial class UIFigure : UIWidget
{
    private static readonly Color Hurt = new(1f, 0.42f, 0.36f);
    private const float FLASH_TIME = 0.3f;

    /// <summary>How figures move that bring no motion of their own.</summary>
    public MotionGraph? _Motion;

    private string mPath = "";
    private RigGraphic? mGraphic;
    private float mFlashLeft;

    /// <summary>Raised at the moment at which the figure's attack lands.</summary>
    public event Action? Struck;

    public SceneObject? pFigure { get; private set; }

    public GraphPlayer? pMotion { get; private set; }

    /// <summary>Shows a character as large as a space allows; nobody is cut off.</summary>
    public void ShowFigure(CharacterData character, Vector2 space)
    {
        if (character.pInfo is { } look)
        {
            pRectTransform.SizeDelta = look._Size * MathF.Min(space.X / look._Size.X, space.Y / look._Size.Y);
            ShowFigure(character);
        }
    }

    /// <summary>Puts another figure in place of the present one; it stays until the new one is loaded.</summary>
    public void ShowFigure(string? path)
    {
        if (!string.IsNullOrEmpty(path))
        {
            Undress();
            ShowBare(path);
        }
    }

    /// <summary>Shows a figure that keeps what it wears.</summary>
    protected void ShowBare(string? path)
    {
        if (string.IsNullOrEmpty(path) || path == mPath)
        {
            return;
        }
        mPath = path;
        if (!path.Contains('/', StringComparison.Ordinal))
        {
            Put(Runtime.Current.Assets.Load<SceneObject>(path));
            return;
        }
        ResourceManager.LoadAssetFromBundle(
            path,
            (_, loadEvent, _, loaded, _) =>
            {
                if (loadEvent != ResourceLoadEvent.COMPLETE)
                {
                    return;
                }
                // A figure that was asked for later must not give way to this one.
                if (this == null || mPath != path || loaded is not SceneObject template)
                {
                    ResourceManager.Unload(path);
                    return;
                }
                Put(template);
                BundleUser.Add(pFigure!, path);
            },
            typeof(SceneObject));
    }

    /// <summary>Switches a trigger of the figure's motion on, if it has such a one.</summary>
    public void Act(string trigger)
    {
        if (pMotion != null && pMotion.HasParameter(trigger))
        {
            pMotion.SetTrigger(trigger);
        }
    }

    public void ShowDead(bool dead)
    {
        if (pMotion != null && pMotion.HasParameter("bDie"))
        {
            pMotion.SetBool("bDie", dead);
        }
    }

    /// <summary>Reddens the figure for a moment.</summary>
    public void Flash() => mFlashLeft = FLASH_TIME;

    /// <summary>What the figure hangs on.</summary>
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
            mGraphic.Color = Color.Lerp(Color.White, Hurt, mFlashLeft / FLASH_TIME);
        }
    }

    private void Put(SceneObject? template)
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
        pMotion = pFigure.Get<GraphPlayer>();
        mGraphic = pFigure.Get<RigGraphic>();
        if (mGraphic == null)
        {
            return;
        }
        pFigure.Element!.Stretch();
        pOutfit.Follow(pFigure);
        mPatience = MOST_PATIENCE;
        pFigure.Add<FigureBlows>().Struck += () => Struck?.Invoke();
        if (pMotion == null && _Motion != null)
        {
            pMotion = pFigure.Add<GraphPlayer>();
            pMotion.Graph = _Motion;
        }
    }
}

/// <summary>Hears the call that a figure's motion makes when its attack lands.</summary>
public class FigureBlows : Component
{
    public event Action? Struck;

    public void FireAttack() => Struck?.Invoke();
}
