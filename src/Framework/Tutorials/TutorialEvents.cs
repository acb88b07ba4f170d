namespace Veltrix.Tutorials;

public delegate void BlinkTextEvent(bool flag);

public delegate void WaitEndEvent();

public delegate void StepStartedEvent(int stepIdx, string? stepName);

public delegate void StepEndedEvent(int stepIdx, string? stepName, bool tutQuit);

public delegate void TutorialCompleteEvent();

public delegate void TutorialDialogShow(bool isShown);

/// <summary>Receives the progress of a step, which is done when <paramref name="completed"/> reaches <paramref name="max"/>.</summary>
public delegate void OnTutorialStepProgress(float completed, float max);
