namespace Brindlemoor.Battles;

// The words that a move forms, and their value.
public partial class ScrabbleManager
{
    private readonly List<WordData> mCurrentTurnWords = [];
    private WordList mDictionary = new();
    private WordList mPrefixes = new();
    private WordList mSuffixes = new();
    private WordList? mBlackList;
    private MoveChecker mMoveChecker = null!;
    private WordScorer mWordScorer = null!;

    /// <summary>Whether the last turn placed as many tiles as a mega word has.</summary>
    public bool pIsMega { get; private set; }

    /// <summary>Returns the scoring tiles of all words. A tile that belongs to two words is listed twice.</summary>
    public static List<LetterTile> GetScoringTiles(List<WordData> words)
    {
        List<LetterTile> tiles = [];
        words.ForEach(word => tiles.AddRange(word.pScoringTiles));
        return tiles;
    }

    /// <summary>Returns the sum of the tiles' tiers.</summary>
    public int GetWordTierTotal(List<LetterTile> scoringTiles) => mWordScorer.GetTierTotal(GetPositions(scoringTiles));

    /// <summary>Returns how a turn with this sum of tiers is announced.</summary>
    public WordTurnTierData GetWordTurnTierData(int amount) =>
        Array.FindLast(_Rules._WordTurnTierData, row => row._Amount <= amount) ?? _Rules._WordTurnTierData[0];

    /// <summary>Returns the attack bonus for the tiles, as a share of each fighter's attack.</summary>
    public float GetWordAttackMultiplier(List<LetterTile> scoringTiles) => mWordScorer.GetAttackBonusFraction(GetPositions(scoringTiles));

    /// <summary>Returns the modifiers under the tiles, each only once.</summary>
    public List<ScoringModifier> GetScoringModifiers(List<LetterTile> tiles) =>
        pScoringModifiers.FindAll(modifier => tiles.Exists(tile => tile._Cell != null && tile._Cell._GridPosition == modifier.pBoardModifier.Position));

    private static List<GridPosition> GetPositions(List<LetterTile> tiles) =>
        tiles.FindAll(static tile => tile._Cell != null).ConvertAll(static tile => tile._Cell!._GridPosition);

    private static WordList LoadWordList(string fileName)
    {
        var words = new WordList();
        AddWords(words, fileName);
        return words;
    }

    private static void AddWords(WordList words, string fileName)
    {
        if (fileName.Length > 0 && ResourceManager.LoadAssetFromResources(fileName, typeof(TextAsset)) is TextAsset file)
        {
            words.Add(file.Text);
        }
    }

    private void LoadWords()
    {
        mDictionary = LoadWordList(_Rules._DictionaryFileName);
        mPrefixes = LoadWordList(_Rules._PrefixFileName);
        mSuffixes = LoadWordList(_Rules._SuffixFileName);
        mBlackList = _EnableBlackList ? LoadWordList(_Rules._BlackListFileName) : null;
        if (_UseWumbleWords)
        {
            AddWords(mDictionary, _Rules._WumblesFileName);
        }
    }

    /// <summary>Creates the objects that validate and score words for a new board.</summary>
    private void CreateWordCheckers()
    {
        mMoveChecker = new MoveChecker(pBoard, mDictionary, mBlackList);
        mWordScorer = new WordScorer(
            pBoard, mPrefixes, mSuffixes, new ScoringRules(_Rules._LetterTierData, _Rules._MegaWordTileCount, _Rules._MegaWordMultiplier));
    }

    private WordData MakeWord(FormedWord formed)
    {
        var word = new WordData { _Word = formed.Spell(pBoard), _IsValidWord = mMoveChecker.IsWord(formed), _WordOrientation = formed.Orientation };
        word._WordAffixData = word._IsValidWord ? mWordScorer.FindAffix(formed) : default;
        for (int i = 0; i < formed.Length; i++)
        {
            GridPosition position = formed[i];
            word._Tiles.Add((LetterTile)_WordGrid!.GetCellByPosition(position.x, position.y)!._CurrentTile!);
        }
        return word;
    }
}
