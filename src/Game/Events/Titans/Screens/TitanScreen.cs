using Veltrix.Ui;

namespace Brindlemoor.Events;

/// <summary>Base of the screens that show the current titan with its image, its name and a button for its stats.</summary>
public abstract class TitanScreen : UICharacterBrowser
{
    public UIWidget _TitanElement;
    public UIWidget _TitanName;
    public TitanCover _EventCoverImage;
    public UIWidget _BtnTitanStats;

    protected static BossBattleManager pEvents => BossBattleManager.pInstance!;

    /// <summary>The titan at its current level; null before the player has joined an event.</summary>
    protected CharacterData? pTitan { get; private set; }

    protected virtual void ShowTitan()
    {
        pTitan = pEvents.GetBossBattleCharacterData();
        if (pTitan is not null)
        {
            _TitanElement.pSprite = GameData.pInstance!.GetCharacterElementIconSprite(pTitan.pElementType);
            _TitanName.pText = pTitan.pName;
        }
    }

    protected override void OnClick(UIWidget widget, PointerEvent eventData)
    {
        base.OnClick(widget, eventData);
        if ((widget == _BtnTitanStats || widget == _EventCoverImage) && pTitan is not null)
        {
            ShowCharacter(pTitan, isEnemy: true);
        }
    }
}
