using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The figure of a fighter on the battlefield, with its health bar and icons. It is a component of the fighter's own object.</summary>
public partial class UiCharacterBattle : UIWidget
{
    private static readonly Color SoonReadyColor = new(1f, 0.6f, 0.56f);

    public UIProgressBar? _HealthBar;

    /// <summary>Shows the turns until the fighter's special.</summary>
    public UIWidget? _Countdown;
    public ElementRect? _DollHolder;
    public ElementRect? _ShadowHolder;

    /// <summary>Parent for effects on the fighter.</summary>
    public ElementRect? _ObjectHolder;
    public UIFigure? _Doll;
    public ReticleTarget? _Reticle;
    public UiActiveStatusEffectsMenu? _ActiveStatusEffectsMenu;

    /// <summary>Parents of the icons above the head. They reach from the feet up to the line on which the icons stand.</summary>
    public ElementRect[] _SignHolders = [];

    /// <summary>Plays when the fighter is healed.</summary>
    public ParticleEmitter? _HealFx;

    public Character? pCharacter { get; private set; }

    /// <summary>Whether a long press shows the fighter's details.</summary>
    public bool pCanShowDetails { get; set; }

    /// <summary>Centre of the figure.</summary>
    public Vector3 pBodyPosition => _Doll == null ? pPosition : _Doll.pPosition;

    /// <summary>World height at which the icons stand: at the head, unless they were moved to avoid an overlap.</summary>
    public float pSignBottom
    {
        get => _SignHolders[0].WorldRect.Top;
        set
        {
            float change = (value - pSignBottom) / Transform.WorldScale.Y;
            Array.ForEach(_SignHolders, holder => holder.SizeDelta += new Vector2(0f, change));
        }
    }

    /// <summary>Height of the icons above their line, in world units.</summary>
    public float pSignHeight => _ActiveStatusEffectsMenu == null ? 0f : _ActiveStatusEffectsMenu.pRectTransform.WorldRect.Top - pSignBottom;

    /// <summary>Connects the figure to its fighter and places it in the fighter's slot.</summary>
    public void Setup(Character character)
    {
        Unsubscribe();
        pCharacter = character;
        CharacterInfo info = character.pCharacterData.pInfo ?? new CharacterInfo();
        SizeCharacter(info);
        PositionCharacter(info);
        if (GameData.pInstance != null)
        {
            ElementType element = character.pCharacterData.pElementType;
            SetHealthBarSprite(GameData.pInstance.GetElementHealthbarSprite(element));
            if (_HealthBar != null && _HealthBar._Background != null)
            {
                // Some players can't tell the colours of the bars apart.
                _HealthBar.pSprite = GameData.pInstance.GetCharacterElementIconSprite(element);
            }
        }
        SetHealthBarAmount(character.pCurrentStats._Health.pCurrentValue / character.pCurrentStats._Health.pTotalValue);
        UpdateCountdown();
        ShowTarget(false, TargetType.ENEMY, CounterResult.NONE);
        ShowHealthBar(character.pTeam == Team.ENEMY);
        pLocalScale = Vector3.One;
        ShowDoll();
        if (character.pTeam == Team.ENEMY && _ActiveStatusEffectsMenu != null)
        {
            _ActiveStatusEffectsMenu.Initialize(character.pFighter.Effects);
        }
        Subscribe();
        if (character.pTeam == Team.PLAYER && _Doll != null)
        {
            _Doll.SetAnimationTrigger("tSpawn");
        }
    }

    public void ShowTarget(bool active, TargetType type, CounterResult counter)
    {
        if (_Reticle != null)
        {
            _Reticle.SetCounter(counter);
            _Reticle.SetTargetType(type);
            _Reticle.ShowReticle(active);
        }
    }

    public void ShowHealthBar(bool active)
    {
        if (_HealthBar != null)
        {
            _HealthBar.Owner.IsActive = active;
        }
        if (_Countdown != null)
        {
            _Countdown.pVisible = active && pCharacter!.pFighter.Specials.Count > 0;
        }
        if (_ActiveStatusEffectsMenu != null)
        {
            _ActiveStatusEffectsMenu.pVisible = active;
        }
    }

    public void SetHealthBarAmount(float fraction)
    {
        if (_HealthBar != null)
        {
            _HealthBar.pProgress = fraction;
        }
    }

    public void SetHealthBarSprite(Sprite? sprite)
    {
        if (_HealthBar != null)
        {
            _HealthBar._FillImage!.Sprite = sprite;
        }
    }

    public void SetAttackCountdownText(int cooldown)
    {
        if (_Countdown != null)
        {
            _Countdown.pText = $"{cooldown}";
            _Countdown.pTextColor = cooldown > 1 ? Color.White : SoonReadyColor;
        }
    }

    public void SetDoll(string? path)
    {
        if (_Doll != null)
        {
            _Doll.ShowFigure(path);
        }
    }

    /// <summary>Replaces the figure by a small, harmless one, or restores it.</summary>
    public void TransformIntoPocklin(bool on)
    {
        UiBattle? screen = BattleManager.pInstance == null ? null : BattleManager.pInstance._UiBattle;
        if (!on)
        {
            ShowDoll();
        }
        else if (screen != null)
        {
            SetDoll(screen._PocklinBattlePosePath);
        }
    }

    private void ShowDoll()
    {
        if (_Doll != null)
        {
            _Doll.ShowFigure(pCharacter!.pCharacterData);
        }
    }

    private void SizeCharacter(CharacterInfo info)
    {
        pSize = info._Size;
        foreach (ElementRect? holder in (ReadOnlySpan<ElementRect?>)[_DollHolder, _ObjectHolder])
        {
            if (holder != null)
            {
                holder.SizeDelta = info._Size;
            }
        }
        if (_ShadowHolder != null)
        {
            _ShadowHolder.SizeDelta = info._ShadowSize;
        }
        // All figures are drawn facing right.
        var facing = new Vector3(pCharacter!.pTeam == Team.ENEMY ? -1f : 1f, 1f, 1f);
        foreach (ElementRect? holder in (ReadOnlySpan<ElementRect?>)[_DollHolder, _ShadowHolder])
        {
            if (holder != null)
            {
                holder.LocalScale = facing;
            }
        }
    }

    private void PositionCharacter(CharacterInfo info)
    {
        if (pCharacter!.pSlot != null)
        {
            pRectTransform.SetParent(pCharacter.pSlot.Transform, keepWorldPlacement: false);
        }
        pRectTransform.AnchoredPosition = Vector2.Zero;
        foreach (ElementRect? holder in (ReadOnlySpan<ElementRect?>)[_DollHolder, _ObjectHolder])
        {
            if (holder != null)
            {
                holder.AnchoredPosition = info._Offset;
            }
        }
        if (_ShadowHolder != null)
        {
            _ShadowHolder.AnchoredPosition = info._ShadowOffset;
        }
    }

    private void UpdateCountdown()
    {
        if (pCharacter!.pFighter.Specials is [var special, ..])
        {
            SetAttackCountdownText(special.pCurrentCooldown);
        }
    }
}
