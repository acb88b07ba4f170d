using System.IO;
using Brindlemoor;
using Brindlemoor.Battles;
using Brindlemoor.Battles.Rules;
using Brindlemoor.Characters;
using Brindlemoor.GameFlow;

namespace Benchmarks.Battles.Simulation;

/// <summary>The design data and the word lists, loaded once for any number of battles.</summary>
internal sealed class BattleContent : IDisposable
{
    private readonly GameProcess process;

    public BattleContent()
    {
        process = GameProcess.Begin(new RuntimeOptions { BuiltInContentFolder = AllContent.BuiltIn }, AllContent.GameTypes);
        SceneObject[] templates = [.. AllContent.Load(process.Game).SelectMany(static item => item.Objects).OfType<SceneObject>()];
        EngineObject.Instantiate(templates.First(static template => template.Get<DataManager>() != null));
        Tables = DataManager.pInstance!;
        World = templates.Select(static template => template.Get<GameData>()).First(static data => data != null)!;
        Rules = process.Game.Assets.LoadBuiltIn<BattleRulesConfig>("BattleRules")!;
        Dictionary = new WordList(Text(Rules._DictionaryFileName));
        Dictionary.Add(Text(Rules._WumblesFileName));
        Blacklist = new WordList(Text(Rules._BlackListFileName));
        Prefixes = new WordList(Text(Rules._PrefixFileName));
        Suffixes = new WordList(Text(Rules._SuffixFileName));
        Words = new WordTree(File.ReadAllLines(Path.Combine(SourceTree.Root, "benchmarks", "Battles", "Simulation", "known-words.txt")));
    }

    public DataManager Tables { get; }

    public GameData World { get; }

    public BattleRulesConfig Rules { get; }

    public WordList Dictionary { get; }

    public WordList Blacklist { get; }

    public WordList Prefixes { get; }

    public WordList Suffixes { get; }

    /// <summary>Words that players think of; the dictionary has far more.</summary>
    public WordTree Words { get; }

    /// <summary>Returns the total levels, over all star levels, that the party is expected to have: as many as the ally that the level lends.</summary>
    public int PartyLevels(LevelData level)
    {
        PlayableStoryCharacterData ally = level._PlayableStoryCharacters;
        return ally._Level + Enumerable.Range(1, Math.Max((int)ally._StarLevel, 1) - 1).Sum(star => Tables.GetStarLevelUpData((StarLevel)star)!._MaxLevels);
    }

    /// <summary>Splits a total of gained levels into the star level and the level within it.</summary>
    public (int Level, StarLevel Star) SplitLevels(int gained)
    {
        StarLevel star = StarLevel.STAR_1;
        while (star < StarLevel.STAR_6 && Tables.GetStarLevelUpData(star)!._MaxLevels is var most && gained > most)
        {
            gained -= most;
            star++;
        }
        return (gained, star);
    }

    /// <summary>
    /// Splits the total levels of enemies. With only a few levels in a new star, an enemy keeps the previous star.
    /// content/sources/gamedata/make.py has the same rule.
    /// </summary>
    public (int Level, StarLevel Star) SplitEnemyLevels(int gained)
    {
        (int level, StarLevel star) = SplitLevels(gained);
        int before = star > StarLevel.STAR_1 ? Tables.GetStarLevelUpData(star - 1)!._MaxLevels : 0;
        return level * 5 <= before * 2 ? (before + level, star - 1) : (level, star);
    }

    public string Text(string name) => process.Game.Assets.LoadBuiltIn<TextAsset>(name)!.Text;

    public void Dispose() => process.Dispose();
}
