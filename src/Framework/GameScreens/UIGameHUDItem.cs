namespace Veltrix.Ui;

/// <summary>The widgets of a game's head-up display. Each may be missing; a group is the parent that is shown together with its widgets.</summary>
public class UIGameHUDItem
{
    public UIWidget? _HelpBtn;
    public UIWidget? _FireBtn;
    public UIWidget? _CountDown;
    public UIWidget? _MessageText;
    public UIWidget? _ScoreGroup;
    public UIWidget? _ScoreItem;
    public UIWidget? _AccuracyItem;
    public UIWidget? _TimerGroup;
    public UIWidget? _TimerText;
    public UIWidget? _GoalGroup;
    public UIWidget? _GoalText;
    public UIWidget? _GoalCountText;
    public UIWidget? _GoalTargetText;
    public UIWidget? _GoalDescGroup;
    public UIWidget? _GoalDescText;
    public UIWidget? _HealthGroup;
    public UIWidget? _HealthItem;
    public UIWidget? _LivesGroup;
    public UIWidget? _LivesItem;
    public UIWidget? _QuestionGroup;
    public UIWidget? _QuestionText;
    public UIWidget? _QuestionIcon;
    public UIWidget? _GameOver;
    public UIWidget? _PowerUpItem;
    public UIWidget? _SpeakerBtn;
    public UIWidget? _NextBtn;
}
