/*
 * Puts both sides of a battle into their slots. The player's fighters already exist in their slots
 * and are only activated and initialized, while enemies are instantiated for each wave. Both paths
 * add the fighters to the battle manager's lists and sort these by slot ID; the cards and the
 * placing of the icons depend on that order. Figures of both teams pass through AddFigure, which
 * makes them widgets of this screen.
 */
using System.Linq;

namespace Brindlemoor.Battles;

public partial class UiBattle
{
    /// <summary>Places the party that the player chose and fills its cards.</summary>
    public void Initialize() => PlaceParty(StateManager.FindParam<BattleConfig>() ?? new BattleConfig());

    /// <summary>
    /// The order matters: SetCharacters fills the list of user characters, and the list must be
    /// sorted before the cards are assigned by index.
    /// </summary>
    public void PlaceParty(BattleConfig config)
    {
        SetCharacters(AssignPartySlots(config));
        List<Character> party = BattleManager.pInstance!._UserCharacters;
        party.Sort(CompareSlots);
        SetCharacterCards(party);
        SetVisible(_WaveWidget, false);
        SetVisible(_VictoryWidget, false);
        SetVisible(_DefeatWidget, false);
    }

    /// <summary>Creates the enemies of a wave and places them in the layout for their number.</summary>
    public void SetEnemyCharacters(WaveCharacterInfo[] characters)
    {
        // Without a layout for exactly this number of enemies the result is null, and the loop
        // creates none.
        List<int>? layout = GetSlotIDsByWaveLength(characters.Length);
        List<Character> enemies = BattleManager.pInstance!._EnemyCharacters;
        // In a titan battle each earlier kill raises the level by one: level 10 after 3 kills
        // becomes 13. Otherwise the increase is 0.
        int levelIncrease = IsTitanBattle && BossBattleManager.pInstance != null ? BossBattleManager.pInstance.pBossEventProgress.KillCount : 0;
        for (int i = 0; layout is not null && i < characters.Length; i++)
        {
            WaveCharacterInfo info = characters[i];
            CharacterSlot? slot = Array.Find(pEnemySlots, slot => slot._Id == layout[i]);
            // An enemy without a slot or data is skipped before anything is instantiated, and the
            // rest of the wave is still placed.
            if (slot == null || CharacterData.GetDataForCharacterIndex(info._Id, info._Level + levelIncrease, info._StarLevel, abilityLevel: 1) is not { } data)
            {
                continue;
            }
            Character enemy = MakeEnemy();
            enemy.Initialize(data, slot, Team.ENEMY, info._InitialSpecialAbilityCoolDown, 0);
            enemies.Add(enemy);
            slot.SetCharacter(enemy);
        }
        enemies.Sort(CompareSlots);
        if (!IsTitanBattle)
        {
            PlaceSigns(enemies);
        }
    }

    /// <summary>
    /// Lowers the icons of tall enemies so that the buttons do not cover them. In a group of three, the icons of the middle enemy are
    /// placed above those of the others.
    /// </summary>
    private void PlaceSigns(List<Character> enemies)
    {
        // Reading pSignBottom needs a first sign holder, so figures without holders are left out.
        // The others keep the slot order of the list.
        UiCharacterBattle[] figures =
            [.. enemies.Select(static enemy => enemy._UiCharacterBattle!).Where(static figure => figure != null && figure._SignHolders.Length > 0)];
        // The top of the icons may reach the buttons' lower edge at most. With that edge at 100
        // and icons 20 high, a line at 90 drops to 80, and one at 70 stays.
        Array.ForEach(figures, figure => figure.pSignBottom = MathF.Min(figure.pSignBottom, pButtonBottom - figure.pSignHeight));
        if (figures is [var left, var middle, var right])
        {
            // Example with the edge at 100, heights of 20 and lines at 70, 60 and 75: the
            // neighbours' icons end at 95, but the middle line may rise only to 80. The outer
            // lines then drop to 60, so that their icons end where the middle ones begin.
            float neighborTop = MathF.Max(left.pSignBottom + left.pSignHeight, right.pSignBottom + right.pSignHeight);
            middle.pSignBottom = MathF.Min(MathF.Max(middle.pSignBottom, neighborTop), pButtonBottom - middle.pSignHeight);
            left.pSignBottom = MathF.Min(left.pSignBottom, middle.pSignBottom - left.pSignHeight);
            right.pSignBottom = MathF.Min(right.pSignBottom, middle.pSignBottom - right.pSignHeight);
        }
    }

