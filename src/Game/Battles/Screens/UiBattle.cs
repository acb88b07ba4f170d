using Veltrix.Ui;

namespace Brindlemoor.Battles;

/// <summary>
/// The main screen of a battle, with the fighters, their cards and all effects. It contains no rules: it follows the battle's events
/// and reports the player's input.
/// </summary>
public partial class UiBattle : UI
{
    /// <summary>Cards in order of display. Their number limits the size of the party.</summary>
    public UiCharacterCard[] _CharacterCards = [];
    public RowLayout? _CardGroup;
    public List<SpacingData> _SpacingData = [];

    /// <summary>The player's slots contain their fighters from the start; enemies are created for each wave.</summary>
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

    /// <summary>Parent of turn announcements and flying chests.</summary>
    public ElementRect? _BattleArea;
    public ElementRect? _EffectsHolder;

    /// <summary>Parents for the effects of modifiers that affect a whole team.</summary>
    public Transform? _UserSlotsFxHolder;
    public Transform? _EnemySlotsFxHolder;
    public Transform? _TitanSlotsFxHolder;

    public float _AttackIncrementerTime = 1f;
    public float _TimeBetweenIncrementStages = 1f;
    public bool _ShowUserCharacterDetails;
    public bool _ShowEnemyCharacterDetails = true;

    /// <summary>Path of the figure that replaces a hexed fighter.</summary>
    public string _PocklinBattlePosePath = "";
    public LocaleString _DodgeText = new("DODGE");
    public LocaleString _LeechText = new("LEECH");
    public LocaleString _CriticalHitText = new("CRITICAL");
    public LocaleString _SpeedHitText = new("2X SPEED");

    /// <summary>All figures on the battlefield.</summary>
    private readonly List<UiCharacterBattle> mUiCharactersBattle = [];

    private static bool IsTitanBattle => GameManager.pGameMode == GameMode.SOLO_TITAN;

    private CharacterSlot[] pEnemySlots => IsTitanBattle ? _TitanSlots : _EnemySlots;

    public void ShowMask(bool active) => SetVisible(_MaskWidget, active);

    /// <summary>Shows the image of a landscape behind the fighters.</summary>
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

    protected override void OnFrame() => UpdateHold();

    protected override void OnDestroyed()
    {
        UnsubscribeFromEvents();
        base.OnDestroyed();
    }
}

/// <summary>Spacing of the cards for a party of a certain size.</summary>
public class SpacingData
{
    public int _CharacterCount;
    public float _Spacing;
}

/// <summary>Slots for a wave with as many enemies as the list has entries, in the order of the enemies.</summary>
public class SlotData
{
    public List<int> _SlotID = [];
}
