using System.Linq;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>How far the buttons reach down from the upper edge.</summary>
    private const float BUTTONS = 148f;

    /// <summary>How high an enemy's signs stand above its head, in its own units: health and countdown, and with its effects.</summary>
    private const float BAR = 46f;
    private const float SIGNS = 76f;

    /// <summary>Places the party that the player chose, and fills its cards.</summary>
    public void Initialize() => PlaceParty(StateManager.FindParam<BattleConfig>() ?? new BattleConfig());

    public void PlaceParty(BattleConfig config)
    {
        SetCharacters(SlotsOf(config));
        List<Character> party = BattleManager.pInstance!._UserCharacters;
        party.Sort(BySlot);
        SetCharacterCards(party);
        SetVisible(_WaveWidget, false);
        SetVisible(_VictoryWidget, false);
        SetVisible(_DefeatWidget, false);
    }

    /// <summary>Makes the enemies of a wave and places them as is laid down for their number.</summary>
    public void SetEnemyCharacters(WaveCharacterInfo[] characters)
    {
        List<int>? layout = GetSlotIDsByWaveLength(characters.Length);
        List<Character> enemies = BattleManager.pInstance!._EnemyCharacters;
        int growth = IsTitanBattle && BossBattleManager.pInstance != null ? BossBattleManager.pInstance.pBossEventProgress.KillCount : 0;
        for (int i = 0; layout is not null && i < characters.Length; i++)
        {
            WaveCharacterInfo info = characters[i];
            CharacterSlot? slot = Array.Find(pEnemySlots, slot => slot._Id == layout[i]);
            if (slot == null || CharacterData.GetDataForCharacterIndex(info._Id, info._Level + growth, info._StarLevel, abilityLevel: 1) is not { } data)
            {
                continue;
            }
            Character enemy = MakeEnemy();
            enemy.Initialize(data, slot, Team.ENEMY, info._InitialSpecialAbilityCoolDown, 0);
            enemies.Add(enemy);
            slot.SetCharacter(enemy);
        }
        enemies.Sort(BySlot);
        if (!IsTitanBattle)
        {
            PlaceSigns(enemies);
        }
    }

    /// <summary>Whoever is tall wears its signs lower, so that the buttons don't hide them. In a group of three, those of the one behind stand above those of the one before it.</summary>
    private void PlaceSigns(List<Character> enemies)
    {
        UiCharacterBattle[] figures = [.. enemies.Select(static enemy => enemy._UiCharacterBattle!)];
        float end = pRectTransform.WorldRect.Top - BUTTONS;
        Array.ForEach(figures, figure => HangSigns(figure, MathF.Min(HeadOf(figure), end - (SIGNS * figure.Transform.WorldScale.Y))));
        if (figures.Length == 3)
        {
            (UiCharacterBattle front, UiCharacterBattle back) = (figures[0], figures[1]);
            float height = BAR * front.Transform.WorldScale.Y;
            if (MathF.Abs(HeadOf(front) - HeadOf(back)) < height)
            {
                HangSigns(back, MathF.Min(HeadOf(front) + height, end - (SIGNS * back.Transform.WorldScale.Y)));
                HangSigns(front, MathF.Min(HeadOf(front), HeadOf(back) - height));
            }
        }
    }

    private static float HeadOf(UiCharacterBattle figure) => figure.pRectTransform.WorldRect.Top;

    /// <summary>Lets the signs begin at a height of the screen instead of the head; what is seen of the figure has a size of its own.</summary>
    private static void HangSigns(UiCharacterBattle figure, float height) =>
        figure.pSize = figure.pSize with { Y = (height - figure.pPosition.Y) / figure.Transform.WorldScale.Y };

    private static int BySlot(Character a, Character b) => a.pSlot!._Id.CompareTo(b.pSlot!._Id);

    private List<WaveCharacter> SlotsOf(BattleConfig config)
    {
        List<WaveCharacter> entries = [.. config._PartyMembers
            .Take(_TeamSlotIds.Length + 1)
            .Select((member, i) => new WaveCharacter(i == 0 ? _UserWumbleSlotId : _TeamSlotIds[i - 1], member))];
        if (config._AdditionalMember is { } friend)
        {
            entries.Add(new WaveCharacter(_FriendWumbleSlotId, friend));
        }
        return entries;
    }

    private void SetCharacters(List<WaveCharacter> entries)
    {
        foreach (WaveCharacter entry in entries)
        {
            CharacterSlot? slot = Array.Find(_UserSlots, slot => slot._Id == entry._SlotId);
            if (slot == null || slot._Character == null)
            {
                continue;
            }
            Character member = slot._Character;
            member.Owner.IsActive = true;
            Adopt(member._UiCharacterBattle, _ShowUserCharacterDetails);
            member.Initialize(entry._CharacterData!, slot, Team.PLAYER, -1, 0);
            BattleManager.pInstance!._UserCharacters.Add(member);
            slot.SetCharacter(member);
        }
    }

    private void SetCharacterCards(List<Character> party)
    {
        for (int i = 0; i < _CharacterCards.Length; i++)
        {
            _CharacterCards[i].Owner.IsActive = i < party.Count;
            if (i < party.Count)
            {
                _CharacterCards[i].CreateCard(party[i]);
            }
        }
        if (_CardGroup != null)
        {
            _CardGroup.Spacing = _SpacingData.Find(data => data._CharacterCount == party.Count)?._Spacing ?? 0f;
        }
    }

    private List<int>? GetSlotIDsByWaveLength(int length) => _EnemySlotData.Find(data => data._SlotID.Count == length)?._SlotID;

    private Character MakeEnemy()
    {
        SceneObject copy = Instantiate((IsTitanBattle ? _TitanCharacterTemplate : _CharacterTemplate)!, Transform);
        UiCharacterBattle? figure = copy.Get<UiCharacterBattle>();
        if (figure != null && IsTitanBattle)
        {
            figure._HealthBar = _TitanHealthBar;
            figure._Countdown = _TitanAbilityCooldown;
        }
        Adopt(figure, _ShowEnemyCharacterDetails);
        return copy.Get<Character>()!;
    }

    private void Adopt(UiCharacterBattle? figure, bool canShowDetails)
    {
        if (figure != null)
        {
            AddWidget(figure);
            figure.pCanShowDetails = canShowDetails;
        }
    }
}