    /// <summary>
    /// Both fighters must already have a slot.
    /// </summary>
    private static int CompareSlots(Character a, Character b) => a.pSlot!._Id.CompareTo(b.pSlot!._Id);

    private List<WaveCharacter> AssignPartySlots(BattleConfig config)
    {
        // The first member gets the slot _UserWumbleSlotId, and member i after it gets
        // _TeamSlotIds[i - 1]. Taking one member more than there are team slots keeps this index
        // in range: with four IDs, at most five members are placed.
        List<WaveCharacter> entries = [.. config._PartyMembers
            .Take(_TeamSlotIds.Length + 1)
            .Select((member, i) => new WaveCharacter(i == 0 ? _UserWumbleSlotId : _TeamSlotIds[i - 1], member))];
        // The additional member has a slot of its own and does not count towards that limit.
        if (config._AdditionalMember is { } ally)
        {
            entries.Add(new WaveCharacter(_FriendWumbleSlotId, ally));
        }
        return entries;
    }

    private void SetCharacters(List<WaveCharacter> entries)
    {
        foreach (WaveCharacter entry in entries)
        {
            CharacterSlot? slot = Array.Find(_UserSlots, slot => slot._Id == entry._SlotId);
            // The fighter comes from the slot itself, so an entry whose slot is unknown or empty
            // is left out of the party.
            if (slot == null || slot._Character == null)
            {
                continue;
            }
            Character member = slot._Character;
            member.Owner.IsActive = true;
            AddFigure(member._UiCharacterBattle, _ShowUserCharacterDetails);
            member.Initialize(entry._CharacterData!, slot, Team.PLAYER, -1, 0);
            BattleManager.pInstance!._UserCharacters.Add(member);
            slot.SetCharacter(member);
        }
    }

    private void SetCharacterCards(List<Character> party)
    {
        for (int i = 0; i < _CharacterCards.Length; i++)
        {
            // Cards beyond the party's size are hidden, and fighters beyond the number of cards
            // get none.
            _CharacterCards[i].Owner.IsActive = i < party.Count;
            if (i < party.Count)
            {
                _CharacterCards[i].CreateCard(party[i]);
            }
        }
        if (_CardGroup != null)
        {
            // A party size without an entry gets a spacing of 0.
            _CardGroup.Spacing = _SpacingData.Find(data => data._CharacterCount == party.Count)?._Spacing ?? 0f;
        }
    }

    private List<int>? GetSlotIDsByWaveLength(int length) => _EnemySlotData.Find(data => data._SlotID.Count == length)?._SlotID;

    private Character MakeEnemy()
    {
        SceneObject enemyObject = Instantiate((IsTitanBattle ? _TitanCharacterTemplate : _CharacterTemplate)!, Transform);
        UiCharacterBattle? figure = enemyObject.Get<UiCharacterBattle>();
        // The titan uses the screen's own bar and countdown. They are assigned before the enemy is
        // initialized, so that code such as Setup fills these.
        if (figure != null && IsTitanBattle)
        {
            figure._HealthBar = _TitanHealthBar;
            figure._Countdown = _TitanAbilityCooldown;
        }
        AddFigure(figure, _ShowEnemyCharacterDetails);
        return enemyObject.Get<Character>()!;
    }

    private void AddFigure(UiCharacterBattle? figure, bool canShowDetails)
    {
        if (figure != null)
        {
            AddWidget(figure);
            figure.pCanShowDetails = canShowDetails;
        }
    }
}
