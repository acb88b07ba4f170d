using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>
/// The battle's main screen: the fighters, their cards, and everything that is told of them. It decides nothing: it follows the
/// events of the battle, and tells what the player presses.
/// </summary>
public partial class UiBattle : UI
{
    /// <summary>The cards in order of display; more fighters than these can't be shown.</summary>
    public UiCharacterCard[] _CharacterCards = [];
    public RowLayout? _CardGroup;
    public List<SpacingData> _SpacingData = [];

    /// <summary>The player's places hold their fighters from the start, the enemies' get theirs with each wave.</summary>
    public CharacterSlot[] _UserSlots = [];
    public CharacterSlot[] _EnemySlots = [];
    public CharacterSlot[] _TitanSlots = [];
    public int _UserWumbleSlotId;
    public int _FriendWumbleSlotId;
    public int[] _TeamSlotIds = [];
    public List<SlotData> _EnemySlotData = [];
    public SceneObject? _CharacterTemplate;
    public SceneObject? _TitanCharacterTemplate;
    public UIProgressBar? _TitanHealthBar;
    public UIWidget? _TitanAbilityCooldown;

    public UIWidget? _WaveWidget;
    public UIWidget? _MaskWidget;
    public UIFigure? _BattleBkgWidget;

    /// <summary>Holds turn texts and flying chests.</summary>
    public ElementRect? _BattleArea;
    public ElementRect? _EffectsHolder;

    /// <summary>Where the effects of modifiers for a whole team appear.</summary>
    public Transform? _UserSlotsFxHolder;
    public Transform? _EnemySlotsFxHolder;
    public Transform? _TitanSlotsFxHolder;

    public float _AttackIncrementerTime = 1f;
    public float _TimeBetweenIncrementStages = 1f;
    public bool _ShowUserCharacterDetails;
    public bool _ShowEnemyCharacterDetails = true;

    /// <summary>What a hexed fighter looks like.</summary>
    public string _PocklinBattlePosePath = "";
    public LocaleString _DodgeText = new("DODGE");
    public LocaleString _LeechText = new("LEECH");
    public LocaleString _CriticalHitText = new("CRITICAL");
    public LocaleString _SpeedHitText = new("2X SPEED");

    /// <summary>All figures on the field.</summary>
    private readonly List<UiCharacterBattle> mUiCharactersBattle = [];

    private static bool IsTitanBattle => GameManager.pGameMode == GameMode.SOLO_TITAN;

    private CharacterSlot[] pEnemySlots => IsTitanBattle ? _TitanSlots : _EnemySlots;

    public void ShowMask(bool active) => SetVisible(_MaskWidget, active);

    /// <summary>Shows a drawn landscape behind the fighters.</summary>
    public void SetBattleTexture(string path)
    {
        if (_BattleBkgWidget != null)
        {
            _BattleBkgWidget.ShowFigure(path);
        }
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        SubscribeToEvents();
    }

    protected override void OnFrame() => CountPress();

    protected override void OnDestroyed()
    {
        UnsubscribeFromEvents();
        base.OnDestroyed();
    }
}

/// <summary>How far the cards of a party of some size lie from each other.</summary>
public class SpacingData
{
    public int _CharacterCount;
    public float _Spacing;
}

/// <summary>The places of a wave of as many enemies as it names, in their order.</summary>
public class SlotData
{
    public List<int> _SlotID = [];
}
