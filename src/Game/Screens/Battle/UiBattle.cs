using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>The battle's main screen: the fighters, their cards, and everything that is told of them.</summary>
public partial class UiBattle : UI
{
    public event Action<Character>? CharacterClicked;

    public event Action<UiCharacterCard>? CharacterCardClicked;

    public event Action<UiCharacterBattle>? CharacterBattleClicked;

    public event Action<Character>? CharacterHoldPressed;

    /// <summary>The player has seen enough of the victory or defeat.</summary>
    public event Action? OnGameEndTriggered;

    /// <summary>The player's next turn was announced.</summary>
    public event Action? OnUserTurnTextShown;

    public float _AttackIncrementerTime = 1f;
    public float _TimeBetweenIncrementStages = 1f;
    public LocaleString _DodgeText = new("DODGE");
    public LocaleString _LeechText = new("LEECH");
    public LocaleString _CriticalHitText = new("CRITICAL");
    public LocaleString _SpeedHitText = new("2X SPEED");
    public string _PocklinBattlePosePath = "";

    /// <summary>Where the effects of modifiers for a whole team appear.</summary>
    public Transform? _UserSlotsFxHolder;
    public Transform? _EnemySlotsFxHolder;
    public Transform? _TitanSlotsFxHolder;

    /// <summary>Places the party and its cards.</summary>
    public void Initialize()
    {
    }

    public void SetEnemyCharacters(WaveCharacterInfo[] characters)
    {
    }

    public void SetBattleTexture(string path)
    {
    }

    public void ShowLootDropped(RarityType rarity, Character character)
    {
    }

    public void ShowTurnTier(WordTurnTierData tier)
    {
    }

    /// <summary>From a point of the screen to another.</summary>
    public void CreateEnergyBolt(Vector3 start, Vector3 end)
    {
    }

    public void ShowFloatingTip(FloatingText text)
    {
    }

    public void ShowMask(bool active)
    {
    }
}

/// <summary>A text that rises from a fighter.</summary>
public sealed record FloatingText(Vector3 mPosition, string mText, Color mColor, StatChangeEffects? mStatChangeEffects = null);

public enum StatChangeType
{
    NONE,
    DODGE,
    CRITICAL,
    SPEED,
}

/// <summary>How a dodge, a critical hit or a second hit is shown.</summary>
public class StatChangeEffects
{
    public StatChangeType _StatChangeType;
    public Sprite? _Sprite;
    public Color _Colour = Color.White;
    public SceneObject? _StatChangeFx;
}
